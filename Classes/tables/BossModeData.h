#pragma once

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// Boss battles: which levels there are, which the player has cleared, and the battle under way.
// What it costs and brings is settled once, when the server has taken its end.
class BossModeData : public UnitData {
public:
    BossModeData();
    static BossModeData* get() { return typed<BossModeData>(Type::BossModeData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override { rewards_.clear(); }
    void reset() override {}

    struct Result {
        int time = 0, result = 0, endValue = 0, stages = 0;
    };
    // `count` battles at once. Above 0 the server refused: nothing may be entered.
    void beginPlay(int level, int count, std::function<void(int code)> done);
    void endPlay(const Result& result, std::function<void(int code)> done);
    void saveClear(int level, int seconds);
    const std::vector<TRewardItemData>& rewards() const { return rewards_; }

private:
    static void pay(int64_t level, int count);

    std::shared_ptr<TUserPlayData> play_ = std::make_shared<TUserPlayData>();
    std::vector<engine::ValueMap> bosses_;
    std::vector<TRewardItemData> rewards_;
    std::vector<void*> rewardList_;
};

}  // namespace DB
