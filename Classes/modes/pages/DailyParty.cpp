#include "modes/pages/DailyParty.h"

#include <algorithm>

#include "app/FinderLocaleManager.h"
#include "engine/base/Text.h"
#include "modes/DailyModeController.h"
#include "screens/heroes/HeroList.h"
#include "screens/party/FormationHeroes.h"
#include "stats/StatController.h"
#include "tables/HeroData.h"
#include "tables/SkillData.h"
#include "ui/ClippedIcon.h"
#include "ui/ColorHelper.h"
#include "ui/ContainerTip.h"
#include "ui/SimpleNotification.h"
#include "ui/UIHelper.h"

namespace {

constexpr engine::Size kCard{110, 105};
constexpr int kColumns = 3;

bool hasJoined(const DB::THeroData& hero) {
    return hero.ActiveState != DB::HeroData::kNotOwned;
}

BigInteger powerOf(const DB::THeroData& hero) {
    return StatController::getInstance()->getCombatPower(hero.Id);
}

}  // namespace

// --- a hero ---

bool SlotDailyHero::init(Tap tapped) {
    tapped_ = std::move(tapped);
    return Screen::init() && load("res/dev/csb/menu/dungeon/daily/slot_hero.csb");
}

void SlotDailyHero::fill() {
    auto* const button = part<engine::Widget>("btn_slot");
    button->setSwallowsTouches(false);  // the list scrolls under the finger
    onTap(button, tapped_, "SE.UI.Button.Push02");
    setFrame(false);
    setData(nullptr);
}

void SlotDailyHero::setData(const DB::THeroData* hero) {
    hero_ = hero;
    auto* const face = part<engine::Sprite>("icon_hero");
    face->setVisible(hero);
    part("img_onFormation")->setVisible(false);
    if (!hero) return;
    face->setFrame(heroFace(hero->Id));
    part<engine::Text>("label_battle")->setText(powerOf(*hero).to_currency());
    showElement(part<engine::ImageView>("icon_battle"), *hero);
    engine::Node* const place = part("bg_skill>clipping_node");
    place->removeAllChildren();
    const DB::SkillData& skills = *DB::SkillData::get();
    const auto* own = skills.heroSkill(hero->Id, hero->BuildUp, hero->SkillSlotNum);
    const auto* skill = own ? skills.skill(own->ActiveSkillID) : nullptr;
    if (!skill) return;
    ClippedIcon::addTo(place, "res/dev/ui/common/clipping/img/img_slot_skilltype_clipping.png",
                       "res/local/sprite/item/normal/img/img_bg_blink.png")
        ->setIcon(skill->Icon);
}

void SlotDailyHero::setInParty(bool inParty) {
    const bool isHere = hero_ && hasJoined(*hero_);
    auto* const band = part<engine::Sprite>("img_onFormation");
    band->setVisible(inParty || (hero_ && !isHere));
    part<engine::Text>("lb_onFormation")->setText(directText(isHere ? "ui_0024_03" : "ui_0024_06"));
    if (isHere) return;
    Color::ColorHelper::setGrayScaleShaderProgram(band);
    Color::ColorHelper::setGrayScaleShaderProgram(part("icon_hero"));
}

// --- the party ---

bool DungeonDailyFormation::init(int weekday) {
    weekday_ = weekday;
    return Screen::init() && load("res/dev/csb/menu/dungeon/daily/dungeon_content_formation.csb");
}

void DungeonDailyFormation::fill() {
    auto* const tip = part<engine::Widget>("btn_tip");
    onTap(
        tip, [tip] { ContainerTip::open()->setText(directText("ui_0117_04"), tip); },
        "SE.UI.Menu.ShowUp");
    while (engine::Node* const spot =
               find(engine::format("slot_%02d", static_cast<int>(places_.size()) + 1))) {
        places_.push_back(SlotDailyHero::create([this, index = places_.size()] { place(index); }));
        spot->addChild(places_.back());
    }
    loadHeroes();
    loadFormation();
    show();
}

void DungeonDailyFormation::loadHeroes() {
    auto* const view = part<engine::ScrollView>("scrollview");
    const std::vector<DB::THeroData*>& heroes = DB::HeroData::get()->heroes();
    view->removeAllChildren();
    view->setShowsBar(false);
    UIHelper::setScrollViewInnerSize(view, static_cast<int>(heroes.size()), kColumns, kCard, {});
    for (std::size_t i = 0; i < heroes.size(); ++i) {
        const DB::THeroData& hero = *heroes[i];
        auto* const card = SlotDailyHero::create([this, &hero] { pick(hero); });
        card->setIgnoresAnchor(true);
        card->setPosition(
            (static_cast<float>(i % kColumns) + 0.5f) * kCard.width,
            view->innerSize().height - (static_cast<float>(i / kColumns) + 0.5f) * kCard.height);
        view->addChild(card, 0, engine::format("hero.card.%d", hero.Id));
        card->setData(&hero);
        cards_.push_back(card);
    }
}

// Who isn't the player's, since another one played here before, doesn't fight either.
void DungeonDailyFormation::loadFormation() {
    auto place = places_.begin();
    bool isAnother = false;
    for (const int id : DailyModeController::party(weekday_)) {
        if (place == places_.end()) break;
        const DB::THeroData* const hero = DB::HeroData::get()->hero(id);
        const bool isHere = hero && hasJoined(*hero);
        isAnother = isAnother || (hero && !isHere);
        (*place++)->setData(isHere ? hero : nullptr);
    }
    if (isAnother) save();
}

void DungeonDailyFormation::save() const {
    std::vector<int> party;
    for (const SlotDailyHero* place : places_)
        party.push_back(place->hero() ? place->hero()->Id : 0);
    DailyModeController::setParty(weekday_, party);
}

bool DungeonDailyFormation::hasHero() const {
    return std::ranges::any_of(places_, &SlotDailyHero::hero);
}

void DungeonDailyFormation::pick(const DB::THeroData& hero) {
    if (!hasJoined(hero)) return say("ui_0024_06");
    picked_ = &hero;
    show();
}

// A hero stands in one place only.
void DungeonDailyFormation::place(std::size_t index) {
    SlotDailyHero* const chosen = places_[index];
    if (!picked_ && !chosen->hero()) return;
    if (chosen->hero() == picked_) picked_ = nullptr;  // he stands there already: he leaves
    for (SlotDailyHero* place : places_)
        if (picked_ && place->hero() == picked_) place->setData(nullptr);
    chosen->setData(std::exchange(picked_, nullptr));
    save();
    show();
}

void DungeonDailyFormation::show() {
    BigInteger power;
    for (SlotDailyHero* place : places_) {
        place->setFrame(picked_ && place->hero() != picked_);
        if (place->hero()) power += powerOf(*place->hero());
    }
    for (SlotDailyHero* card : cards_) {
        card->setFrame(card->hero() == picked_);
        card->setInParty(std::ranges::find(places_, card->hero(), &SlotDailyHero::hero) !=
                         places_.end());
    }
    part<engine::Text>("label_party_pow")->setText(power.to_currency());
}
