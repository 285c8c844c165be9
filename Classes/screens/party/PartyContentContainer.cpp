#include "screens/party/PartyContentContainer.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "engine/base/Text.h"
#include "notices/NoticeUIManager.h"
#include "screens/heroes/HeroList.h"
#include "screens/party/Blessings.h"
#include "screens/party/PartyContentFormation.h"
#include "screens/party/PartyContentGlobalStat.h"
#include "stats/GetStatInfo.h"
#include "stats/StatController.h"
#include "tables/ArtifactData.h"
#include "tables/GameContentData.h"
#include "tables/HeroData.h"
#include "ui/ContainerTip.h"
#include "ui/Labels.h"

using engine::PictureKind;

namespace {

// The kinds of stats in each column of the head. The last one is the blessings' alone.
const std::vector<int> kArtifactColumns[] = {
    {stat_kind::AD, stat_kind::AS, stat_kind::CR, stat_kind::CD},
    {stat_kind::HP, stat_kind::DR, stat_kind::SC, stat_kind::SD},
    {}};

bool isLocked(int content) {
    return GameContentStateController::getInstance()->getState(content) ==
           GameContentStateController::Locked;
}

// One line for each kind, with what all artifacts together give of it.
std::string artifactStats(int column) {
    const GetStatInfo& texts = *GetStatInfo::getInstance();
    std::string lines;
    for (const int kind : kArtifactColumns[column - 1]) {
        const DB::TStatData* row = nullptr;
        BigInteger sum;
        for (const DB::TItemData* artifact : DB::ArtifactData::get()->items()) {
            const StatContainer* const stats =
                StatController::getInstance()->getStatContainer(artifact->Id);
            if (!stats) continue;
            for (const auto& stat : stats->getStatArray()) {
                if (stat->getStatData()->StatType != kind) continue;
                if (!row) row = stat->getStatData();
                if (stat->getBuild() != 0)
                    sum += texts.getTotalStat(stat->getStatData(), stat->getBuild());
            }
        }
        if (!row) continue;
        if (!lines.empty()) lines += '\n';
        lines += texts.getStrStat(row, sum);
    }
    return lines;
}

}  // namespace

void registerPartyScreens() {
    DetailLayerController::addPage(MenuCategory::Party,
                                   [] { return PartyContentContainer::create(); });
}

// --- a hero in the head ---

bool SlotPartyFormationHero::init() {
    return Screen::init() && load("res/dev/csb/menu/party/slot_formation_hero.csb");
}

void SlotPartyFormationHero::fill() {
    power_ = {part<engine::Text>("label_battle"), part<engine::Text>("label_effect"),
              PowerLabel::Tells::Records};
    update(nullptr);
}

BigInteger SlotPartyFormationHero::getHeroBattlePow() const {
    return StatController::getInstance()->getCombatPower(hero_->Id);
}

void SlotPartyFormationHero::update(const DB::THeroData* hero) {
    hero_ = hero;
    part("icon_hero")->setVisible(hero);
    part("label_battle")->setVisible(hero);
    part("icon_hero_die")->setVisible(hero && isDown(*hero));
    if (!hero) return;
    part<engine::Sprite>("icon_hero")->setFrame(heroFace(hero->Id));
    power_.show(getHeroBattlePow());
    showElement(part<engine::ImageView>("icon_battle"), *hero);  // beside the number
}

// --- the page ---

struct PartyContentContainer::Tab {
    int content;  // locks it, and carries its red dot
    const char *place, *icon, *tip;
    PartyContent* (*make)();
};

const PartyContentContainer::Tab PartyContentContainer::kTabs[3] = {
    {content_id::kArtifactTab, "btn_tab_L", "artifact", "ui_0041_02", nullptr},
    {content_id::kFormationTab, "btn_tab_C", "formation", "ui_0016_01",
     []() -> PartyContent* { return PartyContentFormation::create(); }},
    {content_id::kPassiveTab, "btn_tab_R", "buff", "ui_0024_09",
     []() -> PartyContent* { return PartyContentGlobalStat::create(); }},
};

bool PartyContentContainer::init() {
    return DetailContent::init() && load("res/dev/csb/menu/party/detail_party_content.csb");
}

void PartyContentContainer::fill() {
    for (int place = 1;; ++place) {
        engine::Node* const spot =
            part("img_formation")->childByName(engine::format("slot_%02d", place));
        if (!spot) break;
        auto* const slot = SlotPartyFormationHero::create();
        slot->setTag(place);
        spot->addChild(slot);
        slots_.push_back(slot);
    }
    const auto text = [this](const char* path) { return part<engine::Text>(path); };
    partyPower_ = {text("content_total_stat>label_party_pow"),
                   text("content_total_stat>label_effect")};
    wispPower_ = {text("label_wisp_battle_pow"), text("label_wisp_battle_pow>label_effect")};
    text("label_tip")->setText("");

    for (std::size_t i = 0; i < std::size(kTabs); ++i) addTab(i);
    onTap(
        "btn_tip",
        [this] { ContainerTip::open()->setText(directText(kTabs[open_].tip), part("btn_tip")); },
        "SE.UI.Menu.ShowUp");
    onTap(
        "btn_back", [] { DetailLayerController::getInstance()->close(); }, "SE.UI.Button.Push02");

    // The first one that has opened: artifacts come later than the party itself.
    std::size_t first = 0;
    while (first + 1 < std::size(kTabs) && (!kTabs[first].make || isLocked(kTabs[first].content)))
        ++first;
    open(first);
    updateUI();
}

// Takes the place and the pictures of the layout's button.
void PartyContentContainer::addTab(std::size_t index) {
    const Tab& tab = kTabs[index];
    auto* const source = part<engine::Button>(tab.place);
    source->setVisible(false);
    auto* const button = SubMenuTabButton::create();
    button->setTag(tab.content);
    button->setPosition(source->position());
    button->loadNormal(source->normalPicture(), PictureKind::Frame);
    button->loadPressed(source->pressedPicture(), PictureKind::Frame);
    button->loadDisabled(source->disabledPicture(), PictureKind::Frame);
    button->setButtonSize(source->size());
    button->addSpineAnimation("res/local/spine/ui/btn_tab/");
    GameContentStateController* const contents = GameContentStateController::getInstance();
    button->enableLockedButton(contents->getState(tab.content));
    button->setLockedNoticeMessage(contents->getContentLockedMessage(tab.content));
    button->setLockedIconRight();
    source->parent()->addChild(button, 0, std::string("tab.") + tab.icon);
    button->addTouchEventListener(onEnded([this, button, index] {
        if (button->isLockedButton()) return;
        AudioManager::getInstance()->playSe("SE.UI.Button.Tab");
        button->playAnimation(0, "tab_press_1", false);
        open(index);
        updatePartyStat();
    }));
    NoticeUI* const badge = NoticeUI::addTo(button->getButton());
    badge->setVisible(
        NoticeUIManager::getInstance()->getNotice(NoticeUIManager::kState, tab.content) == 1);
    tabs_[index] = {button, badge};
}

void PartyContentContainer::open(std::size_t index) {
    open_ = index;
    for (std::size_t i = 0; i < std::size(kTabs); ++i) {
        tabs_[i].button->setTouchEnabled(i != index);  // the open one is lit, and can't be pressed
        tabs_[i].button->setIcon(engine::format("res/dev/ui/menu/party/img/icon_menu_%s_%02d.png",
                                                kTabs[i].icon, i == index ? 2 : 1),
                                 {1, 1});
    }
    engine::Node* const room = part("content");
    room->removeAllChildren();
    if (PartyContent* const content = kTabs[index].make ? kTabs[index].make() : nullptr) {
        content->setDelegate([this] { updateUI(); });
        content->setIgnoresAnchor(true);
        content->setPosition(0, room->size().height);
        room->addChild(content);
    }
    NoticeUIManager::getInstance()->confirmNotice(kTabs[index].content);
    tabs_[index].badge->hide();
}

void PartyContentContainer::updateUI() {
    updatePartyFormation();
    updateWispDamage();
    updatePartyStat();
}

void PartyContentContainer::updatePartyFormation() {
    const std::vector<DB::THeroData*> heroes = DB::HeroData::get()->ownedHeroes();
    BigInteger total;
    for (SlotPartyFormationHero* slot : slots_) {
        const auto found = std::ranges::find_if(
            heroes, [slot](const DB::THeroData* hero) { return hero->PositionId == slot->tag(); });
        slot->update(found == heroes.end() ? nullptr : *found);
        if (slot->getData()) total += slot->getHeroBattlePow();
    }
    partyPower_.show(total);
}

// As strong as the player's tap will be: an eighth of what the party does together.
void PartyContentContainer::updateWispDamage() {
    BigInteger sum = BigInteger::ONE;
    for (const SlotPartyFormationHero* slot : slots_)
        if (slot->getData())
            sum += StatController::getInstance()->getFinalStat(slot->getData()->Id).getAD();
    wispPower_.show(std::max(sum / 8, BigInteger::ONE));
}

// What the artifacts add, kind by kind; while the blessings are open, what those give.
void PartyContentContainer::updatePartyStat() {
    const bool areBlessings = kTabs[open_].content == content_id::kPassiveTab;
    for (const int column : {1, 2, 3})
        part<engine::Text>(engine::format("label_status_%02d", column))
            ->setText(areBlessings ? blessings::column(column) : artifactStats(column));
}
