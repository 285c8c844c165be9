#include "start/MaintenanceScene.h"

#include "BuildSettings.h"
#include "app/AtlasComponent.h"
#include "app/GameController.h"
#include "app/TimeManager.h"
#include "app/TransferScene.h"
#include "engine/actions/Action.h"
#include "engine/app/Application.h"
#include "start/AppSplashComponent.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"
#include "ui/PressButtons.h"
#include "ui/SceneHudManager.h"
#include "ui/TorvoPopupBasic.h"

namespace {

void endApplication() {
    GameController::getInstance()->closeApplication();
}

void openStoreAndEnd() {
    engine::device::openAddress(build_settings::kStorePage);
    endApplication();
}

}  // namespace

engine::Scene* MaintenanceScene::createScene() {
    return engine::create<MaintenanceScene>();
}

void MaintenanceScene::onEnter() {
    Scene::onEnter();
    setName("maintenance");
    setComponent();
    setup();
}

void MaintenanceScene::setComponent() {
    AtlasComponent* pictures = AtlasComponent::of(this);
    pictures->addAtlas("res/dev/ui/network/sheet_network.plist");
    pictures->addAtlas("res/dev/ui/common/sheet_common_base.plist");
    pictures->addAtlas("res/dev/ui/common/sheet_common_icon.plist");
}

void MaintenanceScene::setup() {
    createMaintenanceScene();
    loadData();
}

void MaintenanceScene::createMaintenanceScene() {
    AppSplashComponent::createBG(this);

    // For the back key's question: who has closed the message must still find a way out.
    auto* screen = engine::Layer::create();
    screen->setSize(size());
    anchorInMiddle(screen);
    screen->setPosition(middleOf(this));
    addChild(screen, 1);
    SceneHudManager::getInstance()->initalize();
    SceneHudManager::getInstance()->setupHud(screen);
}

void MaintenanceScene::loadData() {
    switch (GameController::getInstance()->getConnectionState()) {
        case connection::kNewerVersion:
            return showPopup("ui_0107_07", "ui_0107_08", openStoreAndEnd);
        case connection::kMaintenance:
            createUIServerORConnection();
            return showServerOff();
        case connection::kServerOff:
            createUIServerORConnection();
            return showConnectionOff();
        case connection::kDoorTimeout:
            return showPopup("ui_0114", "ui_0114_01", endApplication);
        case connection::kBlocked:
            return showPopup("ui_0113", "ui_0113_01", endApplication);
        case connection::kTakenOver:
            return showPopup("ui_0114", "ui_0114_02", endApplication);
        default:
            return TransferScene::handOver(SceneType::DataInit);
    }
}

void MaintenanceScene::createUIServerORConnection() {
    engine::Node* layout = Torvo::LightCSLoader::getInstance()->createNode(
        "res/dev/csb/popup/network/maintenance.csb");
    if (!layout) return;
    anchorInMiddle(layout);
    layout->setSize(size());
    layout->setPosition(middleOf(this));
    addChild(layout);

    engine::Node* root = layout->find("root");
    if (root) {
        anchorInMiddle(root);
        root->setSize(size());
        root->setPosition(middleOf(this));
    }
    const auto place = [&](const char* name, float x, float down = 0) {
        engine::Node* node = layout->find(name);
        if (node) node->setPosition({size().width * x, node->position().y - down});
        return node;
    };
    place("icon_maintenance", 0.5f);
    place("bg_noti", 0.5f);
    valueLabel_ = layout->find<engine::Text>("label_value");
    timerLabel_ = layout->find<engine::Text>("label_timer");
    subValueLabel_ = dynamic_cast<engine::Text*>(place("label_sub_value", 0.5f, 50));
    for (engine::Text* label : {valueLabel_, timerLabel_, subValueLabel_}) {
        if (!label) continue;
        label->setFont(languageFont());
        label->setText("");
        label->setVisible(false);
    }

    const auto makeButton = [&](const char* name, float x, const char* text,
                                std::function<void()> call) {
        auto* button = ZoomActionButton::replace(dynamic_cast<engine::Button*>(place(name, x)));
        if (!button) return button;
        button->setPressedActionEnabled(false);
        button->setString(directText(text));
        button->addTouchEventListener(onEnded(std::move(call)));
        return button;
    };
    okButton_ = makeButton("btn_ok", 0.75f, "ui_0100", endApplication);
    linkButton_ = makeButton("btn_link", 0.25f, "ui_0063",
                             [] { engine::device::openAddress(build_settings::kCommunityPage); });
}

void MaintenanceScene::showServerOff() {
    if (countdownAction_ || !timerLabel_ || !valueLabel_ || !subValueLabel_) return;
    maintenanceEndTime_ = GameController::getInstance()->getMaintainanceTime();
    TimeManager::getInstance()->asyncTimeStamp();  // the device's date may be wrong
    countdownAction_ =
        timerLabel_->runAction(engine::actions::repeatForever(engine::actions::sequence(
            {engine::actions::delay(1), engine::actions::call([this] { tick(); })})));
    valueLabel_->setText(directText("ui_0107_04"));
    valueLabel_->setVisible(true);
}

void MaintenanceScene::tick() {
    const int64_t left = maintenanceEndTime_ - TimeManager::getInstance()->getTimeStamp();
    const bool takesLonger = left < 1;
    subValueLabel_->setText(directText(takesLonger ? "ui_0107_03" : "ui_0107_06"));
    subValueLabel_->setVisible(true);
    timerLabel_->setVisible(!takesLonger);
    if (takesLonger) return;
    timerLabel_->setText(TimeManager::getInstance()->getTimeString(left));
    if (engine::Node* icon = timerLabel_->childByName("icon_time"))
        icon->setPosition({-5, timerLabel_->size().height * 0.5f});
}

void MaintenanceScene::showConnectionOff() {
    if (!valueLabel_) return;
    valueLabel_->setText(directText("ui_0107_05"));
    valueLabel_->setVisible(true);
}

void MaintenanceScene::showPopup(const char* title, const char* text,
                                 std::function<void()> callback) {
    auto* popup = TorvoPopupBasic::create();
    if (!popup || !popup->createPopup("", this, 0)) return;
    popup->setPopupContentSize(size());
    popup->setUIState(TorvoPopupBasic::OneButton);
    popup->setTitle(directText(title));
    popup->setString(directText(text), TorvoPopupBasic::Body);
    popup->enabledScreenClose(true);
    popup->show(TorvoPopup::InOut);
    popup->addTouchEventListener(TorvoPopupBasic::Confirm, onEnded(std::move(callback)));
    popup->addTouchEventListener(TorvoPopupBasic::Close, onEnded(endApplication));
}
