#pragma once

#include "tables/DailyGiftData.h"
#include "ui/TorvoPopup.h"

// One day of the week's gifts. Its middle is at its place.
class DailyGiftSlot : public Screen {
public:
    static DailyGiftSlot* create(const DB::TDailyGiftItemData& gift) {
        return engine::create<DailyGiftSlot>(gift);
    }
    using Screen::init;
    bool init(const DB::TDailyGiftItemData& gift);

    // How the day looks: past, today, or to come. `isClaimed`: today's gift was seen already.
    void setStamp(int today, bool isClaimed);
    void showRewardDailyGift();

private:
    void setColorGrayUI();
    DB::TDailyGiftItemData gift_;
};

// The gifts for a week of showing up. It grants nothing: each day's gift comes as a letter. When
// the day's first start opens it, a touch shows today's gift, the next one closes it, and the
// shop's offers follow; opened from the options, it only tells. The battle waits meanwhile, a
// minute at most.
class DailyGiftPopup : public TorvoPopup {
public:
    static DailyGiftPopup* create() { return engine::create<DailyGiftPopup>(); }
    bool init() override;
    void onExit() override;

    // Today's gift is still to be shown; said before the answer of the gift table arrives.
    void setBoolenGetItem(bool isNew) { isNew_ = offers_ = isNew; }
    bool isGetItem() const { return isNew_; }
    // Midnight has passed while it was open.
    void showNewDay();

protected:
    void fill() override;

private:
    void loadDailyGiftData();
    void setDailyGiftData();
    void setTimer();
    void touched();
    void showShopBanner();

    DailyGiftSlot* today_ = nullptr;  // in the layout's place for it
    bool shown_ = false, isNew_ = false, offers_ = false;
};
