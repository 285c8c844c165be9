/*
 * Breaks a stone face by face: blows count up to a quota, then a wipe must turn the stone before
 * more blows count. tap() and the touch listener are the two inputs, and state_ decides what each
 * may do. attackStone() leads from Striking to FaceDone or Broken, and spinStone() through Turning
 * back to Striking. Several changes of state hang on the end of an animation, which
 * mode_figures::play() reports at once if the animation is missing.
 */
#include "modes/ModeStoneDungeon.h"

#include <algorithm>
#include <climits>

#include "app/AudioManager.h"
#include "engine/app/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/scene/Touches.h"
#include "modes/EventModeManager.h"
#include "modes/EventModeProgress.h"
#include "modes/EventModeResult.h"
#include "modes/ModeFigures.h"
#include "tables/DungeonData.h"
#include "ui/Labels.h"

namespace {

constexpr int kFaces = 5, kSteps = 5;
// Who touches again so soon is still hammering; another touch may become a wipe.
constexpr double kHammering = 0.25;
constexpr float kWipe = 75;

int difficultyOf(const DB::TEventDungeonLevelData* level) {
    // The number becomes part of the names of sounds and animations, so it is kept from 1 to 4.
    return level ? std::clamp<int>(level->Difficulty, 1, 4) : 1;
}

void playSe(const std::string& sound) {
    AudioManager::getInstance()->playSe(sound);
}

}  // namespace

void ModeStoneDungeon::build() {
    const int goal = run().getLimitCount();
    // A goal of 52 gives 10 blows for each face and 2 spare ones.
    hitsPerFace_ = goal / kFaces;
    spare_ = goal % kFaces;  // these first blows only wake it
    stone_ = mode_figures::add(this, "res/local/spine/dungeon/stone/stone/", {});
    mode_figures::loop(stone_, "idle");
    hammer_ = mode_figures::add(this, "res/local/spine/dungeon/stone/hammer/", middleOf(this));
    const DB::TEventDungeonLevelData* level = run().getDungeonLvData();
    if (hammer_ && level) hammer_->setSkin(level->MobSkin);
    for (Chips& chips : chips_)
        chips.figure =
            mode_figures::add(this, "res/local/spine/dungeon/stone/effect/", middleOf(this));
    guide_ =
        mode_figures::add(this, "res/local/spine/dungeon/common/swipe/", middleOf(this), INT_MAX);
    if (guide_) {
        guide_->setName("spine.swipe");
        guide_->setVisible(false);
    }
    // Each finger counts for itself: one thumb may still be down while the other wipes.
    auto* const wipes = engine::TouchListener::create();
    wipes->began = [](const engine::Touch&) { return true; };
    wipes->moved = [this](const engine::Touch& touch) {
        // Goes on firing while the finger moves, but after the first turn spinStone() finds
        // another state and returns.
        if ((touch.location - touch.start).length() >= kWipe) spinStone();
    };
    wipes->ended = [this](const engine::Touch&) {
        // A wipe has already changed the state by now, so only a touch that turned nothing gets
        // the alert.
        if (std::exchange(mayWipe_, false) && isPlaying() && state_ == State::FaceDone) overheat();
    };
    engine::Touches::instance().add(wipes, this);
}

void ModeStoneDungeon::tap() {
    const double now = engine::clock::monotonicSeconds();
    // Each touch renews the time, so steady hammering stays hammering however long it lasts.
    const bool isHammering = now - std::exchange(lastTouch_, now) < kHammering;
    if (state_ == State::Striking)
        attackStone();
    else if (isHammering)
        overheat();
    else
        mayWipe_ = true;  // answered when the finger is lifted
}

void ModeStoneDungeon::attackStone() {
    ++blows_;
    if (spare_ > 0)
        --spare_;
    else
        ++faceHits_;
    // After the fifth crack step_ is 6, which has no animation of its own, so later blows on that
    // face reuse the fifth.
    if (!isCracking_)
        mode_figures::play(stone_, engine::format("%d-%d_hit", face_, std::min(step_, kSteps)));
    strike();
    gauge_->setCount(blows_, run().getLimitCount());
    const int hitsPerStep = hitsPerFace_ / kSteps;
    // With 10 blows for each face, cracks come at 2, 4, 6, 8 and 10. The test for more than zero
    // keeps spare blows from cracking anything when there are fewer than five blows for each face
    // and hitsPerStep is 0.
    if (step_ <= kSteps && faceHits_ > 0 && faceHits_ == step_ * hitsPerStep) nextStep();
    if (faceHits_ < hitsPerFace_) return;
    if (face_ == kFaces) {
        state_ = State::Broken;
        done();
    } else {
        state_ = State::FaceDone;
        showGuide();
    }
}

void ModeStoneDungeon::nextStep() {
    // Set before play(), which may call the handler at once; set afterwards, the flag would then
    // stay on.
    isCracking_ = true;
    playSe("SE.Mode.Dungeon.Stone.StoneBreak");
    mode_figures::play(stone_, engine::format("%d-%d", face_, step_++),
                       [this] { isCracking_ = false; });
}

// Where the face is hit, the hammer lands, and chips fly.
void ModeStoneDungeon::strike() {
    const engine::SkeletonBone* bone = stone_ ? stone_->bone("0_attack_point") : nullptr;
    const engine::Vec2 place = bone ? bone->worldPosition() : middleOf(this);
    const int difficulty = difficultyOf(run().getDungeonLvData());
    if (hammer_) hammer_->setPosition(place);
    mode_figures::play(hammer_, "hit");
    playSe(engine::format("SE.Mode.Dungeon.Stone.Pickaxe%02d", difficulty));
    // When blows come so fast that all figures are busy, this one throws no chips, rather than
    // cutting an effect short.
    const auto free = std::find_if(chips_.begin(), chips_.end(),
                                   [](const Chips& each) { return each.figure && !each.isBusy; });
    if (free == chips_.end()) return;
    free->isBusy = true;
    free->figure->setPosition(place);
    mode_figures::play(
        free->figure,
        engine::format("hit_%02d-%c", difficulty, 'a' + engine::random::integer(0, 2)),
        [free] { free->isBusy = false; });
}

void ModeStoneDungeon::overheat() {
    mode_figures::play(hammer_, "overheat");
    playSe("SE.Mode.Dungeon.ActionAlert");
}

void ModeStoneDungeon::showGuide() {
    const DB::TEventDungeonLevelData* level = run().getDungeonLvData();
    if (!guide_ || !level || state_ != State::FaceDone) return;
    guide_->setVisible(true);
    playSe("SE.UI.Tutorial.Swipe");
    // Repeats itself as long as the face waits. mode_figures::play() would not do here: with the
    // animation missing it would call back at once, and so without end.
    guide_->setCompleteListener([this](int, const std::string&) { showGuide(); });
    guide_->setAnimation(0, level->ActionGuide, false);
}

void ModeStoneDungeon::spinStone() {
    if (!isPlaying() || state_ != State::FaceDone) return;
    // Must precede play(), whose handler may set Striking immediately.
    state_ = State::Turning;
    if (guide_) {
        guide_->clearTracks();
        guide_->setVisible(false);
    }
    ++face_;
    step_ = 1;
    faceHits_ = 0;
    playSe("SE.Mode.Dungeon.Stone.Rotation");
    mode_figures::play(stone_, engine::format("rotate_%02d", face_), [this] {
        // The rotation replaces the listener of a crack still playing, which then never clears the
        // flag itself.
        isCracking_ = false;
        state_ = State::Striking;
    });
}

void ModeStoneDungeon::finish() {
    // Any end before the last face is broken is a failure and adds no stones.
    if (state_ != State::Broken) {
        setVisible(false);
        run().endEventMode({}, 0, 0, 1);
        StoneDungeonResultFail::show();
        return;
    }
    if (const DB::TEventDungeonLevelData* level = run().getDungeonLvData())
        run().addDungeonStone(level->QuantityMax);
    run().endEventMode(EventModeResultBase::told, 1, 1, 1);
    playSe("SE.Mode.Dungeon.Stone.StoneDrop");
    // The result waits for the drop to finish, or comes at once if there is nothing to play.
    mode_figures::play(stone_, "drop", [this] {
        setVisible(false);
        StoneDungeonResultVic::show();
    });
}
