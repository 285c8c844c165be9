/*
 * Shows the summed health of a dungeon's guards as up to ten coloured lengths, one over the other.
 * count() adds a guard's health and splits the sum into equal lengths and a rest; blow() takes
 * damage from the rest first. Both go through refresh(), which turns the numbers into percent,
 * colour and counter. count() has to come before the blows, as it sets the length that refresh()
 * divides by.
 */
#include "modes/ClearBar.h"

#include <algorithm>
#include <cmath>

#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"

namespace actions = engine::actions;

namespace {

constexpr int kLengths = 10;
constexpr float kFlash = 0.09f;

// By the lengths that are left. Under each lies the next one's; the last lies on black.
constexpr engine::Color3 kColours[kLengths + 1] = {
    {30, 24, 24},   {102, 86, 86},  {102, 40, 44},  {216, 43, 43},  {216, 82, 75}, {216, 61, 10},
    {216, 102, 21}, {242, 161, 24}, {229, 204, 22}, {102, 216, 21}, {45, 229, 190}};

}  // namespace

bool ClearBar::init() {
    engine::Node* const layout =
        Node::init() ? Torvo::LightCSLoader::getInstance()->createNode(
                           "res/dev/csb/mode/daily_dungeon/daily_dungeon_clear_bar.csb")
                     : nullptr;
    if (!layout) return false;
    addChild(layout);
    bar_ = layout->find<engine::LoadingBar>("bar");
    next_ = layout->find<engine::ImageView>("bg_bar_next");
    end_ = layout->find("img_bg_bar_long_dungeon_finishline_1");
    count_ = layout->find<engine::Text>("label_bar_count");
    title_ = layout->find<engine::Text>("label_title_boss_name");
    // The other methods use these parts without a check, so a layout that lacks one makes init()
    // fail.
    return bar_ && next_ && end_ && count_ && title_;
}

void ClearBar::show(const DB::TSideBattleData& battle) {
    title_->setText(nameText(battle.BossName));
}

void ClearBar::count(const BigInteger& health) {
    health_ += health;
    // A first count of 1234 gives lengths of 123, a rest of 4 and a health of 1230. With 7 the
    // length would be 0 and refresh() would divide by it; so it is 1, and the bar shows seven
    // lengths.
    length_ = std::max(health_ / kLengths, BigInteger::ONE);
    rest_ = health_ < kLengths ? BigInteger::ZERO : health_ % kLengths;
    health_ -= rest_;
    refresh();
}

void ClearBar::blow(const BigInteger& damage) {
    if (health_ + rest_ <= damage) {
        health_ = rest_ = BigInteger::ZERO;
        lengths_ = 0;
        paint(0);
        moveEnd(5);
        count_->setText("");
        return;
    }
    // With a rest of 4 and a damage of 10, the rest takes 4 and the health loses 6: 1230 becomes
    // 1224. While the rest lasts, the bar doesn't move.
    const BigInteger ofRest = std::min(rest_, damage);
    rest_ -= ofRest;
    health_ -= damage - ofRest;
    refresh();
    flash();
}

void ClearBar::refresh() {
    // 1224 in lengths of 123 is nine whole ones and a part of 117: ten lengths, the upper one at
    // 96 percent, rounded up so that a sliver still shows. Without a part the upper length is
    // whole, hence 100 and not 0.
    const BigInteger part = health_ % length_;
    const int lengths = (health_ / length_).to_number() + (part > BigInteger::ZERO ? 1 : 0);
    const int percent = part > BigInteger::ZERO
                            ? static_cast<int>(std::ceil(part.to_real() / length_.to_real() * 100))
                            : 100;
    if (std::exchange(percent_, percent) != percent) {
        bar_->setPercent(static_cast<float>(percent));
        moveEnd(static_cast<float>(percent) * 0.01f * bar_->size().width);
    }
    if (std::exchange(lengths_, lengths) == lengths) return;
    paint(lengths);
    count_->setText(lengths > 1 ? engine::format("X %d", lengths) : "");
}

void ClearBar::paint(int lengths) {
    // Index 0 is the black under the last length. Numbers outside 1 to 10 would miss the table and
    // are painted black.
    const bool isLeft = lengths > 0 && lengths <= kLengths;
    colour_ = isLeft ? kColours[lengths] : engine::Color3{0, 0, 0};
    bar_->setColor(colour_);
    next_->setColor(isLeft ? kColours[lengths - 1] : colour_);
}

void ClearBar::moveEnd(float x) {
    end_->setPositionX(x + end_->size().width);
}

void ClearBar::flash() {
    bar_->setColor({255, 255, 255});
    // An earlier flash is stopped, or its end would cut this one short. The colour is read when
    // the delay is over, so a length lost meanwhile shows its new one.
    stopAllActions();
    runAction(actions::sequence(
        {actions::delay(kFlash), actions::call([this] { bar_->setColor(colour_); })}));
}
