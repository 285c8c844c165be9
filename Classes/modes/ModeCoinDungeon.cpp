/*
 * Keeps a pool of purses, drops them at random places and bursts one idle purse for each tap.
 * build() asks for the coins of the run; until the answer arrives, isFilled_ and opening_ hold
 * back all spawning. Then step() drops the first purses one after another, and during play it
 * refills the field and drives the flicker. The run is done when the kills reach the limit.
 */
#include "modes/ModeCoinDungeon.h"

#include <algorithm>
#include <climits>

#include "app/Events.h"
#include "battle/PositionManager.h"
#include "data/ValueHelper.h"
#include "engine/base/Random.h"
#include "modes/CoinMobObject.h"
#include "modes/EventModeManager.h"
#include "modes/EventModeProgress.h"
#include "modes/EventModeResult.h"
#include "modes/ModeFigures.h"
#include "tables/DungeonData.h"

namespace {

// Purses that are neither active nor ready fill no place on the field but can't be reused yet, so
// the pool is larger than the limit.
constexpr int kPool = 24, kMost = 12;
constexpr float kOpeningSeconds = 0.1f;  // between the first ones
constexpr int kPlaces = 12;              // of which half are the middle
constexpr float kAside = 200;

}  // namespace

void ModeCoinDungeon::build() {
    const DB::TEventDungeonLevelData* level = run().getDungeonLvData();
    // Without level data there are no purses and remaining_ stays 0, so spawn() and tap() do
    // nothing.
    if (!level) return;
    for (int i = 0; i < kPool; ++i) {
        mobs_.push_back(CoinMobObject::create(*level));
        addChild(mobs_.back());
    }
    rain_ = mode_figures::add(this, "res/local/spine/fevermode/",
                              {size().width * 0.5f, size().height * 0.45f}, INT_MAX);
    if (rain_) rain_->setVisible(false);
    events::hear(events::eventAnimationCoin, this, [this](const engine::ValueMap* quarter) {
        if (!quarter || !rain_) return;
        rain_->setVisible(true);
        mode_figures::play(rain_, ValueHelper::tryGetStr(*quarter, "animation", ""),
                           [this] { rain_->setVisible(false); });
    });
    remaining_ = run().getLimitCount();
    beat_ = 0.125f + 0.075f * static_cast<float>(engine::random::real());
    EventModeManager::callbackEventModeDropCoin(
        [field = engine::Weak<ModeCoinDungeon>(this),
         once = level->QuantityOnce](const BigInteger& coins) {
            if (!field) return;
            // The quantity counts in thousandths: 2000 coins at 50 make 2000 * 50 / 1000 = 100 for
            // each purse.
            field->coins_ = coins * once / 1000;
            field->isFilled_ = true;
            field->opening_ = kMost;
        });
}

void ModeCoinDungeon::step(float dt) {
    if (isPlaying()) {
        if (isFilled_) spawn();
        beat(dt);
    } else if (opening_ > 0 && (elapsed_ += dt) >= kOpeningSeconds) {
        elapsed_ = 0;
        --opening_;
        spawn();
    }
}

void ModeCoinDungeon::spawn() {
    if (remaining_ <= 0) return;
    const auto active = std::count_if(mobs_.begin(), mobs_.end(),
                                      [](const CoinMobObject* mob) { return mob->isActive(); });
    const auto ready = std::find_if(mobs_.begin(), mobs_.end(),
                                    [](const CoinMobObject* mob) { return mob->isReady(); });
    if (active >= kMost || ready == mobs_.end()) return;
    --remaining_;
    const engine::Vec2 place =
        PositionManager::getInstance()->getPositionByIndex(engine::random::pick(kPlaces));
    // From -1 to 1, so a purse lands up to 200 to either side of its place; a random 0.75 gives
    // 0.5, which is 100 to the right.
    const float aside = static_cast<float>(engine::random::real()) * 2 - 1;
    (*ready)->spawn({place.x + aside * kAside, place.y});
}

// Five to eight times a second, always at the same pace.
void ModeCoinDungeon::beat(float dt) {
    if ((sinceBeat_ += dt) < beat_) return;
    // The rest is dropped, so a beat lasts whole steps: 0.125 seconds at 60 steps a second take 8
    // steps, or 0.133.
    sinceBeat_ = 0;
    const auto part = [] { return static_cast<uint8_t>(engine::random::integer(0, 255)); };
    flash({part(), part(), part()});
    events::post(events::stageShake,
                 {{"Duration", 0.125f}, {"strangth.x", 3.0f}, {"strangth.y", 5.0f}});
}

void ModeCoinDungeon::tap() {
    const auto mob = std::find_if(mobs_.begin(), mobs_.end(),
                                  [](const CoinMobObject* each) { return each->isIdle(); });
    if (mob == mobs_.end()) return;
    (*mob)->collision();
    run().addDungeonCoin(coins_);
    // Counted before the gauge and the limit are asked, as both read the kill count.
    run().monsterKill();
    gauge_->setCount(run().getMonsterKillCount(), run().getLimitCount());
    if (run().isLimit()) done();
}

void ModeCoinDungeon::finish() {
    run().endEventMode({}, 1, 1, 1);
    EventModeResult::show(TreasureKind::Coin);
}
