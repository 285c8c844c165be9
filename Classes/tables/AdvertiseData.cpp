/*
 * Keeps the rewarded videos with their view counts and the time of the last view. init fills the
 * rows from the content and sets the player's state to zero, sync puts in what the server knows,
 * and addViewCount records a new view locally. sync needs init first, because it walks the loaded
 * rows and takes LimitTime in seconds.
 */
#include "tables/AdvertiseData.h"

#include "app/TimeManager.h"

namespace DB {

AdvertiseData::AdvertiseData() {
    list("GetAdvertiseList", [this] { return videos(); });
    setByMap("AddViewCount",
             [this](const engine::ValueMap& video) { return addViewCount(need(video, "Id")); });
    // Qualified because the class's own sync hides the inherited one.
    UnitData::sync("SyncGetAdvertiseDataList", [](const JsonValue&) { return 0; });
    UnitData::sync("SyncGetUserAdvertiseRewardData",
                   [this](const JsonValue& reply) { return sync(reply); });
}

bool AdvertiseData::init(TSqliteConnection* connections) {
    static const Columns<TAdvertiseData> kColumns{{"Id", &TAdvertiseData::Id},
                                                  {"RewardType", &TAdvertiseData::RewardType},
                                                  {"LimitTime", &TAdvertiseData::LimitTime},
                                                  {"ItemId", &TAdvertiseData::ItemId},
                                                  {"ItemCategory", &TAdvertiseData::ItemCategory},
                                                  {"Quantity", &TAdvertiseData::Quantity},
                                                  {"Icon", &TAdvertiseData::Icon}};
    const bool isFirst = rows_.read(connections->game,
                                    "SELECT * FROM tb_advertise_reward ORDER BY Id ASC", kColumns);
    for (TAdvertiseData& video : rows_) {
        // Only right after the first reading, as the rows stay for a later init: 30 minutes become
        // 1800 seconds, and a second pass would make that 108000.
        if (isFirst) video.LimitTime *= 60;  // the content counts minutes
        video.ViewCount = 0;
        video.UpdateTime = 0;
    }
    return true;
}

int AdvertiseData::addViewCount(int id) {
    TAdvertiseData* video = rows_.find(&TAdvertiseData::Id, id);
    // An unknown id changes nothing and gives -1.
    if (!video) return -1;
    video->UpdateTime = TimeManager::getInstance()->getTimeStamp();
    ++video->ViewCount;
    return 0;
}

int AdvertiseData::sync(const JsonValue& reply) {
    const TimeManager& time = *TimeManager::getInstance();
    for (TAdvertiseData& video : rows_) {
        static constexpr const char* kNames[] = {nullptr, "Ruby", "Offline", "Box"};
        // Must come before the use of kNames, whose entry 0 is null and whose last index is 3.
        // Type 1 then reads RubyRewardCount and RubyRewardUpdate.
        if (video.RewardType < 1 || video.RewardType > 3) continue;
        const std::string name = kNames[video.RewardType];
        video.ViewCount = static_cast<int8_t>(reply[name + "RewardCount"].integer());
        const std::string update = reply[name + "RewardUpdate"].text();  // empty: never seen
        video.UpdateTime = update.empty() ? 0 : time.getTimeStamp(update);
        // A result of 0 or less clears UpdateTime, which marks the video as ready.
        if (time.getAfter(video.UpdateTime, static_cast<int>(video.LimitTime)) <= 0)
            video.UpdateTime = 0;
    }
    return 0;
}

}  // namespace DB
