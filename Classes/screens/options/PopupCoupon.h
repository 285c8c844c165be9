#pragma once

#include "ui/TorvoPopup.h"

// Takes a coupon's code to the server. What it brings comes by mail, so on success the popup just
// closes; a refused code stays in its field, under the reason, and can be mended. The options open
// it.
class PopupCoupon : public TorvoPopup {
public:
    static PopupCoupon* create() { return engine::create<PopupCoupon>(); }
    bool init() override;
    void onExit() override;

    void showKeyboard();
    void useCouponNumber();

protected:
    void fill() override;

private:
    // Out of the keyboard's way, and back.
    void raise(bool up);

    engine::Widget* field_ = nullptr;  // around the code: a touch there opens the keyboard
    engine::TextField* code_ = nullptr;
    engine::Text* result_ = nullptr;
    engine::Widget* dialog_ = nullptr;
    engine::Vec2 home_;  // of the dialog
};
