/*
 * Sends the typed coupon code to the server, then closes on success or shows the reason for a
 * refusal. A tap on the plate opens the keyboard; the text field's attach and detach events slide
 * the whole dialog up and back, so its place follows the keyboard and not the tap.
 */
#include "screens/options/PopupCoupon.h"

#include "app/FinderLocaleManager.h"
#include "engine/actions/Action.h"
#include "net/ServerManager.h"
#include "ui/SceneHudManager.h"

using engine::TextField;

bool PopupCoupon::init() {
    return TorvoPopup::init() &&
           createPopup("res/dev/csb/menu/option/content/coupon/popup_coupon.csb", this, 0);
}

void PopupCoupon::fill() {
    setTexts({{"label_title", "ui_0096"},
              {"label_coupon_info", "ui_0097"},
              {"btn_couponReward>lb_text", "ui_0036"}});
    result_ = part<engine::Text>("label_noti");
    field_ = part<engine::Widget>("bg_code");
    code_ = part<TextField>("label_code");
    code_->setTakesTouches(false);
    code_->setEventHandler([this](TextField*, TextField::Event event) {
        if (event == TextField::Event::Attached) raise(true);
        if (event == TextField::Event::Detached) raise(false);
    });
    dialog_ = part<engine::Widget>("bg");
    // Taken once, before any slide, since raise() counts from it: repeated or interrupted slides
    // can't add up.
    home_ = dialog_->position();
    onTap("bg_code", [this] { showKeyboard(); });
    onTap("btn_couponReward", [this] { useCouponNumber(); });
    show(InOut);
}

void PopupCoupon::showKeyboard() {
    code_->openKeyboard();
    code_->setCursorVisible(true);
}

void PopupCoupon::raise(bool up) {
    constexpr float kSeconds = 0.1f;
    const float height = SceneHudManager::getInstance()->getPlayGameHudSize().height;
    field_->setTakesTouches(!up);
    // A slide still under way has to stop first, or two moves would pull the dialog to different
    // places.
    dialog_->stopAllActions();
    // At a HUD height of 1000 the dialog rises by 200.
    dialog_->runAction(
        engine::actions::moveTo(kSeconds, home_ + engine::Vec2{0, up ? height * 0.2f : 0}));
}

void PopupCoupon::useCouponNumber() {
    ServerManager::getInstance()->sendServer(
        GameServer::Request::UseCouponByUser, whenAnswered([this](int code) {
            if (code == 0)
                closePopup();
            else
                result_->setText(FinderLocaleManager().getServerCode("coupon", code));
        }),
        nullptr, {{"coupon", code_->text()}});
}

void PopupCoupon::onExit() {
    code_->closeKeyboard();
    code_->setCursorVisible(false);
    TorvoPopup::onExit();
}
