/*
 * Sends crows from a pool across a fixed ring and scores each tap by who is inside it. While the
 * run is played, step() spawns, moves the crows, and looks for the end once none are left to come.
 * Hits and escapes both meet in setComboEvent() and count(): the first keeps the row in combo_,
 * the second the crows that are gone. combo_ in turn sets the pay, the wisps' animation and the
 * size of the ring that the next tap and the next flight are tested against.
 */
#include "modes/ModeRubyDungeon.h"

#include <algorithm>
#include <climits>

#include "app/AudioManager.h"
#include "battle/ComboLabel.h"
#include "engine/actions/Action.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "modes/EventModeManager.h"
#include "modes/EventModeProgress.h"
#include "modes/EventModeResult.h"
#include "modes/ModeFigures.h"
#include "modes/RubyMobObject.h"
#include "tables/DungeonData.h"

namespace actions = engine::actions;

namespace {

constexpr int kPool = 20;
constexpr int kRubiesInARow = 5;
constexpr float kBeside = 200;  // of the screen, where the crows come from

// All ways lead through the ring. Heights are parts of the screen's.
struct Way {
    bool toLeft;
    float from, to;
};
constexpr Way kWays[] = {{true, 0.6f, 0.6f},    {false, 0.6f, 0.6f},   {true, 0.75f, 0.45f},
                         {false, 0.45f, 0.75f}, {false, 0.75f, 0.45f}, {true, 0.45f, 0.75f}};

// Which of them, by the treasure's difficulty.
const Way& wayOf(int difficulty) {
    struct Choice {
        int first, count;
    };
    // Places in kWays, with entry 0 for a difficulty out of range. Difficulty 3 has {2, 4}, so it
    // picks among the ways 2 to 5, the slanting ones.
    static constexpr Choice kChoices[] = {{0, 1}, {0, 1}, {0, 2}, {2, 4}, {0, 6}};
    const Choice& choice = kChoices[difficulty >= 1 && difficulty <= 4 ? difficulty : 0];
    return kWays[choice.first + engine::random::pick(choice.count)];
}

// Hundredths of a second, in steps.
float intervalOf(const DB::TEventDungeonLevelData& level) {
    const int least = level.RespawnTimeMin, most = level.RespawnTimeMax, gap = level.RespawnTimeGap;
    // From 50 to 120 with a gap of 30 there are 70 / 30 = 2 steps, so the result is 0.5, 0.8 or
    // 1.1 seconds. Without a usable gap or range it is 0 steps, and the least time is taken,
    // capped by the most.
    const int steps = gap > 0 && most > least ? (most - least) / gap : 0;
    return 0.01f *
           static_cast<float>(std::min(most, least + gap * engine::random::pick(steps + 1)));
}

}  // namespace

void ModeRubyDungeon::build() {
    const engine::Size screen = size();
    label_ = ComboLabel::create();
    label_->setAnchor({0.5f, 0});
    label_->setPosition(screen.width * 0.5f, screen.height * 0.45f);
    addChild(label_, INT_MAX);
    crossHair_ = engine::ImageView::create("res/dev/ui/mode/treasure/img/img_crosshair.png",
                                           engine::PictureKind::Frame);
    crossHair_->setPosition(screen.width * 0.5f, screen.height * 0.6f);
    addChild(crossHair_, INT_MAX);
    for (const int right : {0, 1}) {
        wisps_[right] = mode_figures::add(
            this, "res/local/spine/dungeon/ruby/wisp/",
            {screen.width * (right ? 0.85f : 0.15f), screen.height * 0.25f}, INT_MAX);
        // The left wisp is the mirrored one.
        if (wisps_[right]) wisps_[right]->setScaleX(right ? 1 : -1);
        mode_figures::loop(wisps_[right], "idle");
    }
    const DB::TEventDungeonLevelData* level = run().getDungeonLvData();
    // With no crows and remaining_ at 0, the first step of play then ends the run.
    if (!level) return;
    for (int i = 0; i < kPool; ++i) {
        mobs_.push_back(RubyMobObject::create(level->MobSkin));
        addChild(mobs_.back());
    }
    remaining_ = run().getLimitCount();
}

int ModeRubyDungeon::half() const {
    // Rounded down: 31 crows give 15, and the higher pay needs a row longer than that.
    return run().getLimitCount() / 2;
}

void ModeRubyDungeon::step(float dt) {
    if (!isPlaying()) return;
    spawn(dt);
    fly(dt);
    if (remaining_ <= 0) endIfLast();
}

void ModeRubyDungeon::spawn(float dt) {
    const DB::TEventDungeonLevelData* level = run().getDungeonLvData();
    if (remaining_ <= 0 || !level) return;
    // Zero stands for an interval not yet drawn; the drawn one is kept until a crow has really
    // started.
    if (interval_ <= 0) interval_ = intervalOf(*level);
    if ((elapsed_ += dt) < interval_) return;
    const auto mob = std::find_if(mobs_.begin(), mobs_.end(),
                                  [](const RubyMobObject* each) { return each->isReady(); });
    // Nothing is reset here, so the next step tries again at once instead of waiting another
    // interval.
    if (mob == mobs_.end()) return;
    --remaining_;
    interval_ = elapsed_ = 0;
    const Way& way = wayOf(level->Difficulty);
    const float left = -kBeside, right = size().width + kBeside, height = size().height;
    (*mob)->spawn({way.toLeft ? right : left, way.from * height},
                  {way.toLeft ? left : right, way.to * height},
                  0.01f * static_cast<float>(level->MoveSpeed));
}

void ModeRubyDungeon::fly(float dt) {
    const engine::Rect ring = this->ring();
    for (RubyMobObject* mob : mobs_) {
        // A crow for which fly() answers true is booked as an escape: the row ends, and the crow
        // is counted as gone.
        if (!mob->isFlying() || !mob->fly(dt, ring)) continue;
        setComboEvent(0);
        count(1);
    }
}

void ModeRubyDungeon::tap() {
    int hits = 0;
    for (RubyMobObject* mob : mobs_) {
        if (!mob->isCollision()) continue;
        // combo_ stays as it was during the loop, so the sum is this crow's own place in the row.
        // Of 30 crows, with a row of 14 and two in the ring, the first is the 15th and pays 1, the
        // second is the 16th and pays 5.
        const bool isDeadly = ++hits + combo_ > half();
        run().monsterKill();
        run().addDungeonCash(isDeadly ? kRubiesInARow : 1);
        flash({255, 0, 0});
        mob->collision(isDeadly);
    }
    // Before setComboEvent(), which adds the hits to combo_; afterwards they would count twice
    // here. After a miss, that call also widens the ring again.
    shoot(combo_ + hits);
    setComboEvent(hits);
    if (hits > 0) count(hits);
}

void ModeRubyDungeon::shoot(int combo) {
    // Even shots come from the left, odd ones from the right. A missing wisp does no harm, as both
    // play() and loop() accept null.
    engine::Skeleton* const wisp = wisps_[shots_++ % 2];
    mode_figures::play(wisp,
                       engine::format(combo > half() ? "attack_power_%02d" : "attack_%02d",
                                      engine::random::integer(1, 3)),
                       [wisp] { mode_figures::loop(wisp, "idle"); });
    AudioManager::getInstance()->playSe("SE.Char.Wisp.Fire01");
    setCrossHairScale(combo);
}

void ModeRubyDungeon::setComboEvent(int hits) {
    using Type = ComboLabel::ComboType;
    // Zero hits mean a miss or an escape. The ring is not touched on a hit, because shoot() has
    // already sized it.
    if (hits > 0) {
        combo_ += hits;
        return label_->setCombo(combo_, combo_ > half() ? Type::Power : Type::Normal);
    }
    combo_ = 0;
    label_->setCombo(0, Type::Miss);
    AudioManager::getInstance()->playSe("SE.Mode.Dungeon.Miss");
    setCrossHairScale(0);
}

void ModeRubyDungeon::setCrossHairScale(int combo) {
    // Half a percent less for each hit: a row of 20 leaves 1 - 20 * 0.005 = 0.9.
    ringScale_ = combo > 0 ? 1 - static_cast<float>(combo) * 0.005f : 1;
    // An earlier pulse still running would end at the old scale.
    crossHair_->stopAllActions();
    crossHair_->setScale(ringScale_);
    crossHair_->runAction(actions::sequence(
        {actions::scaleTo(0.025f, 0.85f * ringScale_), actions::scaleTo(0.06f, ringScale_)}));
}

// What a shot does to its picture lets nobody escape.
engine::Rect ModeRubyDungeon::ring() const {
    // Uses the scale at rest, not the picture's present one, which dips to 0.85 of it during a
    // pulse.
    const engine::Size size{crossHair_->size().width * ringScale_,
                            crossHair_->size().height * ringScale_};
    const engine::Vec2 middle = crossHair_->position();
    return {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
}

void ModeRubyDungeon::count(int crows) {
    gone_ += crows;
    gauge_->setCount(gone_, run().getLimitCount());
}

// The run is over when the last crow has been shot or has left the ring, and no other one is there.
void ModeRubyDungeon::endIfLast() {
    // Asked only when no crow is yet to come, since the field can also be empty between two of
    // them.
    const bool isAnyoneLeft = std::any_of(mobs_.begin(), mobs_.end(), [](const RubyMobObject* mob) {
        return !mob->isReady() && !mob->isBehind();
    });
    if (!isAnyoneLeft) done();
}

void ModeRubyDungeon::finish() {
    setVisible(false);
    run().endEventMode(EventModeResultBase::told, 1, 1, 1);
    EventModeResult::show(TreasureKind::Ruby);
}
