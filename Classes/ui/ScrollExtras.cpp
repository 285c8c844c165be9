#include "ui/ScrollExtras.h"

#include <algorithm>
#include <cmath>

void ScrollViewController::setTarget(engine::ScrollView* view) {
    target_ = view;
    if (!view) return;
    view->setHasInertia(false);
    view->setTouchHandler([controller = engine::Weak<ScrollViewController>(this)](
                              engine::Widget*, engine::TouchPhase phase) {
        if (controller) controller->onTouch(phase);
    });
    scheduleUpdate();
}

void ScrollViewController::onTouch(engine::TouchPhase phase) {
    if (!target_) return;
    if (phase == engine::TouchPhase::Began) {
        touching_ = true;
        history_.clear();
        velocity_ = {};
        last_ = target_->innerPosition();
    } else if (phase != engine::TouchPhase::Moved) {
        if (!history_.empty()) {
            for (engine::Vec2 move : history_) velocity_ += move;
            velocity_ = velocity_ * (1.0f / static_cast<float>(history_.size()));
        }
        touching_ = false;
    }
}

void ScrollViewController::update(float) {
    if (!target_) return;
    const engine::Vec2 place = target_->innerPosition();
    if (touching_) {
        history_.push_back(place - last_);
        if (history_.size() > HISTORY_FRAME) history_.pop_front();
        last_ = place;
        return;
    }
    if (velocity_ == engine::Vec2::ZERO) return;
    const engine::Size inner = target_->innerSize(), view = target_->size();
    const auto within = [](float value, float extent) {
        return std::max(std::min(value, 0.0f), -extent);
    };
    const engine::Vec2 next{within(place.x + velocity_.x, inner.width - view.width),
                            within(place.y + velocity_.y, inner.height - view.height)};
    velocity_ = next - place;
    target_->setInnerPosition(next);
    deceleration_(velocity_);
}

void ScrollViewController::defaultDeceleration(engine::Vec2& velocity) {
    velocity = velocity * 0.95f;
    if (std::abs(velocity.x) < 0.1f && std::abs(velocity.y) < 0.1f) velocity = {};
}

bool ScrollableImageView::init() {
    if (!ImageView::init()) return false;
    setTakesTouches(true);
    setSwallowsTouches(false);
    return true;
}

bool ScrollableImageView::touchBegan(const engine::Touch& touch) {
    const engine::Node* view = parent();
    while (view && !dynamic_cast<const engine::ScrollView*>(view)) view = view->parent();
    if (!view || !engine::Rect({0, 0}, view->size()).contains(view->toNodeSpace(touch.location)))
        return false;
    return ImageView::touchBegan(touch);
}

void ScrollableImageView::touchEnded(const engine::Touch& touch) {
    if (touch.location.distance(touch.start) < 10)
        ImageView::touchEnded(touch);
    else
        ImageView::touchCancelled(touch);
}
