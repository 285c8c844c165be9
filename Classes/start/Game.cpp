#include "start/Game.h"

#include <utility>

#include "app/AudioManager.h"
#include "app/Constants.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ledger.h"
#include "app/Links.h"
#include "app/LocalDataController.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "app/TransferScene.h"
#include "battle/Register.h"
#include "data/ScoreData.h"
#include "data/ServerTime.h"
#include "data/Singleton.h"
#include "data/Tables.h"
#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "engine/audio/Audio.h"
#include "engine/files/Configuration.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/platform/PlugIns.h"
#include "hud/Register.h"
#include "items/ItemFactory.h"
#include "lessons/Register.h"
#include "modes/Register.h"
#include "net/Requests.h"
#include "net/ServerManager.h"
#include "notices/NoticeUIManager.h"
#include "platform/Accounts.h"
#include "platform/DeviceInfo.h"
#include "platform/Facebook.h"
#include "platform/LogManager.h"
#include "play/StageMode.h"
#include "play/StageScene.h"
#include "quests/QuestManager.h"
#include "screens/Register.h"
#include "skills/Register.h"
#include "start/InitalizeDataScene.h"
#include "start/LoginScene.h"
#include "start/MaintenanceScene.h"
#include "start/PrologueScene.h"
#include "start/Steps.h"
#include "tables/Register.h"
#include "ui/SimpleNotification.h"
#include "ui/UIManager.h"

engine::ApplicationDelegate* createGame() {
    return new Game();
}

// Lower parts reach higher ones only through what is named here.
void Game::registerParts() {
    registerTables();
    registerItemMakers();
    registerBattle();
    registerSkills();
    registerPlay();
    registerHud();
    registerScreens();
    registerModes();
    registerLessons();
    GameServer::registerRequests();
    registerAccounts();
    serverTime::setClock([] { return TimeManager::getInstance()->getTimeStamp(); });
    DB::ScoreData::setClosingTest([] { return GameController::getInstance()->isClosing(); });
    Links::get().questWork = [](int goal, const BigInteger& amount) {
        QuestManager::getInstance()->work(goal, amount);
    };
    Links::get().questsRead = [] { QuestManager::getInstance()->reset(); };
    Links::get().showMessage = [](const std::string& text) {
        SimpleNotification::getInstance()->showNoti(text);
    };
    Links::get().setNotice = [](int type, int key, int value) {
        NoticeUIManager::getInstance()->setNotice(type, key, value);
    };
    InitalizeDataScene::setNoticeStep(
        [](InitCompleteDelegate* scene) { NoticeUIManager::getInstance()->init(scene); });
    Links::get().sendLog = [](int kind, int category, int item, int value) {
        LogManager::getInstance()->sendLog(kind, category, item, value);
    };
    ServerManager::getInstance()->setWithheldListener([](int) {
        // A step of the start waits for an answer that will not come.
        const SceneType scene = GameController::getInstance()->getSceneType();
        if (scene == SceneType::Login || scene == SceneType::DataInit) endStartWithoutServer();
    });
    UIManager::getInstance();

    TransferScene::setMaker(SceneType::Login, [] { return LoginScene::createScene(); });
    TransferScene::setMaker(SceneType::DataInit, [] { return InitalizeDataScene::createScene(); });
    TransferScene::setMaker(SceneType::Maintenance, [] { return MaintenanceScene::createScene(); });
    TransferScene::setMaker(SceneType::Prologue, [] { return PrologueScene::createScene(); });
}

bool Game::applicationDidFinishLaunching() {
    // A phone may start the game again in the process in which it has ended.
    singletons::deleteAll();
    // What they have asked for on their way out. Before its first life others wait for the game.
    static bool hasLived = false;
    if (std::exchange(hasLived, true)) engine::Scheduler::instance().shutDown();
    engine::settings::flush();
    engine::audio::stopAll();
    engine::audio::resumeAll();
    auto& director = engine::Director::instance();
    director.startLoop();  // its last life may have ended while it was put away
    registerParts();
    engine::configuration::load("config/config.plist");
    if (!director.hasView()) director.createView("Orrin", DESIGN_SIZE);
    director.setShowsFrameStatistics(engine::settings::getBool(setting::kDisplayFps));
    director.setFrameInterval(1.0f / 60);
    director.setContentScaleFactor(engine::configuration::get("content.scale.factor").asFloat());

    const engine::Size frame = director.frameSize();
    const float aspect =
        frame.width < frame.height ? frame.height / frame.width : frame.width / frame.height;
    // Taller screens show more height, wider ones more width.
    director.setDesign(DESIGN_SIZE, aspect < 16.0f / 9.0f ? engine::Director::Fit::FixedHeight
                                                          : engine::Director::Fit::FixedWidth);
    DeviceInfo::setKeepScreenOn(engine::configuration::get("keep.screen.on").asBool());
    engine::files::setSearchPaths({"config", "data", "shader", "res", "sound"});
    AudioManager::getInstance()->loadTable();  // the very first button has a sound
    initPlugin();
    LocalDataController::getInstance()->initalizeLocalData();
    director.replaceScene(LoginScene::createScene());
    return true;
}

void Game::initPlugin() {
    const std::string text = engine::files::readText("config/sdkbox.dat");
    if (text.empty()) engine::Director::instance().end();
    const std::vector<uint8_t> decoded = engine::files::decodeBase64(text);
    engine::plugins::configure(std::string(decoded.begin(), decoded.end()));
    External::Facebook::FBAnalyticsController::getInstance();
}

void Game::applicationDidEnterBackground() {
    // The phone may turn away before the game has begun.
    if (!engine::Director::instance().runningScene()) return;
    engine::Director::instance().stopLoop();
    AudioManager::getInstance()->pause();
    events::post(events::appBackground);
    engine::settings::flush();
    tables::saveScores();
    Ledger::getInstance()->secure([] {});
}

void Game::applicationWillEnterForeground() {
    events::post(events::appForeground);
    if (const auto& returned = Links::get().enterForeground) returned();
    if (!TimeManager::getInstance()->isSameAsDateOfGamePlay())
        events::post(events::changeGamePlayDate);
    events::post(events::onEnterForeground);
    engine::Director::instance().startLoop();
    AudioManager::getInstance()->resume();
}
