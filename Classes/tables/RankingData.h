#pragma once

#include "data/Records.h"
#include "tables/ShopData.h"

namespace DB {

// An event in which players compete.
struct TRankContentData {
    int Id = 0, GoalType = 0, Repeatable = 0, ResetType = 0, ContentsGroup = 0, JoinType = 0;
    int JoinUserType = 0, JoinUserLimit = 0, JoingUserGroupLimit = 0, RepeatCount = 0;
};
struct TRankGroupData {
    int ResetType = 0;  // 1 daily, 2 weekly, 3 monthly
    std::string Icon;
    std::vector<TRankContentData*> Contents;
};
struct TRankRewardData {
    int Id = 0, RankEventId = 0, RankRate = 0, PackageGroupId = 0;
};
struct TRankingData {
    int Id = 0, RankEventId = 0, UserId = 0, GoalType = 0, GroupNo = 0, RepeatNo = 0;
    int Quantity = 0, UserRank = 0;
};
struct TTypeGoalData {
    int ID = 0;
    std::string Icon;
};
struct TRankRewardLevelData {
    int RewardLevel = 0;
    std::string Icon;
};

// Rankings: the events as the server publishes them, and where the player stands.
class RankingData : public UnitData {
public:
    RankingData();
    static RankingData* get() { return typed<RankingData>(Type::RankingData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    TRankGroupData* group(int resetType) const {
        return groups_.find(&TRankGroupData::ResetType, resetType);
    }
    std::vector<TRankContentData*> contents(int resetType) const;
    const std::vector<TRankingData>& ownEntries() const { return ownEntries_; }
    const std::vector<TRankingData>& standings() const { return standings_; }  // best first
    // What a reward holds, as the toast that shows goods reads it. It does so for a while, so those
    // of the call before stay too.
    const std::vector<TShopItemData*>& rewardItems(const TRankRewardData& reward);

private:
    int syncEvents(const JsonValue& list);
    static TRankingData standing(const JsonValue& entry, const char* rank);

    Rows<TRankGroupData> groups_;
    Rows<TPackageGroupData> packages_;
    Rows<TTypeGoalData> goals_;
    Rows<TRankRewardLevelData> levels_;
    std::vector<std::unique_ptr<TRankContentData>> events_;
    std::vector<TRankRewardData> rewards_;
    std::vector<TRankingData> ownEntries_, standings_;
    std::vector<std::unique_ptr<TShopItemData>> rewardItems_, rewardItemsBefore_;
    std::vector<TShopItemData*> rewardList_;
};

}  // namespace DB
