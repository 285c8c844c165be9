/*
 * Draws a time as whole seconds and tenths on either side of a colon, and swaps the pictures of
 * all three between yellow and red. Both numbers are children of the colon, so they share its
 * scale of one half.
 */
#include "hud/TimerDigits.h"

#include <utility>

#include "engine/base/Text.h"

namespace {

constexpr float kLastSeconds = 10;

constexpr engine::Size kDigit{65, 84};
struct Look {
    const char *digits, *colon;
};
constexpr Look kYellow{"res/local/sprite/charmap_dot.png",
                       "res/dev/ui/common/font/img/img_yellow_colron.png"};
constexpr Look kRed{"res/local/sprite/charmap_dot_red.png",
                    "res/dev/ui/common/font/img/img_red_colron.png"};

}  // namespace

bool TimerDigits::init() {
    if (!Node::init()) return false;
    colon_ = engine::Sprite::createWithFrame(kYellow.colon);
    colon_->setScale(0.5f);
    addChild(colon_);
    const auto addDigits = [this](float scale, engine::Vec2 anchor, float x) {
        auto* digits = engine::CharacterMapLabel::create(kYellow.digits, kDigit, '0');
        digits->setScale(scale);
        digits->setAnchor(anchor);
        digits->setPosition(x, 0);
        colon_->addChild(digits);
        return digits;
    };
    seconds_ = addDigits(2.0f, {1, 0}, 0);
    tenths_ = addDigits(1.5f, {0, 0}, colon_->size().width);
    return true;
}

// 12.34 seconds become 12 and 3, kept as 123; until that number changes, nothing is drawn. The
// colour can wait behind the same test, because passing below ten also turns the whole seconds
// from 10 to 9.
void TimerDigits::setStringTime(float seconds) {
    const int whole = static_cast<int>(seconds);
    const int tenth = static_cast<int>((seconds - static_cast<float>(whole)) * 10);
    if (std::exchange(shown_, whole * 10 + tenth) == whole * 10 + tenth) return;
    setTimerFontColor(seconds < kLastSeconds);
    seconds_->setText(engine::format("%d", whole));
    tenths_->setText(engine::format("%d", tenth));
}

void TimerDigits::setTimerFontColor(bool red) {
    // The pictures are set only when the colour really changes.
    if (std::exchange(red_, red) == red) return;
    const Look& look = red ? kRed : kYellow;
    seconds_->setPicture(look.digits);
    tenths_->setPicture(look.digits);
    colon_->setFrame(look.colon);
}
