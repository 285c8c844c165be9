#include "KitSteps.h"

#include <functional>
#include <map>

#include "app/Constants.h"
#include "app/Events.h"
#include "engine/app/Director.h"
#include "ui/BasicButton.h"
#include "ui/ExTextField.h"
#include "ui/Grid.h"
#include "ui/Labels.h"
#include "ui/ModalAlert.h"
#include "ui/PressButtons.h"
#include "ui/SceneHudManager.h"
#include "ui/SimpleLayerPopup.h"
#include "ui/SimpleNotification.h"
#include "ui/SubMenuTabButton.h"
#include "ui/Tips.h"
#include "ui/TorvoButton.h"
#include "ui/TorvoPopupBasic.h"
#include "ui/TouchTooltip.h"
#include "ui/TraySlider.h"

namespace host {

namespace {

const std::string kButtons = "res/dev/ui/common/button/img/";
const std::string kIcons = "res/dev/ui/common/icon/img/";

void toast(const std::string& text) {
    SimpleNotification::getInstance()->showNoti(text);
}

// A place for loose widgets on the HUD.
void put(engine::Node* node, const char* name, float height) {
    node->setName(name);
    node->setPosition({DESIGN_SIZE.width / 2, height});
    SceneHudManager::getInstance()->addHud(node, SceneHudManager::Hud);
}

void showMessage() {
    auto* popup = TorvoPopupBasic::create();
    popup->createPopupToScene("", 0);
    popup->setTitle("A long night");
    popup->setString(
        "Your heroes walked the hedge while you slept.\nWhat they found is yours, and the lantern "
        "still burns.",
        TorvoPopupBasic::Body);
    popup->setUIState(TorvoPopupBasic::TwoButtons);
    popup->setButtonData(TorvoPopupBasic::Confirm, kIcons + "icon_check.png", "Take it");
    popup->setButtonString(TorvoPopupBasic::Cancel, "Later");
    popup->enabledScreenClose(true);
    popup->show(TorvoPopup::InOut);
}

void showGoods() {
    auto* popup = SimpleLayerPopup::create();
    SceneHudManager::getInstance()->addHud(popup, SceneHudManager::Popup);
    popup->setMainTitle("The merchant's shelf", SimpleLayerPopup::AtMiddle);
    popup->setContentTitle("Twelve things");
    popup->setContentTip("Drag to see the rest.");
    constexpr int kRows = 12;
    constexpr float kRow = 80;
    popup->setScrollInnerSize({500, kRows * kRow});
    for (int i = 0; i < kRows; ++i)
        popup->addScrollItem(makeLabel("Thing " + std::to_string(i + 1), 28), {0, 1},
                             {20, (kRows - i) * kRow - 20});
    const char* const words[] = {"Buy", "Look", "Leave"};
    for (int i = 0; i < 3; ++i) {
        popup->getBtn(i)->setVisible(true);
        popup->setButtonString(i, words[i], SimpleLayerPopup::AtMiddle);
        popup->addButtonEvent(i, onEnded([word = words[i]] { toast(word); }));
    }
    popup->showPopup();
}

void showTooltip() {
    auto* tooltip = TouchTooltip::create();
    SceneHudManager::getInstance()->addHud(tooltip, SceneHudManager::Popup);
    tooltip->setTitle(kIcons + "icon_coin.png", "Coins", engine::PictureKind::Frame);
    tooltip->addText("Monsters drop them, heroes grow by them.", 24);
    tooltip->addText("They never run out, only your heroes do.", 24);
    tooltip->setupEnd();
}

void showTabs() {
    auto* row = UI::Grid::create();
    row->setSpace({8, 0});
    const char* const captions[] = {"Heroes", "Party", "Shop"};
    for (const char* caption : captions) {
        auto* tab = SubMenuTabButton::create();
        tab->setName(caption);
        tab->loadNormal(kButtons + "img_btn_popup_01.png", engine::PictureKind::Frame);
        tab->loadPressed(kButtons + "img_btn_popup_03.png", engine::PictureKind::Frame);
        tab->setSize({200, 80});
        tab->setButtonSize({200, 80});
        tab->uiResetPosition();
        tab->setString(caption);
        tab->setTextMiddle();
        tab->setLockedNoticeMessage("The shop opens later.");
        tab->enableLockedButton(caption == captions[2]);
        tab->addTouchEventListener(onEnded([tab, caption] {
            if (!tab->isLockedButton()) toast(caption + std::string("!"));
        }));
        row->addChild(tab);
    }
    row->setColCount(3);
    put(row, "tabs", 980);
    row->setPosition({52, 980});
}

void showButtons() {
    auto* holder = engine::Node::create();
    const auto add = [&](engine::Node* button, const char* name, float x, float y) {
        button->setName(name);
        button->setPosition({x, y});
        holder->addChild(button);
    };
    auto* plain = BasicButton::create();
    plain->loadNormal(kButtons + "img_btn_popup_01.png", engine::PictureKind::Frame);
    plain->setSize({200, 72});
    auto* text = engine::Text::create("Plain", languageFont(), 26);
    plain->addChild(text);
    plain->setLabel(text);
    plain->setString("Plain");
    plain->setTextMiddle();
    plain->setTouchHandler(onEnded([] { toast("plain"); }));
    add(plain, "button.plain", -140, -36);

    const auto big = [](const char* caption) {
        auto* button = TorvoButton::create();
        button->loadTexture(kButtons + "img_btn_popup_01.png");
        button->setButtonSize({200, 72});
        button->setIcon(kIcons + "icon_check.png", engine::Size::ZERO);
        button->setStrValue(caption);
        button->addTouchEventListener(onEnded([caption] { toast(caption); }));
        return button;
    };
    add(big("on"), "button.on", -20, 0);
    TorvoButton* off = big("off");
    off->setEnabledButton(false);
    off->addTouchEventListener(onEnded([] { toast("not now"); }), true);
    add(off, "button.off", 200, 0);
    put(holder, "buttons", 860);
    holder->setPosition({260, 860});
}

void showTray() {
    std::vector<engine::Sprite*> pictures;
    for (const char* icon : {"icon_coin.png", "icon_ruby.png", "icon_key.png"})
        pictures.push_back(engine::Sprite::createWithFrame(kIcons + icon));
    auto* tray = TraySlider::createWithSpritesRectAndColors(pictures, {0, 0, 90, 90},
                                                            {{40, 48, 72},
                                                             {220, 220, 255},
                                                             {26, 32, 50},
                                                             {120, 130, 160},
                                                             {60, 80, 140},
                                                             {220, 220, 255}});
    put(tray, "tray", 700);
    tray->setPosition({100, 700});
    tray->open();
}

void showField() {
    put(ExTextField::create("Your name", languageFont(), 28, kButtons + "img_btn_popup_03.png",
                            engine::PictureKind::Frame),
        "field", 560);
}

}  // namespace

bool showPiece(const std::string& name) {
    static const std::map<std::string, std::function<void()>> pieces = {
        {"message", showMessage},
        {"goods", showGoods},
        {"question",
         [] {
             ModalAlert::ask(
                 "Leave the hedge?", engine::Director::instance().runningScene(),
                 [] { toast("yes"); }, [] { toast("no"); });
         }},
        {"toast", [] { toast("The lantern burns."); }},
        {"tooltip", showTooltip},
        {"tips", [] { put(UI::TipViewer::create(), "tips", 1100); }},
        {"tabs", showTabs},
        {"buttons", showButtons},
        {"tray", showTray},
        {"field", showField},
        {"wait", [] { events::post(events::showIndicator); }},
    };
    const auto piece = pieces.find(name);
    if (piece == pieces.end()) return false;
    engine::FrameCache::instance().addSheet("res/dev/ui/common/sheet_common_button.plist");
    piece->second();
    return true;
}

}  // namespace host
