#include "tables/RankingData.h"

#include <algorithm>

#include "tables/ResourceItemData.h"

namespace DB {

RankingData::RankingData() {
    getByValue<TRankGroupData>("RankingGroup", [this](int resetType) { return group(resetType); });
    for (const char* name : {"RankingContents", "GetContentList"})
        listByValue(name, [this](int resetType) { return contents(resetType); });
    list("UserRankEvent", [this] { return ownEntries_; });
    list("RankEventDataList", [this] { return standings_; });
    list("GetRankingGroupList", [this] { return rewardList_; });
    listByRecord<TRankRewardData>("GetRewardList",
                                  [this](TRankRewardData& reward) { return rewardItems(reward); });
    // Screens that ask these wait for nothing.
    for (const char* name : {"GetAllRewardList", "GetAllUserRatingList", "ResetCacheList"})
        callbackListByMap(name, [](engine::ValueMap, ListDone) {});
    for (const char* name : {"UserRankEventJoin", "UserRankReward"})
        callbackByRecord<char>(name, [](char*, Done) {});

    sync("RankEvents", [this](const JsonValue& list) { return syncEvents(list); });
    sync("SyncRewardList", [this](const JsonValue& list) {
        rewards_.clear();
        for (const JsonValue& entry : list.items())
            rewards_.push_back({entry["id"].integer(), entry["rankEventId"].integer(),
                                entry["rankRate"].integer(), entry["packageGroupId"].integer()});
        return 0;
    });
    sync("UserRankEventList", [this](const JsonValue& list) {
        ownEntries_.clear();
        for (const JsonValue& entry : list.items()) {
            ownEntries_.push_back(standing(entry, "UserRank"));
            ownEntries_.back().UserId = 0;
        }
        return 0;
    });
    sync("RankEventDataList", [this](const JsonValue& list) {
        standings_.clear();
        for (const JsonValue& entry : list.items()) {
            standings_.push_back(standing(entry, "Ranks"));
            standings_.back().RepeatNo = 0;
        }
        std::ranges::stable_sort(standings_, std::greater<>(), &TRankingData::UserRank);
        return 0;
    });
    sync("SyncUserRankEventJoin", [](const JsonValue&) { return 0; });
}

bool RankingData::init(TSqliteConnection* connections) {
    using Package = TPackageGroupData;
    static const Columns<Package> kPackages{{"Id", &Package::Id},
                                            {"GroupingId", &Package::GroupingId},
                                            {"PackageItemId", &Package::PackageItemId},
                                            {"ItemCategory", &Package::ItemCategory},
                                            {"Quantity", &Package::Quantity}};
    packages_.read(connections->game, "SELECT * FROM tb_package_group", kPackages);
    static const Columns<TRankGroupData> kGroups{{"ResetType", &TRankGroupData::ResetType},
                                                 {"Icon", &TRankGroupData::Icon}};
    groups_.read(connections->game, "SELECT * FROM tb_rank_group_info", kGroups);
    static const Columns<TTypeGoalData> kGoals{{"ID", &TTypeGoalData::ID},
                                               {"Icon", &TTypeGoalData::Icon}};
    goals_.read(connections->game, "SELECT * FROM tb_type_goal", kGoals);
    static const Columns<TRankRewardLevelData> kLevels{
        {"RewardLevel", &TRankRewardLevelData::RewardLevel}, {"Icon", &TRankRewardLevelData::Icon}};
    levels_.read(connections->game, "SELECT * FROM tb_rank_reward_level", kLevels);

    for (TRankGroupData& group : groups_) group.Contents.clear();
    events_.clear();
    ownEntries_.clear();
    standings_.clear();
    return true;
}

std::vector<TRankContentData*> RankingData::contents(int resetType) const {
    const TRankGroupData* group = this->group(resetType);
    return group ? group->Contents : std::vector<TRankContentData*>();
}

const std::vector<TShopItemData*>& RankingData::rewardItems(const TRankRewardData& reward) {
    rewardItemsBefore_ = std::exchange(rewardItems_, {});
    rewardList_.clear();
    for (const TPackageGroupData& package : packages_) {
        if (package.GroupingId != reward.PackageGroupId) continue;
        const TResourceItemData* item = ResourceItemData::get()->item(package.PackageItemId);
        if (!item) continue;
        auto shown = std::make_unique<TShopItemData>();
        shown->ItemCategory = static_cast<int16_t>(package.ItemCategory);
        shown->Quantity = package.Quantity;
        shown->Name = item->Name;
        shown->Icon = item->InboxIcon;
        rewardList_.push_back(shown.get());
        rewardItems_.push_back(std::move(shown));
    }
    return rewardList_;
}

// Events only ever come to a group, as long as the game runs.
int RankingData::syncEvents(const JsonValue& list) {
    for (const JsonValue& entry : list.items()) {
        TRankGroupData* group = this->group(entry["ResetType"].integer());
        if (!group) continue;
        events_.push_back(std::make_unique<TRankContentData>(TRankContentData{
            entry["Id"].integer(), entry["GoalType"].integer(), entry["Repeatable"].integer(),
            entry["ResetType"].integer(), entry["ContentsGroup"].integer(),
            entry["JoinType"].integer(), entry["JoinUserType"].integer(),
            entry["JoinUserLimit"].integer(), entry["JoingUserGroupLimit"].integer(),
            entry["RepeatCount"].integer()}));
        group->Contents.push_back(events_.back().get());
    }
    return 0;
}

TRankingData RankingData::standing(const JsonValue& entry, const char* rank) {
    return {entry["Id"].integer(),       entry["RankEventId"].integer(),
            entry["UserId"].integer(),   entry["GoalType"].integer(),
            entry["GroupNo"].integer(),  entry["RepeatNo"].integer(),
            entry["Quantity"].integer(), entry[rank].integer()};
}

}  // namespace DB
