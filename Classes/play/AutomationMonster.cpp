#include "play/AutomationMonster.h"

#include <algorithm>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "battle/CoinController.h"
#include "battle/GameObjectCache.h"
#include "engine/actions/Action.h"
#include "play/Lineup.h"
#include "play/PlayMode.h"
#include "quests/QuestManager.h"
#include "tables/MonsterData.h"
#include "tables/ZoneData.h"
#include "ui/PlayParts.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

constexpr char kNormal[] = "NormalMobObject";
constexpr char kElite[] = "EliteMobObject";
constexpr char kBoss[] = "BossObject";

constexpr int kNextStageTag = 1;
constexpr int kClearTag = 2;
constexpr int kAgainTag = 3;
constexpr int kBannerZ = 20100;

PlayDataManager& progress() {
    return *PlayDataManager::getInstance();
}

void run(const AutomationMonster::Done& done) {
    if (done) done();
}

}  // namespace

void AutomationMonster::onAdd() {
    GameComponent::onAdd();
    hear(events::objectClear, [this](GameObject* fallen) { clearCheck(fallen); });
    // The master's time is over: blows that are still on their way come too late.
    hear(events::showZoneFail, [this] {
        for (GameObject* monster : monsters_) monster->setHolyMode(true);
    });
    // Our own tools may win a zone in the middle of a stage.
    hear(events::showZoneClearReward, [this] {
        owner()->stopActionByTag(kNextStageTag);
        clearMonsters();
    });
    loadCache();
}

void AutomationMonster::onRemove() {
    if (GameController::getInstance()->isClosing()) return;
    owner()->stopActionByTag(kNextStageTag);
    if (banner_) banner_->removeFromParent();
    clearMonsters();
    GameComponent::onRemove();
}

// The zone's company: its race, and its master.
void AutomationMonster::loadCache() {
    const DB::TZoneData* const zone = DB::ZoneData::get()->zone(progress().getCurrentZone());
    for (const char* pool : {kNormal, kElite, kBoss}) {
        for (GameObject* monster : GameObjectCache::getInstance()->getObjectList(pool)) {
            monster->setName("");
            monster->reset();
            if (zone && pool != kBoss) monster->setRace(zone->Race);
        }
    }
    const DB::TMonsterData* const row = DB::MonsterData::get()->bossOf(progress().getCurrentZone());
    GameObject* const boss = GameObjectCache::getInstance()->getCacheObject(kBoss);
    if (!row || isNobody(boss)) return;
    boss->setID(row->Id);
    boss->setMotionPath(row->Motion);
    boss->setActiveSkill(row->BasicSkill);
    boss->load();
}

void AutomationMonster::loadMonsters() {
    clearMonsters();
    const int generation = generation_;
    const bool hasMaster = progress().getCurrentStage() >= kBossStage;
    loads_ = hasMaster ? 3 : 2;
    load({DB::StageModeData::Mob::Normal, kNormal}, generation);
    load({DB::StageModeData::Mob::Elite, kElite}, generation);
    if (hasMaster) load({DB::StageModeData::Mob::Boss, kBoss}, generation);
}

void AutomationMonster::load(Kind kind, int generation) {
    DB::StageModeData::loadMob(kind.row, progress().getCurrentZone(), progress().getCurrentStage(),
                               [self = engine::Weak<AutomationMonster>(this), kind,
                                generation](const engine::ValueMap& row) {
                                   if (!self || !self->owner() || generation != self->generation_)
                                       return;
                                   if (!row.empty()) self->prepare(row, kind.pool);
                                   self->loadingComplete();
                               });
}

void AutomationMonster::prepare(const engine::ValueMap& row, const char* pool) {
    const bool isMaster = pool == kBoss;
    const int quantity = isMaster ? 1 : row.at("Quantity").asInt();
    const BigInteger coin =
        isMaster ? BigInteger(0)
                 : CoinController::getDropCoin(BigInteger(row.at("CoinDrop").asString()), false);
    const lineup::Strength strength{
        BigInteger(row.at("MobHP").asString()),
        BigInteger(row.at("MobAD").asString()),
        row.at("MobAS").asInt(),
        row.at("MobDDR").asInt(),
        static_cast<ElementType>(row.at("MobAT").asInt()),
        static_cast<ElementType>(row.at("MobDT").asInt()),
    };
    for (int i = 0; i < quantity; ++i) {
        GameObject* const monster = lineup::take(pool);
        if (!monster) return;  // the pool is empty: those who are there will do
        monster->setName(pool);
        lineup::arm(*monster, strength);
        monster->setCoin(coin);
        monsters_.push_back(monster);
    }
}

void AutomationMonster::loadingComplete() {
    if (--loads_ > 0) return;
    events::post(events::updateHpBar);
    spwanMonster();
}

void AutomationMonster::spwanMonster() {
    loads_ = 0;
    if (monsters_.empty()) {  // their rows couldn't be read
        engine::Action* const again =
            actions::sequence({actions::delay(1), actions::call([this] { loadMonsters(); })});
        again->setTag(kAgainTag);
        owner()->runAction(again);
        return;
    }
    spawned_ = true;
    normals_ = elites_ = bosses_ = 0;
    int slot = 0;
    const std::vector<GameObject*> monsters = monsters_;  // one without a figure falls at once
    for (GameObject* monster : monsters) {
        if (monster->getClassType() & class_type::kStageBoss) {
            ++bosses_;
            lineup::standInMiddle(*monster);
            monster->spawn();
            events::post(events::stageBossStart, mode_);
            continue;
        }
        ++(monster->getClassType() & class_type::kElite ? elites_ : normals_);
        lineup::stand(*monster, ++slot);
        monster->spawn();
    }
}

void AutomationMonster::clearCheck(GameObject* fallen) {
    if (!fallen || !spawned_) return;
    std::erase(monsters_, fallen);
    if (!monsters_.empty()) return;
    spawned_ = false;
    if (clearScheduled_) return;
    clearScheduled_ = true;
    stageOfClear_ = progress().getCurrentStage();
    // Should the game be killed before the gift is taken, the next start reports the master's fall.
    if (isZoneWon()) {
        progress().setRecentZoneNum(progress().getCurrentZone());
        progress().setRecentStageNum(stageOfClear_);
    }
    engine::Action* const report = actions::sequence({actions::delay(1), actions::call([this] {
                                                          const bool isZone =
                                                              stageOfClear_ >= kBossStage;
                                                          clearScheduled_ = false;
                                                          if (!isZone) return sendClearStage();
                                                          events::post(events::bossClear);
                                                          events::post(events::showZoneClearReward);
                                                      })});
    report->setTag(kClearTag);
    owner()->runAction(report);
}

// Before the last stage the master is announced; "stage.clear" comes when the banner has gone.
void AutomationMonster::sendClearStage() {
    banner_ = stageOfClear_ == kBossStage - 1 ? play_parts::make("StageBossNoti") : nullptr;
    if (banner_)
        SceneHudManager::getInstance()->addChild(banner_.get(), kBannerZ);
    else
        events::post(events::stageClear);
}

void AutomationMonster::clearMonsters() {
    ++generation_;
    owner()->stopActionByTag(kAgainTag);
    for (GameObject* monster : std::exchange(monsters_, {})) monster->reset();
    spawned_ = false;
    // A stage that is begun anew is not cleared any more.
    if (clearScheduled_) owner()->stopActionByTag(kClearTag);
    clearScheduled_ = false;
}

void AutomationMonster::clearStage(Done done) {
    QuestManager::getInstance()->work(quest_goal::kNormalKills, normals_);
    QuestManager::getInstance()->work(quest_goal::kEliteKills, elites_);
    engine::Action* const next =
        actions::sequence({actions::delay(1.5f), actions::call([this, done] {
                               events::post(events::stageStart);
                               loadMonsters();
                               run(done);
                           })});
    next->setTag(kNextStageTag);
    owner()->runAction(next);
}

void AutomationMonster::clearZone(Done done) {
    QuestManager::getInstance()->work(quest_goal::kNormalKills, normals_);
    QuestManager::getInstance()->work(quest_goal::kEliteKills, elites_);
    QuestManager::getInstance()->work(quest_goal::kBosses, bosses_);
    loadCache();
    loadMonsters();
    run(done);
}

void AutomationMonster::restart(Done done) {
    loadMonsters();
    run(done);
}
