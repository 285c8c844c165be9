/*
 * Shows the heroes as rows in a scrolling page and sells them levels for coins. The page holds the
 * one choice that the rows share, how many levels a tap buys, and tells them to redraw when it or
 * the purse changes. Each row works out ahead of the tap whether it can sell: it keeps either the
 * levels on offer and their price or the reason for a refusal. The tap then acts on what was kept,
 * so the price has to be worked out again after anything that affects it.
 */
#include "screens/heroes/HeroList.h"

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "notices/NoticeUIManager.h"
#include "screens/heroes/HeroContentContainer.h"
#include "stats/StatController.h"
#include "tables/HeroData.h"
#include "tables/HeroKinds.h"
#include "ui/ColorHelper.h"
#include "ui/Growth.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace actions = engine::actions;

namespace {

constexpr float kRow = 160;
// In seconds.
constexpr float kPause = 0.05f;  // between two taps that count
constexpr engine::Vec2 kPrice{70, 27};
constexpr float kLevelRise = 25, kPowerRise = 30;
// Letters: what counts, what explains, what isn't his yet, and a price out of reach.
constexpr engine::Color4 kWhite{255, 255, 255}, kSoft{180, 192, 222}, kFaint{135, 147, 181},
    kDear{255, 201, 194}, kGold{255, 215, 106};

}  // namespace

// The file name is built from the kind's face, not from the id, so an id without a kind has no
// picture to name.
std::string heroFace(int heroId) {
    const HeroKind* const kind = heroKind(heroId);
    if (!kind) return "";
    return engine::format("res/dev/ui/menu/hero/img/icon_hero_%s_01.png", kind->face);
}

void registerHeroScreens() {
    DetailLayerController::addPage(MenuCategory::Heroes, [] { return DetailHeroesList::create(); });
}

// --- the list ---

bool DetailHeroesList::init() {
    return DetailContent::init() && load("res/dev/csb/menu/hero/detail_heroes_list.csb");
}

void DetailHeroesList::fill() {
    auto* view = part<engine::ScrollView>("scrollview");
    const std::vector<DB::THeroData*>& heroes = DB::HeroData::get()->heroes();
    // At least as high as the window, so that a short list still starts at its top. In a window of
    // 800, three heroes need 480 and get 800; ten get 1600.
    view->setInnerSize({view->size().width,
                        std::max(view->size().height, kRow * static_cast<float>(heroes.size()))});
    // The rows go downwards from the upper edge: with a height of 800 they are put at 800, 640,
    // 480.
    float y = view->innerSize().height;
    for (const DB::THeroData* hero : heroes) {
        auto* row = SlotHero::create(this, hero);
        row->setName(engine::format("hero.row.%d", hero->Id));
        row->setIgnoresAnchor(true);
        row->setPosition(10, y);
        view->addChild(row);
        rows_.push_back(row);
        y -= kRow;
    }
    onTap(
        "btn_back", [] { DetailLayerController::getInstance()->close(); }, "SE.UI.Button.Push02");
    for (const auto& purse : {events::updateCoin, events::updateAllProperty})
        events::hear(purse, this, [this] { levelup(); });  // a letter over the page
}

void DetailHeroesList::reloadUI() {
    for (SlotHero* row : rows_) row->setNotice();
}

void DetailHeroesList::updateSlot(int levels) {
    // With 10 chosen, another tap on 10 gives 1, while a tap on 100 gives 100. The choice is
    // changed before the rows are told, because they read it back through selectLevel().
    selectLevel_ = selectLevel_ == levels ? 1 : levels;
    for (SlotHero* row : rows_) {
        row->updateToggles();
        row->updateCost();
    }
}

void DetailHeroesList::levelup() {
    for (SlotHero* row : rows_) row->updateCost();
}

// --- a row ---

bool SlotHero::init(DetailHeroesList* list, const DB::THeroData* hero) {
    list_ = list;
    hero_ = hero;
    return Screen::init() && load("res/dev/csb/menu/hero/slot_hero.csb");
}

void SlotHero::fill() {
    // Touches pass through to what lies beneath, so that a drag which begins on a row can still
    // scroll the list.
    part<engine::Widget>("root")->setSwallowsTouches(false);
    part<engine::Widget>("btn_hero_info")->setSwallowsTouches(false);
    part<engine::Text>("icon_level>label_effect")->setText("");
    // Has to be tied to its labels before setHeroData() below shows a number in it.
    power_ = {part<engine::Text>("icon_battle>label_value"),
              part<engine::Text>("icon_battle>label_effect"), PowerLabel::Tells::Records,
              kPowerRise};
    upgrade_ = UI::Hero::HeroUpgradeComponent::create();
    addComponent(upgrade_);
    engine::Node* const face = part("icon_hero");
    badge_ = NoticeUI::addTo(face);
    light_ = SpineManager::getInstance()->addAnimation(
        face, "res/local/spine/ui/btn_upgrade_herolevelup/");

    onTap(
        "btn_hero_info", [this] { showHero(); }, "SE.UI.Button.Push02");
    onTap(
        "btn_level_10",
        [this] {
            if (list_) list_->updateSlot(10);
        },
        "SE.UI.Button.Toogle");
    onTap(
        "btn_level_100",
        [this] {
            if (list_) list_->updateSlot(100);
        },
        "SE.UI.Button.Toogle");
    onTap(
        "btn_level_up", [this] { press(); }, "");
    // The event carries a pointer to a hero's id. All rows hear it, so each one drops a null and
    // the ids of others.
    events::hear(events::updateHeroStatUi, this, [this](const int* id) {
        if (!id || *id != hero_->Id) return;
        setHeroData();
        updateCost();
    });
    setHeroData();
    updateToggles();
    updateCost();
    setNotice();
}

// While the game is closing this returns at once, before the component and the base class are
// touched.
void SlotHero::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    if (upgrade_) upgrade_->resetData();
    Screen::onExit();
}

void SlotHero::languageChanged() {
    setHeroData();
    updateCost();
}

// Redraws what depends on the hero's record, but not the price: callers run updateCost() as well,
// since a new level has a new price.
void SlotHero::setHeroData() {
    const bool isOwned = hero_->ActiveState != DB::HeroData::kNotOwned;
    auto* icon = part<engine::Sprite>("icon_hero");
    icon->setFrame(heroFace(hero_->Id));
    isOwned ? Color::ColorHelper::releaseShaderProgram(icon)
            : Color::ColorHelper::setGrayScaleShaderProgram(icon);
    icon->setOpacity(isOwned ? 255 : 110);
    auto* card = part<engine::ImageView>("bg");
    // The size is kept and set back after loading, so that the card's measure doesn't depend on
    // the picture. The element's icon below is treated likewise.
    const engine::Size room = card->size();
    card->load(isOwned ? "res/dev/ui/menu/basic/img/img_card_01.png"
                       : "res/dev/ui/menu/basic/img/img_card_02.png",
               engine::PictureKind::Frame);
    card->setSize(room);
    part("icon_party")->setVisible(isOwned && hero_->PositionId > 0);
    part<engine::Text>("label_name")->setTextColor(isOwned ? kWhite : kFaint);
    part<engine::Text>("icon_battle>label_value")->setTextColor(isOwned ? kGold : kFaint);
    part<engine::Text>("label_name")->setText(nameText(hero_->HeroName));
    part<engine::Text>("icon_level>label_value")->setText(engine::format("%d", hero_->Lv));
    part<engine::Text>("icon_build>label_value")->setText(engine::format("%d", hero_->BuildUp));
    for (const int levels : {10, 100})
        part<engine::Text>(engine::format("btn_level_%d>label_value", levels))
            ->setText(engine::fill(directText("data_0049"), levels));
    auto* element = part<engine::ImageView>("icon_battle");
    const engine::Size size = element->size();
    element->load(AtlasManager::getInstance()->getElementPath(hero_->HeroAT, hero_->HeroDT),
                  engine::PictureKind::Frame);
    element->setSize(size);
    power_.show(StatController::getInstance()->getCombatPower(hero_->Id));
    // A level other than the one seen at the last call starts the sum behind the "+" text anew. A
    // call at the same level, as after a change of language, leaves the sum alone.
    if (std::exchange(lastLevel_, hero_->Lv) != hero_->Lv) levelsGained_ = 0;
}

void SlotHero::updateToggles() {
    const int chosen = list_ ? list_->selectLevel() : 1;
    // When the choice is 1, neither button matches and both look unpressed.
    for (const int levels : {10, 100}) {
        const std::string toggle = engine::format("btn_level_%d", levels);
        AtlasManager::getInstance()->setButtonTexture(part<engine::Button>(toggle),
                                                      chosen == levels ? 105 : 104, true);
        part<engine::Text>(toggle + ">label_value")
            ->setTextColor(chosen == levels ? kWhite : kSoft);
    }
}

// The table's row for the present level holds three prices, for 1, 10 and 100 levels. Without a
// row the price is the empty text, which setLvUpButton() takes as zero.
void SlotHero::updateCost() {
    const int levels = list_ ? list_->selectLevel() : 1;
    const DB::THeroLevelData* const row = DB::HeroData::get()->levelUp(hero_->Lv);
    setLvUpButton(!row            ? ""
                  : levels == 100 ? row->Cost100
                  : levels == 10  ? row->Cost10
                                  : row->Cost,
                  levels);
}

// Decides between an offer and a refusal. The order matters, as the first reason that fits is the
// one told: not his yet, too near the highest level, no price, too few coins.
void SlotHero::setLvUpButton(const std::string& cost, int levels) {
    auto* level = part<engine::Text>("btn_level_up>label_level");
    auto* coin = part<engine::Text>("btn_level_up>label_coin");
    cost_ = BigInteger(cost.empty() ? "0" : cost);
    // Cleared first, so that each early return below leaves nothing on offer. It is set again at
    // the end, when no reason against a sale was found.
    offered_ = 0;
    level->setText(engine::fill(directText("data_0001_02"), levels));
    coin->setText(cost_.to_currency());
    coin->setTextColor(kWhite);
    // Who is at his end has no price: the word for it stands alone, in the middle.
    const bool isHighest = hero_->ActiveState != DB::HeroData::kNotOwned &&
                           hero_->Lv + levels > DB::HeroData::kHighestLevel;
    for (const char* icon : {"btn_level_up>icon_gain", "btn_level_up>icon_coin"})
        part(icon)->setVisible(!isHighest);
    // A price is anchored at its left edge beside the coin, so it grows to the right; the word for
    // the end is anchored by its middle.
    coin->setAnchor({isHighest ? 0.5f : 0, 0.5f});
    coin->setPosition(isHighest ? middleOf(coin->parent()) : kPrice);
    if (hero_->ActiveState == DB::HeroData::kNotOwned) return setButtonDislabed("ui_0024_06");
    // This depends on the step, not just on the level. If the highest were 100, a hero at 95 would
    // be refused 10 levels (105) but could still buy one (96).
    if (isHighest) {
        level->setText("");
        coin->setText(directText("ui_0005_06"));
        return setButtonDislabed("ui_0013_06");
    }
    // A price of zero is taken as none at all, never as a gift: it covers both a missing row and
    // an empty cell.
    if (cost_ == BigInteger::ZERO) {
        level->setText("");
        coin->setText("");
        return setButtonDislabed("ui_0107_01");
    }
    // A purse that holds exactly the price is enough. The price stays readable here, in another
    // colour, so that the player sees what he lacks.
    if (GameController::getInstance()->getPropertyToBigInt(property::kCoin) < cost_) {
        coin->setTextColor(kDear);
        return setButtonDislabed("ui_0013_05");
    }
    offered_ = levels;
    refusal_ = nullptr;
    AtlasManager::getInstance()->setButtonTexture(part<engine::Button>("btn_level_up"), 201, true);
}

// The button changes its look but still takes touches, as press() has to tell the reason. The
// pointer is kept, not the text, so pass something that lasts, like the literals used here.
void SlotHero::setButtonDislabed(const char* reason) {
    refusal_ = reason;
    AtlasManager::getInstance()->setButtonTexture(part<engine::Button>("btn_level_up"), 302, true);
}

void SlotHero::press() {
    if (refusal_) {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
        return say(refusal_);
    }
    if (locked_ || offered_ == 0) return;
    // Taps within the next 0.05 seconds are dropped. Refusals are answered above and don't take
    // the lock.
    locked_ = true;
    runAction(
        actions::sequence({actions::delay(kPause), actions::call([this] { locked_ = false; })}));
    // Copied, because events heard during the purchase can run updateCost(), which rewrites
    // offered_.
    const int levels = offered_;
    // When the purchase fails, the offer was out of date, or something else stood in its way; the
    // button is worked out afresh and no growth is shown.
    if (!upgrade_->levelUp(hero_->Id, levels, cost_)) return updateCost();
    AudioManager::getInstance()->playSe("SE.UI.Button.LevelUp");
    events::post(events::updateHeroLevel, const_cast<DB::THeroData*>(hero_));
    part<engine::Text>("icon_level>label_value")->setText(engine::format("%d", hero_->Lv));
    // Quick taps add up: two of 10 levels show "+10" and then "+20", unless setHeroData() has
    // noticed the new level in between.
    levelsGained_ += levels;
    showGrowth(part<engine::Text>("icon_level>label_value"),
               part<engine::Text>("icon_level>label_effect"), engine::format("+%d", levelsGained_),
               kLevelRise);
    if (light_) light_->setAnimation(1, "hero_levelup", false);
    // The purse is shared, so a purchase here can put the prices of other rows out of reach. This
    // row gets its next price the same way.
    if (list_) list_->levelup();
}

// A hero who isn't owned has no page to open; the tap gives the same reason as his level button.
void SlotHero::showHero() {
    if (hero_->ActiveState == DB::HeroData::kNotOwned) return say("ui_0024_06");
    badge_->hide();
    DetailLayerController::getInstance()->addDetailContent(HeroContentContainer::create(hero_));
}

void SlotHero::setNotice() {
    const NoticeUIManager& notices = *NoticeUIManager::getInstance();
    bool isNew = hero_->ActiveState != DB::HeroData::kNotOwned;
    for (const int tab : {0, content_id::kWeaponTab, content_id::kSkinTab, content_id::kSkillTab})
        isNew |= notices.getNotice(NoticeUIManager::kState, hero_->Id + tab) == 1;
    badge_->setVisible(isNew);
}
