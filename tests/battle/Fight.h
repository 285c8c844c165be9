/*
 * Sets up a fight and moves it on frame by frame. prepare() comes once, before the rest; battle()
 * then builds the stage, fills the object caches, brings in heroes and monsters and waits until
 * they can be fought. After that pass() and until() let time go by, come() adds a monster, and
 * leave() takes it all down. The stage is also handed to the GameController, a singleton that
 * outlives the fight, so leave() has to take it back.
 */
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "app/Events.h"
#include "app/GameController.h"
#include "battle/DMGManager.h"
#include "battle/GameObjectCache.h"
#include "battle/GameObjectPoolMaker.h"
#include "battle/HeroObject.h"
#include "battle/MobObject.h"
#include "battle/PositionManager.h"
#include "battle/Register.h"
#include "engine/base/Random.h"
#include "engine/files/Configuration.h"
#include "engine/files/Files.h"
#include "engine/skeleton/Skeleton.h"
#include "skills/Register.h"
#include "stats/StatController.h"
#include "support/TestPhone.h"
#include "tables/HeroData.h"

// Who fights. What isn't said is plain: no element, no defence, and nobody strikes critically.
struct HeroWish {
    int id, level;
};
inline HeroWish hero(int id = 10100001, int level = 1) {
    return {id, level};
}
struct MobWish {
    BigInteger hp, ad;
    const char* pool = "NormalMobObject";
};
inline MobWish mob(BigInteger hp = 1000, BigInteger ad = 10) {
    return {hp, ad};
}
inline MobWish master(BigInteger hp = 1000, BigInteger ad = 10) {
    return {hp, ad, "BossObject"};
}

// A fight on the game's tables, with neither a screen nor a server nor a play mode around it.
class Fight {
public:
    // Once, before the first fight; the tables are there.
    static void prepare() {
        engine::files::setSearchPaths({"config", "data", "shader", "res", "sound"});
        engine::configuration::load("config/config.plist");
        registerBattle();
        registerSkills();
    }

    // Whether everyone has arrived when it returns.
    bool battle(const std::vector<HeroWish>& party, const std::vector<MobWish>& wave) {
        GameController::getInstance()->setPlayModeType(PlayModeType::Stage);
        GameController::getInstance()->resetPlayState();
        // Two sources of chance, both with a fixed seed, so that a fight runs the same way each
        // time.
        engine::random::seed(7);
        engine::random::seedRand(7);
        stage = Stage::create();
        GameController::getInstance()->setStageLayer(stage);
        phone.add(stage.get());
        int slot = 0;
        for (const HeroWish& wish : party) {
            // This is the table's own row and not a copy. It has to be filled in before the
            // pooling below, which makes the heroes.
            DB::THeroData* row = DB::HeroData::get()->hero(wish.id);
            row->Lv = static_cast<int16_t>(wish.level);
            row->ActiveState = 2;
            row->PositionId = static_cast<int8_t>(++slot);
            StatController::getInstance()->updateContainerStatData(
                row->Id, row->StatGroupGrouping, row->Lv);  // as when the server tells of him
        }
        stage->addComponent(GameObjectPoolMaker::create());
        // The pool maker has to be on the stage by now to hear this. The lookups by id and by pool
        // name depend on what it puts in the cache.
        events::post(events::objectPooling);
        for (const HeroWish& wish : party) {
            GameObject* found = GameObjectCache::getInstance()->getCacheObjectFromID(wish.id);
            heroes.push_back(dynamic_cast<HeroObject*>(found));
            found->spawn("spawn");
        }
        for (const MobWish& wish : wave) come(wish);
        // Monsters can be hit before their spawn animation is over, so they are asked for both.
        // After 60 seconds the wait gives up and the answer is false.
        return until([this] {
            bool all = true;
            for (const HeroObject* each : heroes) all = all && each->canBeHit();
            for (const MobObject* each : mobs)
                all = all && each->canBeHit() && each->body()->currentAnimation() != "spawn";
            return all;
        });
    }

    MobObject& come(const MobWish& wish) {
        auto* made =
            dynamic_cast<MobObject*>(GameObjectCache::getInstance()->getCacheObject(wish.pool));
        made->setRace(1);
        // Life and attack are set twice, in the stat and in the object itself, so that both agree
        // before the monster spawns.
        made->getStat()->setHP(wish.hp);
        made->getStat()->setAD(wish.ad);
        made->setHP(wish.hp);
        made->setAD(wish.ad);
        // The index is the number of monsters so far, so this has to come before the push_back:
        // the first stands at 0, the second at 1.
        made->setSpawnLocation(
            PositionManager::getInstance()->getPositionByIndex(static_cast<int>(mobs.size())));
        mobs.push_back(made);
        made->spawn();
        return *made;
    }

    // The player leaves the battle's scene.
    void leave() {
        // The controller lets go before the stage is taken down. The lists hold bare pointers to
        // fighters of that stage and are emptied with it; the one frame at the end lets the
        // removal run its course.
        GameController::getInstance()->setStageLayer(nullptr);
        if (stage) stage->removeFromParent();
        stage = nullptr;
        heroes.clear();
        mobs.clear();
        phone.frames(1);
    }

    HeroObject& knight() { return *heroes.front(); }
    MobObject& monster() { return *mobs.front(); }
    // The half is there because the cast cuts off: a product a hair below 84 would otherwise lose
    // a frame.
    void pass(double seconds) { phone.frames(static_cast<int>(seconds * 60 + 0.5)); }
    bool until(const std::function<bool()>& holds, double within = 60) {
        // The condition is asked before each frame, so one that already holds costs no time. It is
        // asked once more at the end and must not change anything by being asked.
        for (int left = static_cast<int>(within * 60); left > 0 && !holds(); --left)
            phone.frames(1);
        return holds();
    }
    // One blow of so much, by whatever rule the attacker's values ask for.
    static void strike(GameObject& by, GameObject& target, int ad) {
        by.setAD(ad);
        // The attacker keeps this attack value after the blow.
        DMGManager::getInstance()->damage(&by, &target);
    }

    // Declared first and so destroyed last: the stage's reference is gone before the phone is.
    TestPhone phone;
    engine::Ref<Stage> stage;
    // Not owned, and valid only until leave().
    std::vector<HeroObject*> heroes;
    std::vector<MobObject*> mobs;
};
