/*
 * A menu button that can be locked and can carry a badge for news. The content's id is kept as the
 * node's tag, and the state of that content arrives through onUIState while the icon is on stage.
 * The lock outranks the badge: locking hides it, and notices can't bring it back until the lock is
 * gone.
 */
#include "screens/menu/InterfaceIconMenu.h"

#include "app/AtlasManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

bool InterfaceIconMenu::init(int contentId, const char* name, int style) {
    if (!Node::init()) return false;
    setName(name);
    setTag(contentId);
    button_ = engine::Button::create();
    AtlasManager::getInstance()->setButtonTexture(button_, style, false);
    button_->setTouchHandler(onEnded([this] {
        GameContentStateController* const contents = GameContentStateController::getInstance();
        // The lock is tested again after this call, since asking may bring a new state through
        // onUIState. If that opens the content, the same tap goes on to open it.
        if (locked_) contents->askFor(tag());
        if (locked_)
            return SimpleNotification::getInstance()->showNoti(
                contents->getContentLockedMessage(tag()));
        open();
    }));
    addChild(button_, 0, std::string(name) + ".button");

    // The icon's own shape in black, and the lock on it.
    auto* const shade =
        engine::ImageView::create(button_->normalPicture(), engine::PictureKind::Frame);
    shade->setColor({0, 0, 0});
    shade->setOpacity(128);
    shade->setTakesTouches(false);
    shade->setPosition(middleOf(button_));
    auto* const sign =
        engine::Sprite::createWithFrame("res/dev/ui/common/icon/img/icon_locked_02.png");
    sign->setPosition(middleOf(button_));
    lock_ = engine::Node::create();
    lock_->addChild(shade);
    lock_->addChild(sign);
    lock_->setVisible(false);
    button_->addChild(lock_, 1);
    badge_ = NoticeUI::addTo(button_);
    return true;
}

void InterfaceIconMenu::onEnter() {
    NoticeDelegate::onEnter();
    // From here states can arrive, and they use the lock and the badge made in init. onExit undoes
    // the two steps in reverse order.
    GameContentStateController::getInstance()->addStageUI(this);
}

void InterfaceIconMenu::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    GameContentStateController::getInstance()->removeStageUI(this);
    NoticeDelegate::onExit();
}

void InterfaceIconMenu::onUIState(int state) {
    locked_ = state == GameContentStateController::Locked;
    lock_->setVisible(locked_);
    if (locked_) badge_->hide();
    // Other unlocked states leave the badge as it was, so a notice already shown isn't lost.
    if (state == GameContentStateController::New) badge_->show();
}

void InterfaceIconMenu::onNotice(Notice::State state) {
    badge_->setVisible(Notice::isNews(state) && !locked_);
}

void InterfaceIconMenu::tellColumn() const {
    // A locked icon or a visible one posts nothing.
    if (!locked_ && !isVisible()) events::post(events::noticeScrollRightMenu);
}
