/*
 * Draws the party page: a head with the heroes on their places, the power of the party and of the
 * wisp, and the added stats, above three tabs. A change in a tab comes back as a callback into
 * updateUI(), which first assigns the heroes to the places and then computes the numbers from
 * them. The stat text depends on the opened tab: artifact sums by kind, or the blessings' own
 * columns while their tab is open.
 */
#include "screens/party/PartyContentContainer.h"

#include <algorithm>
#include <utility>

#include "engine/base/Text.h"
#include "screens/heroes/HeroList.h"
#include "screens/party/Blessings.h"
#include "screens/party/PartyContentArtifact.h"
#include "screens/party/PartyContentFormation.h"
#include "screens/party/PartyContentGlobalStat.h"
#include "stats/GetStatInfo.h"
#include "stats/StatController.h"
#include "tables/ArtifactData.h"
#include "tables/GameContentData.h"
#include "tables/HeroData.h"
#include "ui/Labels.h"

namespace {

// The kinds of stats in each column of the head. The last one is the blessings' alone.
const std::vector<int> kArtifactColumns[] = {
    {stat_kind::AD, stat_kind::AS, stat_kind::CR, stat_kind::CD},
    {stat_kind::HP, stat_kind::DR, stat_kind::SC, stat_kind::SD},
    {}};

constexpr int kFewLines = 4;  // that fit into the head's plate in large letters

// These have to match the order of the list given to setTabs(), since openTab() and openedTab()
// count the tabs by it.
enum { kArtifacts, kFormation, kBlessings };  // the tabs, from the left

bool isLocked(int content) {
    return GameContentStateController::getInstance()->askFor(content) ==
           GameContentStateController::Locked;
}

// One line for each kind, with what all artifacts together give of it.
std::string artifactStats(int column) {
    const GetStatInfo& texts = *GetStatInfo::getInstance();
    std::string lines;
    for (const int kind : kArtifactColumns[column - 1]) {
        // The first stat of the kind supplies the row for the text, even at build 0, so a kind is
        // listed before anything of it is built. A kind that no artifact has leaves this null and
        // gets no line.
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

// Needs a hero: the callers check hero_ or getData() first, as an empty place has none to ask
// about.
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

bool PartyContentContainer::init() {
    return TabbedContent::init() && load("res/dev/csb/menu/party/detail_party_content.csb");
}

void PartyContentContainer::fill() {
    // The layout decides how many places there are: the count runs slot_01, slot_02 and on, and
    // ends at the first missing name, so a gap would cut off the places after it.
    for (int place = 1;; ++place) {
        engine::Node* const spot =
            part("img_formation")->childByName(engine::format("slot_%02d", place));
        if (!spot) break;
        auto* const slot = SlotPartyFormationHero::create();
        // The place's number, by which updatePartyFormation() finds the hero with the same
        // PositionId.
        slot->setTag(place);
        spot->addChild(slot);
        slots_.push_back(slot);
    }
    const auto text = [this](const char* path) { return part<engine::Text>(path); };
    partyPower_ = {text("content_total_stat>label_party_pow"),
                   text("content_total_stat>label_effect")};
    wispPower_ = {text("label_wisp_battle_pow"), text("label_wisp_battle_pow>label_effect")};
    text("label_tip")->setText("");

    // Wraps a tab's create function so that each new content gets updateUI() as its delegate. The
    // artifacts aren't a PartyContent and take the same callback when they are created.
    const auto content = [this](auto make) {
        return [this, make]() -> Screen* {
            PartyContent* const content = make();
            content->setDelegate([this] { updateUI(); });
            return content;
        };
    };
    const std::vector<Tab> tabs = {
        {"btn_tab_L", content_id::kArtifactTab,
         "res/dev/ui/menu/party/img/icon_menu_artifact_%02d.png", "ui_0041_02",
         [this] { return PartyContentArtifact::create([this] { updateUI(); }); }},
        {"btn_tab_C", content_id::kFormationTab,
         "res/dev/ui/menu/party/img/icon_menu_formation_%02d.png", "ui_0016_01",
         content(&PartyContentFormation::create)},
        {"btn_tab_R", content_id::kPassiveTab, "res/dev/ui/menu/party/img/icon_menu_buff_%02d.png",
         "ui_0024_09", content(&PartyContentGlobalStat::create)}};
    setTabs(tabs);
    // Artifacts come later than the party itself.
    openTab(isLocked(content_id::kArtifactTab) ? kFormation : kArtifacts);
    showNotices();
}

void PartyContentContainer::leave() {
    DetailLayerController::getInstance()->close();
}

// The order matters: the wisp's power is summed over the heroes that updatePartyFormation() has
// just put into the slots.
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
    // With attacks of 400 and 239 the sum is 640 and the wisp shows 80; with nobody in the party,
    // the lower limit below keeps it at 1.
    BigInteger sum = BigInteger::ONE;
    for (const SlotPartyFormationHero* slot : slots_)
        if (slot->getData())
            sum += StatController::getInstance()->getFinalStat(slot->getData()->Id).getAD();
    wispPower_.show(std::max(sum / 8, BigInteger::ONE));
}

// What the artifacts add, kind by kind; while the blessings are open, what those give. A few lines
// stand large, one below the other.
void PartyContentContainer::updatePartyStat() {
    const bool areBlessings = openedTab() == kBlessings;
    std::string columns[3], all;
    for (int i = 0; i < 3; ++i) {
        columns[i] = areBlessings ? blessings::column(i + 1) : artifactStats(i + 1);
        if (!all.empty() && !columns[i].empty()) all += '\n';
        all += columns[i];
    }
    // Counts line breaks, one less than the lines: four lines hold three breaks and stand large,
    // five hold four and go into columns. No text at all counts as few too.
    const bool areFew = std::ranges::count(all, '\n') < kFewLines;
    // Puts the joined text into the first label and empties the other two, so that no line stands
    // there twice.
    if (areFew) columns[0] = std::exchange(all, ""), columns[1] = columns[2] = "";
    for (int i = 0; i < 3; ++i)
        part<engine::Text>(engine::format("label_status_%02d", i + 1))->setText(columns[i]);
    auto* const first = part<engine::Text>("label_status_01");
    // Both cases set each property, since the same label is reused when the text changes between
    // large lines and columns.
    first->setFontSize(areFew ? 26 : 20);
    first->setArea({areFew ? 410.0f : 0, 0});
    first->setLimits({areFew ? 0 : 210.0f, areFew ? 160.0f : 128.0f});
    first->setPositionY(areFew ? -246 : -232);
}
