/*
 * Runs the tools menu over the current scene, with one table, `kTools`, tying a tool's name,
 * button and title to its function. `use` finds a tool by name, opens the menu and calls the
 * function; `fill` walks the same table and gives the buttons the same functions. Many of them
 * open a page, others post an event or work directly on settings, files or the battle. While the
 * menu is on screen it stands in for the `showMessage` handler of `Links`, which `onExit` must
 * give back.
 */
#include "debug/DebugTest.h"

#include <climits>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Links.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "battle/GameObject.h"
#include "battle/Stage.h"
#include "data/Database.h"
#include "data/VisibleRect.h"
#include "debug/DeviceTools.h"
#include "debug/HeroTools.h"
#include "debug/ItemTools.h"
#include "debug/Overlay.h"
#include "debug/PlayTools.h"
#include "debug/PlayerTools.h"
#include "debug/ScreenLog.h"
#include "debug/ServerTools.h"
#include "debug/TestScenes.h"
#include "engine/actions/Action.h"
#include "engine/draw/Shapes.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "net/HttpSession.h"
#include "platform/DeviceInfo.h"
#include "tables/HeroData.h"
#include "ui/Labels.h"
#include "ui/ModalAlert.h"

namespace debug {

namespace {

// Only posts an event; the line shows up where something listens for `screenLog`.
void log(const std::string& text) {
    events::post(events::screenLog, engine::Value(text));
}

using Value = const std::string&;

// This template and the next two turn a page, a member function or an event into a plain function
// that fits `Tool::use`. `Value` is here the text that a play passes along, not `engine::Value`,
// and these three ignore it.
template <class Page>
void open(DebugTest& menu, Value) {
    menu.show<Page>();
}
template <void (DebugTest::*Work)()>
void work(DebugTest& menu, Value) {
    (menu.*Work)();
}
template <const events::Plain& Event>
void post(DebugTest&, Value) {
    events::post(Event);
}

// On a page, the open one or a new one: what no button of it leads to.
template <class Page>
Page* on(DebugTest& menu) {
    // Only direct children are searched, and the first of the type is taken. A page that is
    // already open is thus used again with the state it has.
    for (const auto& child : menu.children())
        if (auto* const page = dynamic_cast<Page*>(child.get())) return page;
    return menu.show<Page>();
}
// The number comes as text. `std::atoi` gives 0 when it doesn't start with digits, so a mistyped
// value reaches the page as 0.
template <class Page, void (Page::*Work)(int)>
void workOn(DebugTest& menu, Value number) {
    (on<Page>(menu)->*Work)(std::atoi(number.c_str()));
}

// The test scene's own, or those of the buffs' page.
BuffSlots* buffSlots(DebugTest& menu) {
    // The slots beside the menu come first. Only without them is the buffs' page looked for, and
    // opened if need be.
    if (auto* const own = menu.parent()->childByName<BuffSlots>(BuffSlots::kName)) return own;
    return on<DebugBuff>(menu)->childByName<BuffSlots>(BuffSlots::kName);
}

// Asks first; the battle waits meanwhile.
template <class Work>
void confirm(DebugTest& menu, const char* question) {
    // The battle is paused before the question appears. The first callback adds the work to the
    // menu as a component and doesn't resume the battle itself; only the second one does.
    GameController::getInstance()->pause();
    ModalAlert::confirm(
        question, &menu, [&menu] { menu.addComponent(engine::create<Work>()); },
        [] { GameController::getInstance()->resume(); });
}

struct Tool {
    std::string_view name;           // for plays
    const char* button;              // null: none leads here
    const char* title;               // null: the layout's
    void (*use)(DebugTest&, Value);  // null: nothing yet
};

// Names must be unique, as `toolOf` takes the first match. Each button named here must exist in
// the layout, because `fill` uses it unchecked. The lambdas can't capture anything, or they
// wouldn't convert to the plain function pointer in `use`. A tool without a function can still be
// used by name: "menu" does nothing but open the menu.
constexpr Tool kTools[] = {
    {"menu", nullptr, nullptr, nullptr},
    // Heroes and what they wear
    {"hero-levels", "btn_character_upgrade", nullptr, open<DebugCharacterUpgrade>},
    {"hero-buildup", "btn_character_buildup", nullptr, open<DebugCharacterBuildup>},
    {"hero-row", nullptr, nullptr,
     workOn<DebugCharacterBuildup, &DebugCharacterBuildup::updateHeroCell>},
    {"build-down", nullptr, nullptr,
     [](DebugTest&, Value hero) { DB::HeroData::get()->buildDown(std::atoi(hero.c_str()), {}); }},
    {"hero-activation", "btn_hero_active", nullptr, open<DebugHeroActive>},
    {"hero-on-the-ground", nullptr, nullptr,
     [](DebugTest&, Value hero) {
         DB::HeroData::get()->setState(std::atoi(hero.c_str()), DB::HeroData::kOnTheGround);
     }},
    {"hero-skills", "btn_hero_skill", nullptr, open<DebugHeroSkill>},
    {"hero-stats", nullptr, nullptr, open<DebugHeroStat>},
    {"weapons", "btn_weapon", nullptr, open<DebugWeapon>},
    {"weapon-row", nullptr, nullptr, workOn<DebugWeapon, &DebugWeapon::updateItemCell>},
    {"artifacts", "btn_artifact_set", nullptr, open<DebugArtifact>},
    {"item-market", nullptr, nullptr, open<DebugItemMarket>},
    {"stats", "btn37", "Stat", open<DebugStat>},
    {"buffs", "btn_buff", nullptr, open<DebugBuff>},
    {"buffs-too", "btn38", "Buff", open<DebugBuff>},
    {"buff-icon", nullptr, nullptr,
     [](DebugTest& menu, Value buff) { buffSlots(menu)->addBuff(std::atoi(buff.c_str())); }},
    {"buff-icon-away", nullptr, nullptr,
     [](DebugTest& menu, Value buff) { buffSlots(menu)->removeBuff(std::atoi(buff.c_str())); }},
    {"buff-icons-away", nullptr, nullptr, [](DebugTest& menu, Value) { buffSlots(menu)->reset(); }},
    // The battle
    {"boss-battles", "btn_boss_battle", nullptr, open<DebugBossBattle>},
    {"drops", nullptr, nullptr, open<DebugDropItem>},
    {"drops-stage", nullptr, nullptr, workOn<DebugDropItem, &DebugDropItem::updateStageLabel>},
    {"dungeons", "btn_dungeon", nullptr, open<DebugDungeonList>},
    {"stage", "btn_goto_stage", nullptr, open<DebugGotoStage>},
    {"workshops", "btn_factory", nullptr, open<DebugFactoryList>},
    {"lessons", "btn_scenario", nullptr, open<DebugScenario>},
    {"mini", nullptr, nullptr, work<&DebugTest::toggleMiniPanel>},
    {"kill-heroes", nullptr, nullptr, [](DebugTest&, Value) { DebugMini::killHeroes(); }},
    {"treasure-begin", nullptr, nullptr, [](DebugTest&, Value) { DebugMini::beginPlay(); }},
    {"treasure-end", nullptr, nullptr, [](DebugTest&, Value) { DebugMini::endPlay(); }},
    {"zone-clear", "btn_open_url", "ZoneClear", work<&DebugTest::clearZone>},
    {"event-buff", "btn39", "EventBuff\nChange", post<events::testDayChange>},
    {"guide-lines", "btnGuideLine", nullptr,
     [](DebugTest&, Value) {
         // The event carries no state, so the log line can't tell whether the lines are now on or
         // off.
         events::post(events::debugTest, engine::Value("guide.line"));
         log("GuideLine on/off.");
     }},
    {"save", nullptr, nullptr, post<events::saveData>},
    {"auto-coin", nullptr, nullptr, work<&DebugTest::autoCoin>},
    {"remove-enemies", nullptr, nullptr, work<&DebugTest::removeAllEnemyObject>},
    {"background", nullptr, nullptr,
     [](DebugTest& menu, Value picture) { menu.changeBackground(picture); }},
    {"shader", nullptr, nullptr, work<&DebugTest::_testShader>},
    // What comes to the player, and what servers say
    {"currencies", "btn_coin", nullptr, open<DebugScore>},
    {"quests", "btn_quest", nullptr, open<DebugQuest>},
    {"gifts", "btn36", "출석보상", open<DebugDailyGift>},
    {"letters", nullptr, nullptr, open<DebugMessageList>},
    {"delete-marked-letters", nullptr, nullptr,
     [](DebugTest& menu, Value) { on<DebugMessageList>(menu)->deleteMessage(); }},
    {"notices", "btn_notice", nullptr, open<DebugNotice>},
    {"coupon", "btn_coupon", nullptr, open<DebugCoupon>},
    {"ranking", "btn35", "Ranking", open<DebugRanking>},
    {"server", "btn_server", nullptr, open<DebugServer>},
    {"delete-account", "btn_remove_account", nullptr,
     [](DebugTest& menu, Value) { confirm<DebugDeleteAccount>(menu, "계정삭제"); }},
    {"reset-game", "btn_reset_game", nullptr,
     [](DebugTest& menu, Value) { confirm<DebugGameReset>(menu, "Reset Game"); }},
    // The device
    {"play-services", "btn_sdkbox", nullptr, open<DebugSdkbox>},
    {"screen-log", nullptr, nullptr,
     [](DebugTest&, Value line) {
         // `screenLog` takes a pointer, and this value is gone when the lambda returns.
         const engine::Value text(line);
         ScreenLog::screenLog(&text);
     }},
    {"download", nullptr, nullptr, [](DebugTest&, Value) { TestScene::downloadTest(); }},
    {"copy-file", nullptr, nullptr,
     [](DebugTest&, Value name) { TestScene::copyDatabaseFile(name); }},
    {"log-file", "btn_file_log", nullptr, open<DebugFileLog>},
    {"http-log", "btn42", "HTTP사용량", open<DebugHttpUsageLog>},
    {"text-files", "btn_json_check", nullptr, open<DebugJsonFile>},
    {"question", "btn_alert_view", nullptr,
     [](DebugTest& menu, Value) { ModalAlert::ask("test", &menu, nullptr, nullptr); }},
    {"frames", "btn_save_battery", nullptr, work<&DebugTest::saveBattery>},
    {"holy-mode", "btn_holy_mode", nullptr, work<&DebugTest::setHolyMode>},
    {"reset-settings", "brn_reset_userdefault", nullptr,
     [](DebugTest& menu, Value) {
         // Logged here and not in the method, which `removeGameDB` calls as well.
         menu.resetUserDefault();
         log("> reset UserDefault.");
     }},
    {"delete-databases", "btn_download_db", nullptr, work<&DebugTest::removeGameDB>},
    {"close-app", "btn_close_app", nullptr, work<&DebugTest::closeApp>},
    // Nothing yet
    {"scene", "btn_character_scene", nullptr, open<DebugShowScene>},
    {"skill-test", nullptr, nullptr, open<DebugSkillTest>},
    {"community", "btn_cafe_plug", nullptr, nullptr},
    {"auto-touch", "btn_auto_touch", nullptr, nullptr},
    {"stress-test", "btn_stress_test", nullptr, nullptr},
    {"quest-push", "btn_quest_push", nullptr, nullptr},
    {"empty", "btn47", "", nullptr},
};

// The pointer leads into the constant table, so it stays good for the whole run. An unknown name
// gives null.
const Tool* toolOf(std::string_view name) {
    for (const Tool& tool : kTools)
        if (tool.name == name) return &tool;
    return nullptr;
}

// The name under which `open` finds a menu that is already in the scene.
constexpr char kName[] = "debug.test.layer";

}  // namespace

// --- opening ---

DebugTest* DebugTest::open() {
    // The menu is a child of the running scene, so there is at most one under this name in each,
    // and another scene gets its own. A second call returns the one that is there. Null means that
    // no scene runs or the menu couldn't be created.
    engine::Scene* const scene = engine::Director::instance().runningScene();
    if (!scene) return nullptr;
    if (auto* menu = scene->childByName<DebugTest>(kName)) return menu;
    auto* const menu = engine::create<DebugTest>();
    if (menu) scene->addChild(menu, imguiDebug::kZ, kName);
    return menu;
}

// Opens nothing. It is also true for a tool that has no function yet.
bool DebugTest::has(std::string_view tool) {
    return toolOf(tool) != nullptr;
}

bool DebugTest::use(std::string_view name, const std::string& value) {
    const Tool* const tool = toolOf(name);
    // The name is looked up first, so an unknown one doesn't open the menu. The result only says
    // that the tool is known and the menu is there: "stress-test" gives true although it has no
    // function, and a tool's own failure isn't reported.
    DebugTest* const menu = tool ? open() : nullptr;
    if (menu && tool->use) tool->use(*menu, value);
    return menu != nullptr;
}

bool DebugTest::init() {
    return load("debug_test", "Tools");
}

// What the game says when a server refuses, or can't be reached, lies beneath the tools, so they
// say it, too.
void DebugTest::onEnter() {
    DebugLayer::onEnter();
    auto& show = Links::get().showMessage;
    // The captures are set up before the assignment, so `below` and `messages_` both hold the
    // earlier handler, not this new one. `below` serves the calls, `messages_` is for `onExit`.
    // The menu is held weakly: a message that comes after it is gone still reaches the earlier
    // handler and skips `say`.
    show = [menu = engine::Weak<DebugTest>(this),
            below = messages_ = show](const std::string& text) {
        if (below) below(text);
        if (menu) menu->say(text);
    };
    // Network errors come as an event and not through `showMessage`, so they are heard separately.
    // The error itself isn't looked at; the text is the same for each.
    events::hear(events::networkError, this,
                 [this](GameServer::HttpError*) { say(directText("ui_0107_01")); });
}

void DebugTest::onExit() {
    // Puts the earlier handler back and empties `messages_`. This needs strict pairs of enter and
    // exit: a second `onEnter` in a row would save the menu's own handler as the earlier one, and
    // an exit without an enter would install an empty one.
    Links::get().showMessage = std::exchange(messages_, nullptr);
    DebugLayer::onExit();
}

// Shows a dark strip as wide as the page, placed at half its height. It is added with the highest
// possible order to lie over buttons and open pages, and it removes itself after 2.5 seconds, so
// nobody has to keep track of it.
void DebugTest::say(const std::string& text) {
    constexpr float kSeconds = 2.5f;
    auto* const ground = engine::Panel::create();
    ground->setSize({size().width, 100});
    ground->setPosition(0, size().height * 0.5f);
    ground->setBackgroundColor({0, 0, 0});
    ground->setBackgroundOpacity(220);
    engine::Label* const message = makeLabel(text, 26);
    message->setName("message");
    message->setPosition(middleOf(ground));
    ground->addChild(message);
    addChild(ground, INT_MAX);
    ground->runAction(engine::actions::sequence(
        {engine::actions::delay(kSeconds), engine::actions::removeSelf()}));
}

void DebugTest::fill() {
    // In the middle of higher and wider screens, and its pages with it. Its ground fills the rest.
    const engine::Rect visible = VisibleRect::getVisibleRect();
    // Where the page's own corner must lie for its middle to meet the middle of the visible area.
    // With a visible area of 800 x 1280 from (0, 0) and a page of 720 x 1280, it is (400, 640) -
    // (360, 640) = (40, 0).
    const engine::Vec2 corner =
        VisibleRect::center() - engine::Vec2{size().width, size().height} * 0.5f;
    setPosition(corner);
    auto* const ground = engine::Panel::create();
    ground->setSize(visible.size);
    // The ground is a child, so its place counts from the page's corner. In the example above that
    // is (-40, 0), the left edge of the screen.
    ground->setPosition(visible.origin - corner);
    ground->setBackgroundColor({0x10, 0x16, 0x1F});
    // Catches touches that miss the buttons, which would otherwise go on to the game below. At
    // order -1 it lies beneath the buttons, so they still get theirs.
    ground->setTakesTouches(true);
    addChild(ground, -1);

    for (const Tool& tool : kTools) {
        // Tools without a button can be reached only by name, through `use`.
        if (!tool.button) continue;
        auto* const button = part<engine::Button>(tool.button);
        if (tool.title) button->setTitleText(tool.title);
        // A button passes the same fixed text at each tap. A tool that reads a number from its
        // value therefore belongs among those without a button. Where there is no function, the
        // button gets no handler.
        if (tool.use) onTap(button, [this, use = tool.use] { use(*this, ""); });
    }
    setupChecks();
    // Draws the text at once and then each second, which keeps the times in it moving.
    everySecond([this] { showBottomText(); });
}

// Two settings, each shown by its box.
void DebugTest::setupChecks() {
    for (const auto& [name, key] : {std::pair{"check_fps", setting::kDisplayFps},
                                    std::pair{"check_sound_file", setting::kLoadSoundFile}}) {
        auto* const box = part<engine::CheckBox>(name);
        box->setSelected(engine::settings::getBool(key));
        // The key is copied into the handler, because the list that the loop runs over is gone by
        // the time a box is touched.
        box->setEventHandler([key = std::string(key)](engine::CheckBox* box, auto) {
            engine::settings::setBool(key, box->isSelected());
            // The frame statistics follow the box right away. The other setting is only stored.
            if (key == setting::kDisplayFps)
                engine::Director::instance().setShowsFrameStatistics(box->isSelected());
        });
    }
}

// The text is put together anew at each call, since the date, the time and the cooltime change.
// The cast makes the id fit `%lld` on each platform, and the strings behind the `c_str` calls live
// until the end of the statement, by which time the text is set.
void DebugTest::showBottomText() {
    const TimeManager& time = *TimeManager::getInstance();
    part<engine::Text>("txt_bottom")
        ->setText(engine::format(
            "> user.id: %lld device: %s\n> TimeStamp: %s %s            GlobalCooltime: %s",
            static_cast<long long>(GameServer::HttpSession::getInstance()->getUserPID()),
            DeviceInfo::getUUID().c_str(), time.getGlobalDateString().c_str(),
            time.getGlobalTimeString().c_str(), time.getGlobalCooltimeString().c_str()));
}

// --- the device ---

void DebugTest::removeGameDB() {
    // The database files are removed inside `whileClosed`, not while the game has them open. The
    // settings follow, and closing the app comes last, so the next start finds neither the files
    // nor the sound settings.
    DB::Database::getInstance()->whileClosed([] {
        for (const char* name :
             {"project.manifest", "version.manifest", "gamedata.db", "userdata.db"})
            engine::files::remove(engine::files::writableDirectory() + name);
    });
    resetUserDefault();
    closeApp();
}

void DebugTest::resetUserDefault() {
    // Removes the two sound settings only; the others keep their values. The flush matters to
    // `removeGameDB`, which closes the app right after this.
    engine::settings::remove(setting::kMusic);
    engine::settings::remove(setting::kSound);
    engine::settings::flush();
}

void DebugTest::closeApp() {
    GameController::getInstance()->closeApplication();
}

// Nothing reads it.
void DebugTest::setHolyMode() {
    const bool wasOn = engine::settings::getBool(setting::kDebugHolyMode);
    log(wasOn ? "> hero holy mode OFF" : "> hero holy mode ON");
    engine::settings::setBool(setting::kDebugHolyMode, !wasOn);
}

void DebugTest::saveBattery() {
    engine::Director& director = engine::Director::instance();
    // The current interval serves as the switch's state, so no flag is kept. At 60 frames it is
    // about 0.0167, below 0.02, and the rate drops to 30; then it is about 0.033 and the next
    // press goes back to 60. The limit lies well between the two, so rounding doesn't matter.
    const bool save = static_cast<double>(director.frameInterval()) < 0.02;
    director.setFrameInterval(1.0f / (save ? 30 : 60));
    log(save ? "> Battery save mode ON" : "> Battery save mode OFF");
}

// --- the battle ---

void DebugTest::changeBackground(const std::string& picture) {
    // Without a battle, a node named "background" or a picture that loads, nothing changes. The
    // new sprite only serves to load the picture: its frame goes to the background that is already
    // there, which stays in its place among the stage's children.
    BattleGround* const stage = GameController::getInstance()->getStageLayer();
    auto* const background = stage ? stage->childByName<engine::Sprite>("background") : nullptr;
    auto* const sprite = engine::Sprite::create(picture);
    if (background && sprite) background->setFrame(sprite->frame());
}

// As if the zone's master had fallen.
void DebugTest::clearZone() {
    PlayDataManager& progress = *PlayDataManager::getInstance();
    // Once, however often it is pressed; and not from a lair, whose masters leave the zone alone.
    const bool isWon = progress.getMonsterScore(class_type::kStageBoss) != 0;
    // Tested before anything is written. The score added below is what makes a later press end
    // here.
    if (isWon || !GameController::getInstance()->isOnRoad()) return;
    // Progress is written before the events go out, so whoever hears them already finds stage 100
    // and the master's score.
    progress.setCurrentStage(100);
    progress.setRecentStageNum(100);  // for the next start, should the game end before the gift
    progress.addMonsterScore(class_type::kStageBoss);
    // The master's fall is told before the reward is asked for; keep the two in this order.
    events::post(events::bossClear);
    events::post(events::showZoneClearReward);
}

// It lies beside the battle, so the menu makes way for it.
void DebugTest::toggleMiniPanel() {
    // The panel is a child of the menu's parent, not of the menu, so it outlives the menu. Finding
    // it by name is what makes this a switch: one call adds it, the next removes it.
    if (engine::Node* open = parent()->childByName("mini"))
        open->removeFromParent();
    else
        parent()->addChild(engine::create<DebugMini>(), imguiDebug::kZ, "mini");
    // Must stay last: it takes the menu off its parent, which the lines above still need.
    close();
}

void DebugTest::removeAllEnemyObject() {
    // Without a stage nothing is posted either.
    if (!Stage::current()) return;
    // A copy of the list, so the loop isn't disturbed if a reset changes the stage's own. Entries
    // may be null, and monsters already dead are passed over.
    const std::vector<GameObject*> all = Stage::current()->getGameObjectList();
    for (GameObject* object : all)
        if (object && object->getIdentityType() == IdentityType::Monster &&
            !object->has(object_flag::kDead))
            object->reset();
    events::post(events::stageRestart);  // or nobody would come any more
}

void DebugTest::autoCoin() {
    // Ten coins for each stage reached: at stage 25 a call adds 250.
    GameController::getInstance()->addCoin(PlayDataManager::getInstance()->getCurrentStage() * 10);
}

void DebugTest::_testShader() {
    // Loaded at the first call and held for the rest of the run; later calls share the program and
    // don't load it again.
    static engine::Ref<engine::ShaderProgram> hologram =
        engine::ShaderProgram::load("shader/HologramShader.vsh", "shader/HologramShader.fsh");
    auto* const dot = engine::DrawNode::create();
    // A yellow disc of radius 100 in the middle of the menu, about half transparent (128 of 255).
    // Each call adds one more, and they stay until the menu goes.
    dot->disc(middleOf(this), 100, {255, 255, 0, 128});
    dot->setShader(hologram);
    addChild(dot);
}

}  // namespace debug
