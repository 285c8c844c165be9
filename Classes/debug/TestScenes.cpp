/*
 * Runs two scenes for trying things out: imguiDebugScene draws an ImGui window, and TestScene ties
 * a table of buttons to a loaded layout. In the first, presses go through button, which shares one
 * busy flag among them. In the second, onEnter adds the components before the layout, since a
 * button handler looks one up by name. Both lead into the game by replacing themselves with
 * LoginScene. When an update is called for, TestScene opens the store page and ends the game.
 */
#include "debug/TestScenes.h"

#include <imgui/imgui.h>

#include "BuildSettings.h"
#include "app/AuthController.h"
#include "app/Constants.h"
#include "app/LanguageManager.h"
#include "app/LocalDataController.h"
#include "app/Names.h"
#include "data/VisibleRect.h"
#include "debug/Gui.h"
#include "debug/HeroTools.h"
#include "debug/ToolServers.h"
#include "engine/actions/Action.h"
#include "engine/app/Application.h"
#include "engine/base/Text.h"
#include "engine/draw/Label.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/platform/PlugIns.h"
#include "engine/ui/Widgets.h"
#include "net/DownloadManager.h"
#include "net/HttpData.h"
#include "platform/DeviceInfo.h"
#include "platform/PlayServices.h"
#include "start/GameVersion.h"
#include "start/LoginScene.h"
#include "ui/ErrorPopups.h"
#include "ui/LightCSLoader.h"

using engine::Director;

// --- one window ---

static constexpr char kWindows[] = "imgui.scene";  // the overlay has its own

bool imguiDebugScene::init() {
    if (!Scene::init()) return false;
    setName("gui");
    External::Ad::MediationController::getInstance()->setDelegate(this);
    return true;
}

void imguiDebugScene::onEnter() {
    Scene::onEnter();
    // The window's function holds a plain this, so onExit has to take it away before the scene is
    // gone.
    gui::addWindows(kWindows, [this] { draw(); });
    addChild(gui::createLayer());
}

void imguiDebugScene::onExit() {
    auto* const videos = External::Ad::MediationController::getInstance();
    // The controller is shared, so the delegate is cleared only while it is still this scene; one
    // that was set since then stays.
    if (videos->getDelegate() == this) videos->setDelegate(nullptr);
    gui::removeWindows(kWindows);
    Scene::onExit();
}

// One press a second, of all buttons together.
void imguiDebugScene::button(const char* label, void (*press)()) {
    // Only a reported press reaches exchange, which sets the flag and tells whether it was set
    // already. Drawing an idle button changes nothing, and a press while the flag is set is
    // dropped.
    if (!ImGui::Button(label) || std::exchange(isBusy_, true)) return;
    // The timer starts before press is called, since press may replace this scene, as START GAME
    // does.
    runAction(engine::actions::sequence(
        {engine::actions::delay(1), engine::actions::call([this] { isBusy_ = false; })}));
    press();
}

void imguiDebugScene::draw() {
    static constexpr char kVideo[] = "rewaredVideo";
    using Videos = External::Ad::MediationController;
    const Director& director = Director::instance();
    const engine::Size frame = director.frameSize(), window = director.windowSize(),
                       visible = director.visibleSize();
    const float scale = director.contentScaleFactor();
    // Once means the first time only, so the window can be moved and resized afterwards.
    ImGui::SetNextWindowPos({0, 0}, ImGuiCond_Once);
    ImGui::SetNextWindowSize({frame.width, frame.height}, ImGuiCond_Once);
    const gui::Window here("Corvanne Debug GUI");
    ImGui::Text("> %s", DeviceInfo::getUUID().c_str());
    ImGui::Separator();
    button("Load Advertisement", [] { Videos::getInstance()->load(kVideo); });
    ImGui::SameLine();
    button("Show Advertisement", [] {
        if (Videos::getInstance()->isReady(kVideo)) Videos::getInstance()->show(kVideo, nullptr);
    });
    ImGui::Separator();
    ImGui::Text("Start Game!");
    button("LOGOUT", [] {
        engine::settings::setInt(setting::kAuthType, 0);
        engine::settings::flush();
        LocalDataController::getInstance()->resetLocalData();
    });
    ImGui::SameLine();
    button("START GAME", [] { Director::instance().replaceScene(LoginScene::createScene()); });
    ImGui::Dummy({0, 30});
    ImGui::Separator();
    if (ImGui::CollapsingHeader("System Info")) {
        ImGui::BulletText("Language Code: %s", LanguageManager::getInstance()->locale());
        ImGui::BulletText("DPI: %d", engine::device::dotsPerInch());
        // Pixel is the window's size times the content scale: 640 by 960 at a scale of 2 gives
        // 1280 by 1920.
        const std::pair<const char*, engine::Size> sizes[] = {
            {"Design", DESIGN_SIZE},
            {"Frame", frame},
            {"Pixel", {window.width * scale, window.height * scale}},
            {"Window", window},
            {"Visible", visible}};
        for (const auto& [name, size] : sizes)
            ImGui::BulletText("%s Size w:%0.1f h:%0.1f", name, size.width, size.height);
        ImGui::BulletText("Origin Point x:%0.1f y:%0.1f", director.visibleOrigin().x,
                          director.visibleOrigin().y);
        ImGui::BulletText("Device.Model: %s", DeviceInfo::getDeviceModel().c_str());
        ImGui::BulletText("Device.Name: %s", DeviceInfo::getDeviceName().c_str());
        ImGui::BulletText("System.Version: %s", DeviceInfo::getSystemVersion().c_str());
        ImGui::BulletText("FreeDiskSpace: %dMB", DeviceInfo::getFreeDiskSpace());
        ImGui::BulletText("TotalDiskSpace: %dMB", DeviceInfo::getTotalDiskSpace());
        ImGui::BulletText("BusyDiskSpace: %dMB", DeviceInfo::getBusyDiskSpace());
    }
    ImGui::Separator();
    const float rate = ImGui::GetIO().Framerate;
    // At 60 frames a second this shows 1000 / 60 = 16.667 ms.
    ImGui::Text("Application average %.3f ms/frame (%.1f FPS)", 1000 / rate, rate);
}

// --- many buttons ---

struct TestScene::Button {
    // Becomes the widget's name with two digits: 5 finds btn_05 and 12 finds btn_12.
    int number;
    const char* title;
    void (*press)(TestScene&);  // null: nothing yet
};

// The order has no meaning, since buttons are found by number; 4, 7 and 10 have no entry. The
// handlers capture nothing, so they fit a plain function pointer and get the scene as an argument.
const TestScene::Button TestScene::kButtons[] = {
    {0, "App.Update",
     [](TestScene& scene) {
         // Works only once addModule has added the component under this name.
         scene.component<module::GameVersion>(component_name::kGameVersion)->serialize(nullptr);
     }},
    {1, "Info", [](TestScene& scene) { scene.requestAppVersionData(); }},
    {2, "Crash.Test", nullptr},
    {3, "GameCenter", nullptr},
    {5, "ShowAds", nullptr},
    {6, "Rate&Review", [](TestScene& scene) { scene.onShowReview(); }},
    {8, "Ads.Cache", nullptr},
    {9, "게임센터업적",
     [](TestScene&) { External::SdkboxModule::GameCenter::getInstance()->showAchievements(); }},
    {11, "Firebase", nullptr},
    {12, "게임센터순위",
     [](TestScene&) { External::SdkboxModule::GameCenter::getInstance()->showLeaderboard(); }},
    {13, "Facebook\nLogout", [](TestScene&) { AuthController::getInstance()->logOut(); }},
    {14, "Facebook\nLogin", [](TestScene&) { AuthController::getInstance()->loginFacebook(); }},
    {15, "Login Type", nullptr},
    {16, "HttpTest", [](TestScene& scene) { scene.httpTest(); }},
    {17, "Start Game", [](TestScene& scene) { scene.startGame(); }},
};

bool TestScene::init() {
    if (!Scene::init()) return false;
    setName("test");
    events::hear(events::updateToTheLatestVersion, this, [this] {
        engine::device::openAddress(build_settings::kStorePage);
        closeApplication();
    });
    return true;
}

void TestScene::onEnter() {
    Scene::onEnter();
    addModule();
    loadLayout();
    showDevelopmentEnvironment();
    addChild(BuffSlots::create());
}

void TestScene::addModule() {
    auto* const errors = ErrorMessageListener::create();
    errors->setName(component_name::kErrorMessageListener);
    addComponent(errors);
    auto* const version = module::GameVersion::create();
    version->setName(component_name::kGameVersion);
    addComponent(version);
}

void TestScene::loadLayout() {
    engine::Node* const layout =
        Torvo::LightCSLoader::getInstance()->createNode("res/a_debug/test_scene.csb");
    // A layout that can't be loaded leaves the scene without these buttons; the version label and
    // the buff slots still come.
    if (!layout) return;
    addChild(layout);
    for (const Button& each : kButtons) {
        auto* const button = layout->find<engine::Button>(engine::format("btn_%02d", each.number));
        if (!button) continue;
        button->setTitleText(each.title);
        // A null press leaves the button in its place, but dull and without effect.
        button->setEnabled(each.press != nullptr);
        button->setBright(each.press != nullptr);
        // The handler refers to the table's entry, which is static and outlives the button.
        button->setTouchHandler([this, &each](engine::Widget*, engine::TouchPhase phase) {
            if (phase == engine::TouchPhase::Ended && each.press) each.press(*this);
        });
    }
}

void TestScene::showDevelopmentEnvironment() {
    auto* const label =
        engine::Label::create("Development Version: " + engine::device::version() + " ", "", 21);
    // The anchor is the lower right corner of the text, so the label ends at the right edge; the
    // trailing space in the text leaves a little room there.
    label->setAnchor({1, 0});
    label->setTextColor({0, 255, 0});
    label->setPosition({VisibleRect::width(), 0});
    addChild(label);
}

void TestScene::requestAppVersionData() {
    GameServer::HttpFactory::create(GameServer::Request::GetAppVersionData)->requestData();
}

void TestScene::onShowReview() {
    auto* const review = External::SdkboxModule::Review::getInstance();
    review->init();
    review->show();
}

// One at a time.
void TestScene::httpTest() {
    if (isTiming_) return;
    engine::HttpClient::instance().setTimeouts(15, 20);
    // The result of send becomes the flag: true keeps further presses out until the answer clears
    // it, and false lets the next press try again.
    isTiming_ =
        tool_servers::send(GameServer::ToolServer::Timing, tool_servers::Method::Get, "",
                           [scene = engine::Weak<TestScene>(this)](const engine::HttpResponse&) {
                               if (scene) scene->isTiming_ = false;
                           });
}

void TestScene::startGame() {
    Director::instance().replaceScene(LoginScene::createScene());
}

void TestScene::closeApplication() {
    Director::instance().end();
}

void TestScene::copyDatabaseFile(const std::string& name) {
    const std::vector<uint8_t> file = engine::files::readBytes("data/" + name);
    // write takes characters, so the bytes are only viewed as such; the size goes along, so zero
    // bytes don't cut the file short.
    engine::files::write(engine::files::writableDirectory() + name,
                         {reinterpret_cast<const char*>(file.data()), file.size()});
}

void TestScene::downloadTest() {
    struct Nobody : DownloadListener {
        void onDownloadFailure() override {}
        void onDownloadAlready() override {}
        void onDownloadProgress(float) override {}
        void onDownloadFinished() override {}
    };
    // Static, so that the listener is still there if the download reports after this function has
    // returned.
    static Nobody nobody;
    DownloadManager::getInstance()->updateAssets(&nobody);
}
