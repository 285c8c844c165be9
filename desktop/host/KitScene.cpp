#include "KitScene.h"

#include <climits>

#include "HudScene.h"
#include "app/AtlasComponent.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/LanguageManager.h"
#include "app/Names.h"
#include "data/VisibleRect.h"
#include "engine/actions/Action.h"
#include "engine/app/Scenes.h"
#include "engine/base/Text.h"
#include "ui/BasicButton.h"
#include "ui/ExTextField.h"
#include "ui/Gestures.h"
#include "ui/Labels.h"
#include "ui/ModalAlert.h"
#include "ui/SceneHudManager.h"
#include "ui/ScreenEffects.h"
#include "ui/SimpleLayerPopup.h"
#include "ui/SimpleNotification.h"
#include "ui/SpineDoor.h"
#include "ui/SubMenuTabButton.h"
#include "ui/Tips.h"
#include "ui/TorvoButton.h"
#include "ui/TorvoPopupBasic.h"
#include "ui/TouchTooltip.h"
#include "ui/TraySlider.h"
#include "ui/UIManager.h"
#include "ui/UISimpleLoading.h"

namespace host {

using namespace engine;

namespace {

const std::string kIcons = "res/dev/ui/common/icon/img/";

class KitScene : public HudScene {
public:
    static KitScene* create() { return engine::create<KitScene>(); }
    bool init() override;

private:
    void build() override;
    void say(const std::string& text) { status_->setText(text); }
    void addButton(const char* name, const char* title, std::function<void()> call);
    void addTabs();
    void addTorvoButton();
    void hearSwipes();
    void openPopup();
    void openTooltip();
    void openShelf();
    void addTray();
    void moveDoor(const char* animation, const char* sound);
    void changeLanguage();

    Text* status_ = nullptr;
    Text* language_ = nullptr;
    int buttons_ = 0, popups_ = 0;
};

bool KitScene::init() {
    AtlasComponent::of(this)->addSpriteCache("res/local/effect/screen_flare_fx.png");
    return HudScene::init("kit", DESIGN_SIZE,
                          {"popup/sheet_popup", "common/sheet_common_base",
                           "common/sheet_common_button", "common/sheet_common_icon"});
}

void KitScene::build() {
    auto* loading = UISimpleLoading::create();
    anchorInMiddle(loading);
    loading->setPosition(VisibleRect::center());
    addChild(loading, INT_MAX, node_name::kSimpleLoading);
    UIManager::getInstance()->addLoadingLayer();

    addChild(ColorLayer::create({26, 32, 50}), -1);
    status_ = Text::create("Press anything", "", 26);
    status_->setTextColor({255, 215, 106});
    status_->setPosition({360, 40});
    screen_->addChild(status_, 0, "label_status");
    language_ = Text::create("", languageFont(), 30);
    language_->setPosition({360, 1180});
    screen_->addChild(language_, 0, "label_language");
    language_->setText(directText("ui_0036"));

    auto* tips = UI::TipViewer::create();
    tips->setPosition({85, 1100});
    screen_->addChild(tips, 0, "tips");

    addButton("btn_popup", "Popup", [this] { openPopup(); });
    addButton("btn_tooltip", "Tooltip", [this] { openTooltip(); });
    addButton("btn_toast", "Toast",
              [] { SimpleNotification::getInstance()->showNoti("fresh from the oven"); });
    addButton("btn_wait", "Wait", [] { events::post(events::showIndicator); });
    addButton("btn_teleport", "Teleport",
              [this] { moveDoor("teleport_close", "SE.Scene.Door.TeleportClose"); });
    addButton("btn_door", "Door", [this] {
        moveDoor("close", "SE.Scene.Door.Close");
        runAction(actions::sequence({actions::delay(5), actions::call([this] {
                                         moveDoor("open", "SE.Scene.Door.Open");
                                     })}));
    });
    addButton("btn_flash", "Flash", [] {
        events::post(events::screenFx, {{"color.r", 255}, {"color.g", 80}});
    });
    addButton("btn_language", "Language", [this] { changeLanguage(); });
    addButton("btn_shelf", "Shelf", [this] { openShelf(); });
    addButton("btn_question", "Question", [this] {
        ModalAlert::ask(
            "Leave the hedge?", this, [this] { say("gone"); }, [this] { say("here"); });
    });
    addTabs();
    addTorvoButton();
    addTray();
    hearSwipes();

    auto* gestures = GestureEventLayer::create();
    gestures->setName(node_name::kGestureEventLayer);
    SceneHudManager& huds = *SceneHudManager::getInstance();
    huds.addHud(gestures, SceneHudManager::Hud);
    auto* door = SpineDoor::create();
    door->setName(node_name::kSpineDoor);
    anchorInMiddle(door);
    door->setPosition(middleOf(screen_));
    huds.addHud(door, SceneHudManager::Transition);
    screen_->addComponent(ScreenFlareEffect::create());
    screen_->addComponent(ScreenTouchEffect::create());

    GameController::getInstance()->resetPlayState();
    moveDoor("teleport_open", "SE.Scene.Door.TeleportOpen");
}

void KitScene::addButton(const char* name, const char* title, std::function<void()> call) {
    auto* button = Button::create();
    button->setSliced(true);
    button->setCapInsets({24, 24, 20, 20});
    button->loadNormal("res/dev/ui/common/button/img/img_btn_popup_01.png", PictureKind::Frame);
    button->loadPressed("res/dev/ui/common/button/img/img_btn_popup_03.png", PictureKind::Frame);
    button->setSize({134, 80});
    button->setTitleText(title);
    button->setTitleFontSize(22);
    button->setPosition({80 + 140.0f * static_cast<float>(buttons_ % 5),
                         1000 - 100.0f * static_cast<float>(buttons_ / 5)});
    button->setTouchHandler(onEnded(std::move(call)));
    screen_->addChild(button, 0, name);
    ++buttons_;
}

void KitScene::openPopup() {
    auto* popup = TorvoPopupBasic::create();
    popup->createPopupToScene("", 0);
    popup->setName(format("popup_%d", ++popups_));
    popup->setTitle(format("Popup %d", popups_));
    popup->setString("Close it with the back key, a tap beside it, or a button.",
                     TorvoPopupBasic::Body);
    popup->setUIState(TorvoPopupBasic::TwoButtons);
    popup->enabledScreenClose(true);
    popup->onExitEvent([this] { say("popup closed"); });
    popup->show(TorvoPopup::InOut);
}

void KitScene::openTooltip() {
    auto* tooltip = TouchTooltip::create();
    tooltip->setName("tooltip");
    SceneHudManager::getInstance()->addChild(tooltip, SceneHudManager::Popup);
    tooltip->setTitle(kIcons + "icon_check.png", "A title", PictureKind::Frame);
    tooltip->addText("The first line", 28);
    tooltip->addText("A second one, which is the widest of them", 28);
    tooltip->setupEnd();
}

// A list that scrolls, and three buttons.
void KitScene::openShelf() {
    auto* popup = SimpleLayerPopup::create();
    popup->setPosition(middleOf(screen_));
    SceneHudManager::getInstance()->addHud(popup, SceneHudManager::Popup);
    popup->setMainTitle("The merchant's shelf", SimpleLayerPopup::AtMiddle);
    popup->setContentTitle("Twelve things");
    popup->setContentTip("Drag to see the rest.");
    constexpr int kRows = 12;
    constexpr float kRow = 80;
    popup->setScrollInnerSize({500, kRows * kRow});
    for (int i = 0; i < kRows; ++i)
        popup->addScrollItem(makeLabel(format("Thing %d", i + 1), 28), {0, 1},
                             {20, static_cast<float>(kRows - i) * kRow - 20});
    const char* const words[] = {"Buy", "Look", "Leave"};
    for (int i = 0; i < 3; ++i) {
        popup->getBtn(i)->setVisible(true);
        popup->setButtonString(i, words[i], SimpleLayerPopup::AtMiddle);
        popup->addButtonEvent(i, onEnded([this, word = words[i]] { say(word); }));
    }
    popup->showPopup();
}

void KitScene::moveDoor(const char* animation, const char* sound) {
    events::post(events::doorAnimation, {{"Animation", animation}, {"Audio", sound}});
}

void KitScene::changeLanguage() {
    constexpr int kWithTexts[] = {0, 1, 6, 7, 8};
    LanguageManager& language = *LanguageManager::getInstance();
    int next = 0;
    for (const int type : kWithTexts)
        if (type > language.getLanguage()) {
            next = type;
            break;
        }
    language.setLanguage(next);
    language_->setFont(languageFont());
    language_->setText(directText("ui_0036"));
    say(language.locale());
}

void KitScene::addTabs() {
    const std::string look = "res/dev/ui/common/button/img/img_btn_toggle_yellow_0";
    for (const int i : {0, 1, 2}) {
        auto* tab = SubMenuTabButton::create();
        tab->setPosition({130 + 230.0f * static_cast<float>(i), 760});
        tab->setButtonSize({220, 90});
        tab->loadNormal(look + "1.png", PictureKind::Frame);
        tab->loadPressed(look + "2.png", PictureKind::Frame);
        tab->setTextMiddle();
        tab->setString(format("Tab %d", i + 1));
        tab->addSpineAnimation("res/local/spine/ui/btn_tab/");
        tab->enableLockedButton(i == 2);
        tab->setLockedNoticeMessage("not before zone 3");
        tab->uiResetPosition();
        tab->getButton()->setName(format("btn_tab_%d", i + 1));
        tab->addTouchEventListener(onEnded([this, tab, i] {
            if (tab->isLockedButton()) return;
            tab->playAnimation(0, "tab_press_1", false);
            say(format("tab %d", i + 1));
        }));
        screen_->addChild(tab);
    }
}

void KitScene::addTorvoButton() {
    auto* button = TorvoButton::create();
    button->setButtonSize({260, 90});
    button->setPosition({230, 660});
    button->setIcon(kIcons + "icon_check.png", Size::ZERO);
    button->setStrValue("120");
    button->addTouchEventListener(onEnded([this, button] {
        say("bought");
        button->setEnabledButton(false);
    }));
    button->addTouchEventListener(onEnded([this] { say("sold out"); }), true);
    screen_->addChild(button, 0, "btn_buy");
}

void KitScene::addTray() {
    std::vector<Sprite*> pictures;
    for (const char* icon : {"icon_coin.png", "icon_ruby.png", "icon_key.png"})
        pictures.push_back(Sprite::createWithFrame(kIcons + icon));
    const Color4 light{220, 220, 255}, dark{26, 32, 50}, blue{60, 80, 140};
    auto* tray = TraySlider::createWithSpritesRectAndColors(pictures, {0, 0, 90, 90},
                                                            {blue, light, dark, blue, blue, light});
    tray->setPosition({100, 400});
    screen_->addChild(tray, 0, "tray");
    tray->open();

    auto* field = ExTextField::create("", languageFont(), 28,
                                      "res/dev/ui/common/button/img/img_btn_popup_03.png",
                                      PictureKind::Frame);
    field->setPosition({360, 320});
    screen_->addChild(field, 0, "field");
}

void KitScene::hearSwipes() {
    const std::pair<events::Plain, const char*> ways[] = {{events::swipeUp, "up"},
                                                          {events::swipeDown, "down"},
                                                          {events::swipeLeft, "left"},
                                                          {events::swipeRight, "right"}};
    for (const auto& [event, way] : ways)
        events::hear(event, this, [this, way = way] { say(format("swiped %s", way)); });
}

}  // namespace

void registerKitScene() {
    scenes::add("kit", [] { return KitScene::create(); });
}

}  // namespace host
