/*
 * Shows the boss and the reward of one zone. The fixed texts and the buttons are set when the
 * popup is filled; all that depends on the zone is written when updateNavigatorInfo is posted, and
 * read from the tag. So the tag must hold the zone before that event goes out. Names and pictures
 * come from the tables at once, the boss's elements later through a callback.
 */
#include "screens/stage/NavigatorInfoPopup.h"

#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "hud/Rewards.h"
#include "tables/MonsterData.h"
#include "tables/ResFactoryData.h"
#include "tables/StageModeData.h"

namespace {

constexpr int kMasterStage = 100;
// Both pictures, the boss's and the reward's, are shown at this size.
constexpr float kPicture = 130;

// Turns a type into its text: 6 is the fixed word ALL, 2 and 4 have their own texts, and every
// other number, 0 included, falls to ui_0002.
std::string getBossElement(int type) {
    if (type == 6) return "ALL";
    return directText(type == 2 ? "ui_0003" : type == 4 ? "ui_0004" : "ui_0002");
}

}  // namespace

bool NavigatorInfoPopup::init() {
    return TorvoPopup::init() &&
           createPopup("res/dev/csb/popup/navigator/popup_navigator.csb", this, 0);
}

void NavigatorInfoPopup::fill() {
    setTexts({{"label_static_boss", "ui_0042_02"},
              {"label_static_reward", "ui_0042_03"},
              {"btn_ok>lb_text", "ui_0100"}});
    onTap("btn_close", [this] { closePopup(); });
    onTap(
        "btn_ok", [this] { closePopup(); }, "SE.UI.Button.Push02");
    events::hear(events::updateNavigatorInfo, this, [this] { showZone(); });
    enabledScreenClose(true);
    show(InOut);
}

void NavigatorInfoPopup::showZone() {
    part<engine::Text>("label_title")->setText(engine::fill(directText("data_0074"), tag()));
    showMaster(tag());
    showReward(tag());
}

void NavigatorInfoPopup::showMaster(int zone) {
    const DB::TMonsterData* const master = DB::MonsterData::get()->bossOf(zone);
    if (!master) return;
    part<engine::Text>("label_boss_name")->setText(nameText(master->BossName));
    engine::Node* const place = part("slot_boss>clipping_node");
    hud::showPicture(place, "icon", master->Icon, kPicture);
    // The answer may come after the popup has closed, so the callback holds it weakly and keeps
    // the zone it asked for to compare with the tag.
    DB::StageModeData::loadMob(
        DB::StageModeData::Mob::Boss, zone, kMasterStage,
        [self = engine::Weak<NavigatorInfoPopup>(this), zone](const engine::ValueMap& row) {
            // The player may have turned to another zone by now.
            if (!self || self->tag() != zone || row.empty()) return;
            // One line for MobAT and one for MobDT: with 6 and 4 the first says ALL, the second
            // the text of ui_0004.
            self->part<engine::Text>("label_boss_info")
                ->setText(engine::fill(directText("data_0027_01"),
                                       getBossElement(row.at("MobAT").asInt())) +
                          "\n" +
                          engine::fill(directText("data_0027_02"),
                                       getBossElement(row.at("MobDT").asInt())));
        });
}

void NavigatorInfoPopup::showReward(int zone) {
    const DB::TFactoryData* const reward = hud::rewardOfZone(zone);
    // Called even when the zone has no reward; only the texts below need the record.
    hud::showReward(part("slot_reward>clipping_node"), reward, kPicture);
    if (!reward) return;
    part<engine::Text>("label_reward_category")->setText(nameText(reward->Name));
    auto* info = part<engine::Text>("label_reward_info");
    // Without a production time only the quantity is told. With 3600 and 5 there are two lines,
    // the time first and then the quantity.
    if (reward->ProductionTime <= 0)
        return info->setText(engine::fill(directText("data_0024"), reward->Quantity));
    info->setText(engine::fill(directText("data_0033"),
                               TimeManager::getInstance()->getTimeString(reward->ProductionTime)) +
                  "\n" + engine::fill(directText("data_0034"), reward->Quantity));
}
