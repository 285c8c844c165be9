#pragma once

#include "app/TimerEventController.h"
#include "tables/ShopData.h"
#include "ui/SimpleLayerPopup.h"

// What the shop's popups have in common: the thing with its name, what there is to know of it, when
// it comes anew, the way out at the left and the price at the right. A touch beside them does
// nothing.
class ShopPopup : public SimpleLayerPopup, public TimerDelegate {
public:
    void onExit() override;
    void onTimer(int timerId, int secondsLeft) override;

protected:
    void setup() override;
    virtual void setupOffer() = 0;

    // The popup's tip is that of the group, unless it has its own.
    void describe(const char* title, const std::string& text, const std::string& tip);
    void setButton(BtnSelect button, const char* icon, const std::string& text, Tap tap,
                   const char* sound = kPush);
    void setCloseButton(const char* sound = kPush);
    void setBuyButton(int price, Tap buy, const char* sound = kPush);
    void setResetTimer(int timerId, int resetType, CountdownKind kind = CountdownKind::Fixed);

private:
    void showTime();

    int timerId_ = 0, resetType_ = 0;
    CountdownKind timerKind_ = CountdownKind::Fixed;
};

// Sells one thing from the goods: time for a helper, stones, keys. What was bought shows over the
// shop.
class SimpleNormalPopup : public ShopPopup {
public:
    static SimpleNormalPopup* create(const DB::TShopItemData& item);

protected:
    void setupOffer() override;

private:
    void addBuffItem();
    const DB::TShopItemData* item_ = nullptr;
    int refusal_ = 0;  // the server's code; it sells no more then
};

// Shows what is in a package. It is paid in the app's store, which isn't open here.
class SimplePackagePopup : public ShopPopup {
public:
    static SimplePackagePopup* create(const DB::TShopSpecialData& package);

protected:
    void setupOffer() override;

private:
    const DB::TShopSpecialData* package_ = nullptr;
};

// Sells an offer of the day. It closes when the shop has counted the purchase.
class SimpleDailyItemPopup : public ShopPopup {
public:
    static SimpleDailyItemPopup* create(const DB::TShopDaily& offer);

protected:
    void setupOffer() override;

private:
    void buyItem();
    const DB::TShopDaily* offer_ = nullptr;
    bool isSoldOut_ = false;
};
