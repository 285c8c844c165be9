/*
 * Builds the row of purses on first entry and joins each property's event to its purse by index.
 * An event carries no amount: the purse reads the present value, compares it with the one it shows
 * and adds the difference to a running sum. That sum floats under the count and goes back to zero
 * when its animation has run out undisturbed.
 */
#include "hud/ResourceBar.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "engine/actions/Action.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

// The order matters: onEnter ties the coin event to purse 0, gems to 1, keys to 2 and stones to 3,
// so a change here needs the same change there.
constexpr int kOrder[] = {property::kCoin, property::kRuby, property::kDungeonKey,
                          property::kBuildStone};
constexpr engine::Size kBox{162, 40};
constexpr float kStep = 177, kRoom = 112;
constexpr engine::Size kStrip{722, 51};  // up to the screen's edges
constexpr engine::Color4 kGain{255, 227, 17};
constexpr float kSumSeconds = 2;
// Where coins that fall fly to, as a fraction of the screen.
constexpr engine::Vec2 kCollectPoint{0.1f, 0.95f};

}  // namespace

void ContainerUserStatus::onEnter() {
    Node::onEnter();
    // A node can enter more than once; a first purse that exists means that the children and
    // listeners are already there.
    if (purses_[0]) return;
    auto* strip = engine::Sprite::createWithFrame("res/dev/ui/common/base/img/img_empty_100.png");
    strip->setSize(kStrip);
    strip->setColor({0, 0, 0});
    strip->setOpacity(165);
    strip->setAnchor({0, 1});
    strip->setPosition(-20, 6);
    addChild(strip);
    for (std::size_t i = 0; i < purses_.size(); ++i) {
        purses_[i] = ContainerProperty::create(kOrder[i]);
        purses_[i]->setPosition(kStep * static_cast<float>(i), 0);
        addChild(purses_[i]);
    }
    const engine::Size size = SceneHudManager::getInstance()->getPlayGameHudSize();
    // On a screen of 720 x 1280 this gives the point (72, 1216).
    GameController::getInstance()->coinTarget = {kCollectPoint.x * size.width,
                                                 kCollectPoint.y * size.height};
    const auto follow = [this](const events::Plain& event, std::size_t purse) {
        events::hear(event, this, [this, purse] { purses_[purse]->updateProperty(); });
    };
    follow(events::updateCoin, 0);
    follow(events::updateGem, 1);
    follow(events::updateKey, 2);
    follow(events::updateStone, 3);
    events::hear(events::updateAllProperty, this, [this] {
        for (ContainerProperty* purse : purses_) purse->updateProperty();
    });
}

bool ContainerUserStatus::ContainerProperty::init(int property) {
    if (!Node::init()) return false;
    property_ = property;
    auto* box = engine::Sprite::createWithFrame("res/dev/ui/common/base/img/img_bg_production.png");
    box->setSize(kBox);
    box->setAnchor({0, 1});
    addChild(box);
    icon_ = engine::Sprite::createWithFrame(GameController::getPropertyIcon(property, false));
    icon_->setPosition(14.5f, 23);
    box->addChild(icon_);
    const auto addText = [box](engine::Vec2 anchor, float y) {
        auto* label = makeLabel("", 24);
        label->setLimits({kRoom, 0});
        label->setAnchor(anchor);
        // Both texts hang by their right edge at x 152, ten short of the box's end, so longer
        // numbers grow to the left.
        label->setPosition(kBox.width - 10, y);
        box->addChild(label);
        return label;
    };
    count_ = addText({1, 0.5f}, kBox.height * 0.51f);
    gainLabel_ = addText({1, 1}, 0);
    gainLabel_->setTextColor(kGain);
    // Starting from the present value keeps what the player already owns from showing up as a
    // gain.
    shown_ = value();
    count_->setText(textOf(shown_));
    events::hear(events::changeLanguage, this, [this] {
        for (engine::Label* label : {count_, gainLabel_}) label->setFont(languageFont());
    });
    return true;
}

BigInteger ContainerUserStatus::ContainerProperty::value() const {
    return GameController::getInstance()->getPropertyToBigInt(property_);
}

std::string ContainerUserStatus::ContainerProperty::textOf(const BigInteger& amount) const {
    return property_ == property::kCoin ? amount.to_currency() : amount.to_string();
}

void ContainerUserStatus::ContainerProperty::updateProperty() {
    const BigInteger now = value();
    if (now == shown_) return;
    // Shown 100 and now 150 gives a sum of 50; if 20 are then spent before it clears, 50 + 130 -
    // 150 leaves 30, and the label reads "+30".
    gain_ = gain_ + now - shown_;
    shown_ = now;
    count_->setText(textOf(now));
    incomeAction();
}

void ContainerUserStatus::ContainerProperty::incomeAction() {
    // A pulse cut short would leave the icon enlarged, so each new one starts from scale 1.
    icon_->stopAllActions();
    icon_->setScale(1);
    icon_->runAction(
        actions::sequence({actions::scaleTo(0.25f, 1.25f), actions::scaleTo(0.1f, 1)}));
    count_->stopAllActions();
    count_->setColor({166, 166, 166});
    count_->runAction(actions::tintTo(0.5f, {255, 255, 255}));

    // This also cancels the pending call that clears the sum, which is why changes in quick
    // succession add up. The sum ends 2.3 s after the last change: 0.3 s of floating and 2 s of
    // rest.
    gainLabel_->stopAllActions();
    gainLabel_->setText((gain_ > BigInteger::ZERO ? "+" : "") + textOf(gain_));
    // The count stands at 40 * 0.51 = 20.4, so the label starts at 18.36 and moves down by as
    // much, ending at 0, where init placed it.
    const float from = count_->position().y * 0.9f;
    gainLabel_->setPositionY(from);
    gainLabel_->setOpacity(255);
    gainLabel_->runAction(actions::sequence({actions::show(), actions::moveBy(0.3f, {0, -from}),
                                             actions::delay(kSumSeconds), actions::call([this] {
                                                 // Only the sum starts afresh; shown_ stays, or the
                                                 // next change would count the whole purse as gain.
                                                 gain_ = 0;
                                                 gainLabel_->setText("");
                                             }),
                                             actions::hide()}));
}
