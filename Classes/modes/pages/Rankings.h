#pragma once

#include <vector>

#include "app/TimerEventController.h"
#include "ui/TorvoPopup.h"

// The rankings: a group to choose above, what counts in it below, and when it begins anew. There
// are no records yet: every card shows a sample. No button leads here, only a play does.
class PopupRanking : public TorvoPopup, public TimerDelegate {
public:
    static PopupRanking* create() { return engine::create<PopupRanking>(); }
    bool init() override;
    void onTimer(int timerId, int secondsLeft) override;

protected:
    void fill() override;

private:
    void select(std::size_t group);
    void showCards();
    std::vector<engine::ImageView*> groups_;  // their cards; children
};

// One ranking: the first three on their steps, who comes after them, and the player himself.
class PopupRankingRecordList : public TorvoPopup {
public:
    static PopupRankingRecordList* create() { return engine::create<PopupRankingRecordList>(); }
    bool init() override;

protected:
    void fill() override;
};

// What the places of a ranking bring.
class PopupRankingRewardList : public TorvoPopup {
public:
    static PopupRankingRewardList* create() { return engine::create<PopupRankingRewardList>(); }
    bool init() override;

protected:
    void fill() override;
};

void registerRankings();
