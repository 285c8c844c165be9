/*
 * Puts an animated stall on the menu button that opens the shop. While on screen it is registered
 * with the NoticeUIManager, whose news it passes on to its column, and opening the shop confirms
 * the notice. The button works without the animation too, so each use of stall_ checks for null
 * first.
 */
#include "screens/shop/ShopButton.h"

#include "app/AudioManager.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/SpineManager.h"
#include "screens/shop/ShopLayer.h"
#include "ui/Labels.h"

bool ShopButton::init() {
    if (!InterfaceIconMenu::init(content_id::kShopButton, "ShopHud", 2005)) return false;
    stall_ = SpineManager::getInstance()->addAnimation(button(), "res/local/spine/ui/btn_shop/",
                                                       "btn_shop_idle", true);
    if (!stall_) return true;
    stall_->setPosition(middleOf(button()));
    // The press animation plays once; its end brings back the idle loop.
    stall_->setCompleteListener([this](int, const std::string& done) {
        if (done == "btn_shop_press") stall_->setAnimation(0, "btn_shop_idle", true);
    });
    return true;
}

void ShopButton::onEnter() {
    InterfaceIconMenu::onEnter();
    NoticeUIManager::getInstance()->addNoticeUI(this);
}

void ShopButton::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    NoticeUIManager::getInstance()->removeNoticeUI(this);
    InterfaceIconMenu::onExit();
}

void ShopButton::onUIState(int state) {
    InterfaceIconMenu::onUIState(state);
    // Set anew at each change of state, so that the stall turns grey with the lock and regains its
    // colours afterwards.
    if (stall_)
        stall_->setTint(isLocked() ? engine::Color3{128, 128, 128} : engine::Color3{255, 255, 255});
}

void ShopButton::onNotice(Notice::State state) {
    InterfaceIconMenu::onNotice(state);
    if (Notice::isNews(state)) tellColumn();
}

void ShopButton::open() {
    AudioManager::getInstance()->playSe("SE.UI.Button.Push");
    if (stall_) stall_->setAnimation(0, "btn_shop_press", false);
    openPopup<ShopLayer>();
    NoticeUIManager::getInstance()->confirmNotice(this);
}
