#pragma once

#include "ui/PausingPopup.h"

namespace DB {
struct TAdvertiseData;
struct TOfflineRewardData;
}  // namespace DB
class RewardPropertyItem;

// Welcomes back who was away for a while: what his heroes earned meanwhile, and, after an hour, a
// video that doubles the coins and brings rubies. All of it is his already, so that whatever closes
// the popup, a kill too, loses nothing.
class SimpleRewardOffline : public PausingPopup {
public:
    static SimpleRewardOffline* create(const DB::TOfflineRewardData& reward) {
        return engine::create<SimpleRewardOffline>(reward);
    }
    using PausingPopup::init;
    bool init(const DB::TOfflineRewardData& reward);
    void onExit() override;

protected:
    void fill() override;
    void languageChanged() override { setOfflineStory(); }

private:
    void letFight();
    void reloadUI();
    void setOfflineStory();
    void showButtons(bool offersVideo);
    void setAdLoadCheck();
    void watch();
    void finish();
    void showDoubling();

    const DB::TOfflineRewardData* reward_ = nullptr;         // the table's
    DB::TAdvertiseData* video_ = nullptr;                    // the table's; null: content has none
    RewardPropertyItem *coins_ = nullptr, *keys_ = nullptr;  // children of "container_bg"
    BasicButton *collect_ = nullptr, *double_ = nullptr;
    engine::Skeleton* shine_ = nullptr;  // child of the video's button
    bool isOffered_ = false, isReady_ = false, isWatched_ = false;
};
