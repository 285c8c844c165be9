/*
 * Shows the passive items as a scrolling grid of icons with levels, adds the levels up by group,
 * and sells further levels in a popup. Slots and popup point at the table's own records and keep
 * no level of their own, so a redraw is enough to show a change. News of a purchase travels
 * outwards through callbacks: PopupBuildUp::refresh() calls the slot, which redraws itself and
 * calls the tab, which renews its totals and the party.
 */
#include "screens/party/PartyContentGlobalStat.h"

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "hud/Rewards.h"
#include "screens/party/Blessings.h"
#include "stats/GetStatInfo.h"
#include "stats/StatController.h"
#include "tables/PassiveItemData.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace actions = engine::actions;

namespace {

constexpr int kColumns = 5;
constexpr engine::Size kCell{124, 184}, kGap{13, 12};
constexpr float kEnd = 4;  // below the last row
constexpr float kIcon = 110, kBigIcon = 120;
constexpr int kBuyable = 202, kNotNow = 302;  // looks of the button

// The groups in their order, each with its part of the page.
struct Group {
    int type;
    const char *name, *caption;
};
// The name picks the labels and the type picks the items: "atk" leads to label_static_atk_lv for
// the caption and label_total_atk_lv for the sum. The order here is also the order in the grid.
constexpr Group kGroups[] = {{1, "atk", "ui_0024_11"},
                             {2, "def", "ui_0024_12"},
                             {4, "skill", "ui_0024_13"},
                             {8, "fortune", "ui_0024_14"}};

std::string levelText(int level) {
    return engine::fill(directText("data_0001"), level);
}

}  // namespace

// --- a blessing ---

bool SlotGlobalStat::init(const DB::TPassiveItemData& passive, std::function<void()> changed) {
    passive_ = &passive;
    changed_ = std::move(changed);
    return Screen::init() && load("res/dev/csb/menu/party/passive_stat/slot_global_stat.csb");
}

void SlotGlobalStat::fill() {
    part<engine::Widget>("btn_slot")->setSwallowsTouches(false);  // the list scrolls under it
    onTap(
        "btn_slot",
        [this] {
            // The popup may outlive the slot that opened it, so the callback holds the slot weakly
            // and does nothing once it is gone.
            openPopup<PopupBuildUp>(*passive_, [slot = engine::Weak<SlotGlobalStat>(this)] {
                if (!slot) return;
                slot->updateSlot();
                slot->changed_();
            });
        },
        "SE.UI.Button.Push02");
    updateSlot();
}

// Also runs when the language changes, because the level is written with a translated text.
void SlotGlobalStat::updateSlot() {
    hud::showPicture(part("clipping_node"), "icon", passive_->Icon, kIcon);
    part<engine::Text>("label_lv")->setText(levelText(passive_->BuildUp));
}

// --- the tab ---

bool PartyContentGlobalStat::init() {
    return PartyContent::init() &&
           load("res/dev/csb/menu/party/passive_stat/party_content_global_stat.csb");
}

void PartyContentGlobalStat::fill() {
    for (const Group& group : kGroups)
        setTexts({{engine::format("label_static_%s_lv", group.name), group.caption}});
    // Has to come before updateUI(), which adds up the levels of the slots made here.
    loadGlobalStatList();
    updateUI();
}

void PartyContentGlobalStat::loadGlobalStatList() {
    auto* const view = part<engine::ScrollView>("scrollview");
    view->setShowsBar(false);
    const auto count = static_cast<int>(DB::PassiveItemData::get()->items().size());
    // Rounds up so that a part-filled row gets its full height. For 12 items that is (12 + 4) / 5
    // = 3 rows, and the inner size becomes 5 * 137 - 13 = 672 by 3 * 196 - 12 + 4 = 580.
    const auto rows = static_cast<float>((count + kColumns - 1) / kColumns);
    view->setInnerSize({kColumns * (kCell.width + kGap.width) - kGap.width,
                        rows * (kCell.height + kGap.height) - kGap.height + kEnd});
    // Taken from the view after it was sized, as the rows are placed downwards from this height.
    const float top = view->innerSize().height;
    for (const Group& group : kGroups)
        for (const DB::TPassiveItemData* passive :
             DB::PassiveItemData::get()->ofTypes(group.type)) {
            // Runs on across the groups, so a new group continues in the row where the last one
            // ended. Index 7 is column 2, row 1: x = 2 * 137 = 274, y = top - 196.
            const auto index = static_cast<int>(slots_.size());
            auto* const slot = SlotGlobalStat::create(*passive, [this] {
                updateUI();
                updateParty();
            });
            slot->setPosition(
                static_cast<float>(index % kColumns) * (kCell.width + kGap.width),
                top - static_cast<float>(index / kColumns) * (kCell.height + kGap.height));
            view->addChild(slot, 0, engine::format("blessing.%d", passive->Id));
            slots_.push_back(slot);
        }
}

// The sums are made anew from the slots' records on each call instead of being counted up, so a
// level that was taken back corrects itself here too.
void PartyContentGlobalStat::updateUI() {
    int all = 0;
    for (const Group& group : kGroups) {
        int sum = 0;
        for (const SlotGlobalStat* slot : slots_)
            if (slot->getData().PassiveType == group.type) sum += slot->getData().BuildUp;
        part<engine::Text>(engine::format("label_total_%s_lv", group.name))
            ->setText(levelText(sum));
        all += sum;
    }
    part<engine::Text>("label_total_stat_lv")
        ->setText(directText("ui_0024_07") + "\n" + levelText(all));
}

// --- the next level ---

bool PopupBuildUp::init(const DB::TPassiveItemData& passive, std::function<void()> changed) {
    passive_ = &passive;
    changed_ = std::move(changed);
    return TorvoPopup::init() &&
           createPopup("res/dev/csb/popup/passive_stat/popup_buildup.csb", this, 0);
}

void PopupBuildUp::fill() {
    engine::Node* const place = part("clipping_node");
    hud::showPicture(place, "icon", passive_->Icon, kBigIcon);
    flash_ = SpineManager::getInstance()->getAnimation("res/local/spine/ui/btn_upgrade_partybuff/");
    if (flash_) place->addChild(flash_, 1);
    onTap(
        "button_up", [this] { press(); }, "");
    // Whether the button looks buyable depends on the rubies, which can change while the popup is
    // open.
    events::hear(events::updateGem, this, [this] { setDataUI(); });
    setDataUI();
    enabledScreenClose(true);
    show(InOut);
}

bool PopupBuildUp::isHighest() const {
    // A level above the maximum counts as highest too, so it can't be raised further.
    return passive_->BuildUp >= passive_->Maximum;
}

bool PopupBuildUp::isPayable() const {
    return GameController::getInstance()->getPropertyToInt(property::kRuby) >= passive_->Quantity;
}

void PopupBuildUp::setDataUI() {
    const GetStatInfo& texts = *GetStatInfo::getInstance();
    const int id = passive_->Id, level = passive_->BuildUp;
    part<engine::Text>("name")->setText(texts.getStrGlobalStatName(id, level));
    const StatContainer* const stats = StatController::getInstance()->getStatContainer(id);
    // Without stats both labels keep the text they had.
    if (stats && stats->getSize() > 0) {
        const DB::TStatData& stat = *stats->getStatArray().back()->getStatData();
        const float now = blessings::valueAt(stat, level);
        // The label shows the step, not the next value: if this level gives 10 and the next 12,
        // the gain is 2.
        const float gain = blessings::valueAt(stat, level + 1) - now;
        part<engine::Text>("label_stat")->setText(texts.getStrDetailGlobalStat(id, now));
        part<engine::Text>("label_stat_up")
            ->setText(isHighest() ? "" : texts.getStrGlobalStatBuildUpRate(id, gain));
    }
    auto* const price = part<engine::Text>("label_ruby");
    price->setText(isHighest() ? "Max" : engine::format("%d", passive_->Quantity));
    if (isHighest()) price->setPositionX(part("button_up")->position().x);  // alone there now
    part("icon_ruby")->setVisible(!isHighest());
    // The highest level and too few rubies share one look; press() tests the same two conditions
    // and tells them apart by its message.
    AtlasManager::getInstance()->setButtonTexture(
        part<engine::Button>("button_up"), isHighest() || !isPayable() ? kNotNow : kBuyable, true);
}

void PopupBuildUp::refresh() {
    setDataUI();
    changed_();
}

void PopupBuildUp::press() {
    if (isHighest() || !isPayable()) {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
        return say(isHighest() ? "ui_0013_06" : "ui_0110");
    }
    if (flash_) flash_->setAnimation(0, "partybuff_enhance", false);
    AudioManager::getInstance()->playSe("SE.UI.Button.PassiveUp");
    // It counts at once; what the server refuses has been taken back by the time it answers.
    DB::PassiveItemData::get()->buildUp(passive_->Id, 1,
                                        [popup = engine::Weak<PopupBuildUp>(this)] {
                                            // The answer may come after the popup was closed or
                                            // destroyed; then there is nothing left to redraw.
                                            if (popup && popup->isRunning()) popup->refresh();
                                        });
    // Shows the raised level without waiting for the answer. The callback above refreshes once
    // more, which puts the display right if the level was taken back.
    refresh();
    for (const char* label : {"name", "label_stat"}) {
        engine::Node* const grown = part(label);
        // On quick taps the fade of the last one may still be running; left alone, it would pull
        // against the new one. Each tap starts again from gold and fades to white in half a
        // second.
        grown->stopAllActions();
        grown->setColor({255, 211, 51});
        grown->runAction(actions::tintTo(0.5f, {255, 255, 255}));
    }
}
