/*
 * Runs a fight in one of three kinds, from setting up the ground to endless waves of monsters.
 * build prepares the stage, its components and listeners, then places the heroes and calls the
 * first wave. Each call asks the stage table for a row, and place turns it into monsters from the
 * object cache. From then on events drive it: a beaten monster may bring the next wave, and a
 * fallen hero may lead to the revival of all.
 */
#include "BattleScene.h"

#include "HudScene.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "app/PlayDataManager.h"
#include "battle/CoinController.h"
#include "battle/Drops.h"
#include "battle/GameObjectCache.h"
#include "battle/GameObjectPoolMaker.h"
#include "battle/MobObject.h"
#include "battle/PositionManager.h"
#include "battle/SceneBackground.h"
#include "battle/Stage.h"
#include "battle/StageShake.h"
#include "data/Tables.h"
#include "data/VisibleRect.h"
#include "engine/actions/Action.h"
#include "engine/app/Scenes.h"
#include "engine/base/Text.h"
#include "engine/ui/Widgets.h"
#include "play/StageScene.h"
#include "skills/Spirit.h"
#include "skills/StageTouch.h"
#include "tables/HeroData.h"
#include "tables/StageModeData.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace host {

using namespace engine;

namespace {

// Battle sends normal and elite monsters against the whole party. Duel sets the hero of position 1
// against at most one normal monster, and Master brings the boss alone.
enum class Fight { Battle, Duel, Master };
using Mob = DB::StageModeData::Mob;

class BattleScene : public HudScene {
public:
    using HudScene::init;
    bool init(Fight fight);

private:
    void build() override;
    void addTouch();
    void placeParty();
    void callMonsters();
    void call(Mob kind, const char* pool);
    void place(const ValueMap& row, const char* pool);
    void onBeaten();
    void onFallen();

    Fight fight_ = Fight::Battle;
    Stage* ground_ = nullptr;
    // Also the next free place on the ground. The calls of a wave share it, so it goes back to 0
    // between waves.
    int monsters_ = 0;  // of this wave
};

bool BattleScene::init(Fight fight) {
    // Stored before the base class starts up, so that whatever this sets going already finds the
    // right kind.
    fight_ = fight;
    return HudScene::init("battle", VisibleRect::getVisibleRect().size,
                          {"common/sheet_common_base", "common/sheet_common_icon"});
}

void BattleScene::build() {
    SceneHudManager& huds = *SceneHudManager::getInstance();
    auto* background = SceneBackground::create();
    background->setName(node_name::kSceneBackground);
    huds.addHud(background, SceneHudManager::Own);
    const int zone = PlayDataManager::getInstance()->getCurrentZone();
    // Ten backgrounds take turns: zone 10 shows stage_10, zone 11 stage_01 and zone 23 stage_03.
    background->showScrollBackground(format("stage_%02d", zone % 10 == 0 ? 10 : zone % 10));

    GameController& game = *GameController::getInstance();
    game.setPlayModeType(PlayModeType::Stage);
    game.resetPlayState();
    ground_ = Stage::create();
    ground_->setName(node_name::kStageLayer);
    // The ground is made known to the game before the components are attached and the first
    // objects spawn.
    game.setStageLayer(ground_);
    huds.addHud(ground_, SceneHudManager::StageGround);
    for (Component* part : std::initializer_list<Component*>{
             GameObjectPoolMaker::create(), StageShake::create(), CoinSpawner::create(),
             DungeonKeySpawner::create(), StageTouch::create()})
        ground_->addComponent(part);
    game.coinTarget = {screen_->size().width * 0.1f, screen_->size().height * 0.95f};
    addTouch();
    // Posted once the pool maker is attached, and before the party and the monsters are fetched
    // from the cache.
    events::post(events::objectPooling);
    // Both listeners are in place before the first hero or monster appears, so no early defeat is
    // missed.
    events::hear(events::objectClear, this, [this](GameObject*) { onBeaten(); });
    events::hear(events::heroDeath, this, [this](GameObject*) { onFallen(); });
    placeParty();
    callMonsters();
}

// Taps on the ground strike, and the spirit shows them.
void BattleScene::addTouch() {
    auto* touch = Panel::create();
    touch->setName("ground");
    // The panel is as large as the screen, so a tap counts wherever it lands unless something
    // above takes it.
    touch->setSize(screen_->size());
    touch->setTakesTouches(true);
    touch->setClickHandler([](Widget*) { events::post(events::stageTouch); });
    SceneHudManager::getInstance()->addChild(touch, SceneHudManager::StageGround);
    auto* spirit = Spirit::create();
    spirit->setPosition(30, 200);
    SceneHudManager::getInstance()->addChild(spirit, SceneHudManager::Hud);
}

void BattleScene::placeParty() {
    for (const DB::THeroData* row : DB::HeroData::get()->heroes()) {
        // Heroes with position 0 are left out. A duel keeps just the one at position 1.
        if (row->PositionId == 0 || (fight_ == Fight::Duel && row->PositionId != 1)) continue;
        GameObjectCache::getInstance()->getCacheObjectFromID(row->Id)->spawn("spawn");
    }
    TapItemManager::getInstance()->loadTapAD();
}

void BattleScene::callMonsters() {
    if (fight_ == Fight::Master) return call(Mob::Boss, "BossObject");
    call(Mob::Normal, "NormalMobObject");
    if (fight_ == Fight::Battle) call(Mob::Elite, "EliteMobObject");
}

void BattleScene::call(Mob kind, const char* pool) {
    const PlayDataManager& progress = *PlayDataManager::getInstance();
    // A master fight uses the row of stage 100 in the current zone, however far the player has
    // come.
    const int stage = fight_ == Fight::Master ? 100 : progress.getCurrentStage();
    DB::StageModeData::loadMob(kind, progress.getCurrentZone(), stage,
                               [self = Weak<BattleScene>(this), pool](const ValueMap& row) {
                                   if (self && row.contains("MobHP")) self->place(row, pool);
                               });
}

void BattleScene::place(const ValueMap& row, const char* pool) {
    const PositionManager& places = *PositionManager::getInstance();
    const DB::TZoneData* zone = tables::zone(PlayDataManager::getInstance()->getCurrentZone());
    const auto quantity = row.find("Quantity");
    // A row without a quantity means one monster. In a duel a larger number is cut to 1, while 0
    // stays 0.
    int count = quantity == row.end() ? 1 : quantity->second.asInt();
    if (fight_ == Fight::Duel) count = std::min(count, 1);
    for (int i = 0; i < count; ++i) {
        GameObject* mob = GameObjectCache::getInstance()->getCacheObject(pool);
        // When the pool has nobody to give, the rest of this row is dropped.
        if (isNobody(mob)) return;
        // Race 1 stands in when the zone has no row.
        mob->setRace(zone ? zone->Race : 1);
        // Health and attack are read as text into big integers, so the range of an int doesn't
        // limit them.
        mob->getStat()->setHP(BigInteger(row.at("MobHP").asString()));
        mob->getStat()->setAD(BigInteger(row.at("MobAD").asString()));
        mob->getStat()->set(stat_kind::AS, row.at("MobAS").asInt());
        mob->getStat()->set(stat_kind::DR, row.at("MobDDR").asInt());
        // The current values are taken from the stats, which therefore have to be filled first.
        mob->setHP(mob->getStat()->getHP());
        mob->setAD(mob->getStat()->getAD());
        mob->setAT(static_cast<ElementType>(row.at("MobAT").asInt()));
        mob->setDT(static_cast<ElementType>(row.at("MobDT").asInt()));
        const auto coins = row.find("CoinDrop");
        if (coins != row.end())
            mob->setCoin(CoinController::getDropCoin(coins->second.asString(), false));
        // If three normal monsters took places 0 to 2, an elite called after them gets 3.
        // Positions count from 0, but the line numbers below count from 1.
        const int slot = monsters_++;
        mob->setSpawnLocation(fight_ == Fight::Master ? places.getBossPosition()
                                                      : places.getPositionByIndex(slot));
        mob->setHorizontalLineNum(places.getMobHorizontalLine(slot + 1));
        mob->setVerticalLineNum(places.getMobVerticalLine(slot + 1));
        // Comes last, so that the monster enters with its stats and place already set.
        mob->spawn();
    }
}

// The next wave comes when the ground is empty.
void BattleScene::onBeaten() {
    // Each defeat leads here, but while a monster is left nothing more happens.
    if (ground_->isStageMonster()) return;
    monsters_ = 0;
    // Tag 1 marks the waiting wave. Stopping it first means that several defeats in quick
    // succession still bring a single wave, 1.5 seconds after the last.
    ground_->stopActionByTag(1);
    Action* const next = actions::sequence({actions::delay(1.5f), actions::call([this] {
                                                // The clear is announced before the next call, which
                                                // reads zone and stage afresh, so progress made in
                                                // answer to it can already count.
                                                events::post(events::stageClear);
                                                callMonsters();
                                            })});
    next->setTag(1);
    ground_->runAction(next);
}

// When all have fallen, they rise together.
void BattleScene::onFallen() {
    const auto& heroes = GameObjectCache::getInstance()->getObjectList("HeroObject");
    // A free object isn't in play, so heroes left out of the party don't hold up the revival.
    const auto stands = [](const GameObject* hero) {
        return !hero->isFree() && !hero->has(object_flag::kDead);
    };
    if (std::any_of(heroes.begin(), heroes.end(), stands)) return;
    // After four seconds the cache's own list is read again, not a copy, and heroes that have
    // become free by then are passed over.
    screen_->runAction(actions::sequence({actions::delay(4), actions::call([&heroes] {
                                              events::post(events::heroHolyMode);
                                              for (GameObject* hero : heroes)
                                                  if (!hero->isFree()) hero->state("regen");
                                          })}));
}

}  // namespace

void registerBattleScenes() {
    const auto add = [](const char* name, Fight fight) {
        // The kind is captured by value, since the scene is created long after add has returned.
        scenes::add(name, [fight] { return engine::create<BattleScene>(fight); });
    };
    add("battle", Fight::Battle);
    add("duel", Fight::Duel);
    add("master", Fight::Master);
    scenes::add("stage", StageScene::createScene);  // the game's own, entered anew
}

}  // namespace host
