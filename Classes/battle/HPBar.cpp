/*
 * Shows the owner's health as a bar with an element icon, and beside it a percentage for the
 * player's side or a running sum of damage for monsters. The owner is the parent node, so the
 * parts are built on first entering the scene and not in init; until then bar_ is null and the
 * updates leave the display alone. setHPBar brings new values, while updateHPBar renews the frame,
 * the icon and their places when the event asks.
 */
#include "battle/HPBar.h"

#include <algorithm>
#include <cmath>

#include "app/AtlasManager.h"
#include "app/Constants.h"
#include "app/Events.h"
#include "battle/GameObject.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

constexpr char kFont[] = "res/dev/fonts/VevuzuVirFontTTF/VevuzuVir Black.ttf";
constexpr float kPercentSize = 18, kDamageSize = 24;
constexpr float kElementSize = 20;  // heroes' icons are this high, however they are drawn
constexpr char kWhiteBar[] = "res/dev/ui/common/base/img/img_hpbar_white.png";

// Rounds up, so 1 of 1000 still shows 1% and not 0. The clamp holds health above the maximum at
// 100 and negative health at 0, and a maximum below 1 gives 0 before anything is divided by it.
int percentOf(const BigInteger& current, const BigInteger& maximum) {
    if (maximum < BigInteger::ONE) return 0;
    constexpr int kMostDigits = 300;  // that a double holds
    // A double ends near 1.8e308, so longer numbers are divided as big integers and only the small
    // result is converted.
    const double share = maximum.digits() > kMostDigits
                             ? (current * 100 / maximum).to_number()
                             : current.to_real() / maximum.to_real() * 100;
    return std::clamp(static_cast<int>(std::ceil(share)), 0, 100);
}

engine::Label* outlined(float size) {
    auto* label = engine::Label::create("", kFont, size);
    label->setOutline(OUTLINE_GRAY_COLOR, 2);
    return label;
}

}  // namespace

bool HPBar::init() {
    if (!Node::init()) return false;
    setCascadesOpacity(true);
    return true;
}

GameObject* HPBar::getOwner() const {
    return dynamic_cast<GameObject*>(parent());
}

void HPBar::onEnter() {
    Node::onEnter();
    if (!getOwner()) return;
    // Coming back into the scene keeps the parts and doesn't subscribe to the event a second time.
    if (!bar_) {
        createHPBar();
        events::hear(events::updateHpBar, this, [this] { updateHPBar(); });
    }
    updateHPBar();
    showPercent();
}

void HPBar::createHPBar() {
    auto* background = engine::Sprite::create();
    AtlasManager::getInstance()->setResource(background,
                                             "res/dev/ui/common/base/img/img_bg_hpbar.png");
    addChild(background);
    bar_ = engine::ProgressNode::createWithFrame(getPathHpBar());
    bar_->setMidpoint({0, 0.5f});
    bar_->setChangeRate({1, 0});
    addChild(bar_);

    element_ = engine::Sprite::create();
    addChild(element_);
    // The side is read only this once: it decides which label exists, and the other methods test
    // the labels for null instead of asking for the side.
    if (getOwner()->getIdentityType() == IdentityType::Player) {
        percentLabel_ = outlined(kPercentSize);
        addChild(percentLabel_);
    } else if (getOwner()->getIdentityType() == IdentityType::Monster) {
        totalDamageLabel_ = outlined(kDamageSize);
        totalDamageLabel_->setAnchor({0, 0});
        totalDamageLabel_->setVisible(false);
        addChild(totalDamageLabel_);
    }
}

const char* HPBar::getPathHpBar() const {
    const GameObject& owner = *getOwner();
    if (owner.getIdentityType() == IdentityType::Player)
        return "res/dev/ui/common/base/img/img_hpbar_green.png";
    if (owner.getIdentityType() != IdentityType::Monster) return "";
    switch (owner.getDT()) {
        case ElementType::Physical:
            return "res/dev/ui/common/base/img/img_hpbar_yellow.png";
        case ElementType::Magical:
            return "res/dev/ui/common/base/img/img_hpbar_blue.png";
        default:
            return "res/dev/ui/common/base/img/img_hpbar_red.png";
    }
}

void HPBar::updateHPBar() {
    if (!bar_) return;
    element_->setFrame(AtlasManager::getInstance()->getElementPath(
        static_cast<int>(getOwner()->getAT()), static_cast<int>(getOwner()->getDT())));
    // On the small bars of monsters it stands out a little more.
    const float high = percentLabel_ ? kElementSize : kElementSize * 1.25f;
    // An icon 40 high gets a scale of 0.5 for a hero and 0.625 for a monster. The lower limit of 1
    // avoids dividing by zero when the icon has no height.
    element_->setScale(high / std::max(element_->size().height, 1.0f));
    bar_->setFrame(getPathHpBar());
    // Read after the frame is set, as the icon sits on the left end of the bar that is shown now.
    const engine::Size size = bar_->size();
    element_->setPosition(-size.width / 2, 0);
    if (totalDamageLabel_) totalDamageLabel_->setPosition(5 - size.width / 2, size.height / 2);
}

void HPBar::setHPBar(const BigInteger& current, const BigInteger& maximum) {
    // Stored even before the bar exists, so that onEnter can show a value that came early.
    percent_ = percentOf(current, maximum);
    if (!bar_) return;
    showPercent();
    // Full health doesn't flash; any other value turns the bar white for 0.09 seconds.
    if (current == maximum) return;
    bar_->setFrame(kWhiteBar);
    // Drops the pending call of an earlier flash, which would otherwise end this one too soon.
    bar_->stopAllActions();
    bar_->runAction(actions::sequence(
        {actions::delay(0.09f), actions::call([this] { bar_->setFrame(getPathHpBar()); })}));
}

void HPBar::showPercent() {
    setVisible(getOwner()->getActiveType() != active_type::kDead);
    // An empty label forces the first text even if the bar already stands at this percentage. Bars
    // without a percent label are set each time.
    if (static_cast<int>(bar_->percent()) != percent_ || !percentLabel_ ||
        percentLabel_->text().empty()) {
        bar_->setPercent(static_cast<float>(percent_));
        if (percentLabel_) percentLabel_->setText(engine::format("%d%%", percent_));
    }
}

void HPBar::setTotalDamage(const BigInteger& amount) {
    if (!totalDamageLabel_) return;
    totalDamage_ += amount;
    totalDamageLabel_->setText(totalDamage_.to_currency());
    totalDamageLabel_->setVisible(true);
    // Each new hit cancels the countdown to the reset, so hits of 100 and 50 within a second add
    // up to 150. The sum returns to zero and hides 0.25 + 0.75 = 1 second after the last hit.
    totalDamageLabel_->stopAllActions();
    totalDamageLabel_->setScale(1.5f);
    totalDamageLabel_->runAction(
        actions::sequence({actions::scaleTo(0.25f, 1), actions::delay(0.75f), actions::call([this] {
                               totalDamage_ = BigInteger::ZERO;
                               totalDamageLabel_->setVisible(false);
                           })}));
}
