/*
 * Puts an icon into the battle view that opens a popup with the effects of the blessings. The
 * popup holds no data: its three texts come from blessings::column() when it is filled, and again
 * when the language changes.
 */
#include "screens/party/PassiveBuffObject.h"

#include "app/AudioManager.h"
#include "engine/base/Text.h"
#include "screens/party/Blessings.h"
#include "ui/Labels.h"

bool PassiveBuffObject::init() {
    if (!Node::init()) return false;
    auto* const ground = engine::ImageView::create(
        "res/dev/ui/common/base/img/img_bg_function_icons.png", engine::PictureKind::Frame);
    ground->setTakesTouches(true);
    ground->setTouchHandler(onEnded([] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        openPopup<PassiveInfoPopup>()->setName("PassiveInfoPopup");
    }));
    addChild(ground, 0, "buff.passive");
    auto* const icon =
        engine::Sprite::createWithFrame("res/dev/ui/common/icon/img/icon_passivebuff.png");
    icon->setPosition(middleOf(ground));
    ground->addChild(icon);
    return true;
}

bool PassiveInfoPopup::init() {
    return TorvoPopup::init() &&
           createPopup("res/dev/csb/popup/party_buff/popup_party_buff.csb", this, 0);
}

void PassiveInfoPopup::fill() {
    setTexts({{"label_title_status", "ui_0024_08"}});
    setPassiveBuffInfo();
    enabledScreenClose(true);
    show(InOut);
}

void PassiveInfoPopup::setPassiveBuffInfo() {
    // One number serves both sides: 2 writes blessings::column(2) into label_status_02, so the
    // layout needs these three labels.
    for (const int number : {1, 2, 3})
        part<engine::Text>(engine::format("label_status_%02d", number))
            ->setText(blessings::column(number));
}
