/*
 * Turns raw touches into presses, looks and clicks, and keeps a widget's parts, size and place.
 * listen() registers a listener once the widget both takes touches and is running; from then on
 * each finger is followed from touchBegan() to letGo(). On each step the scrolling view around the
 * widget hears of the touch before the widget's own handlers do. Leaving the scene, hiding or
 * switching off goes through dropFingers(), which calls no touch or click handler. Parts are child
 * nodes that the child list leaves out, and a size or place given as a fraction is worked out anew
 * in parentResized().
 */
#include "engine/ui/Widget.h"

#include "engine/draw/Sprite.h"
#include "engine/ui/ScrollView.h"

namespace engine {

// Each finger that holds the widget is followed apart, so that two thumbs can tap one button in
// turn.
struct Widget::Touching {
    struct Finger {
        int id;
        bool on;       // over the widget right now
        bool strayed;  // gone too far for a tap in a list
    };
    Ref<TouchListener> listener;
    std::vector<Finger> fingers;
    TouchHandler handler;
    ClickHandler clicked;
    Vec2 began, moved, ended;
    Vec2 sizeFraction, placeFraction;
    bool takes = false, swallows = true;
    bool enabled = true, bright = true, highlighted = false;
    bool adapts = true, flippedX = false, flippedY = false;
    // `following` is true only while parentResized() runs, so that setSize() and setPosition() can
    // tell its calls from those that end the following.
    bool followsSize = false, followsPlace = false, following = false;

    // The pointer goes into the vector and holds only until a finger is added or removed. Null
    // means that the finger was never taken or was dropped.
    Finger* finger(int id) {
        for (Finger& f : fingers)
            if (f.id == id) return &f;
        return nullptr;
    }
    // One finger over the widget is enough: when one of two thumbs slides off, the widget stays
    // highlighted.
    bool isHeld() const {
        for (const Finger& f : fingers)
            if (f.on) return true;
        return false;
    }
};

Widget::Widget() : touching_(new Touching) {}

Widget::~Widget() {
    delete touching_;
}

bool Widget::init() {
    if (!Node::init()) return false;
    setAnchor({0.5f, 0.5f});
    setCascadesOpacity(true);
    return true;
}

void Widget::onEnter() {
    Node::onEnter();
    // After the base call, because listen() does nothing for a node that is not running.
    listen();
}

void Widget::onExit() {
    // The listener goes first, then the fingers are dropped while the base class has not yet left
    // the scene.
    if (touching_->listener) Touches::instance().remove(touching_->listener);
    dropFingers();
    Node::onExit();
}

// --- what is pressed ---

void Widget::listen() {
    // Both onEnter() and setTakesTouches() come here; whichever makes the second condition true
    // does the work.
    if (!touching_->takes || !isRunning()) return;
    if (!touching_->listener) {
        TouchListener* listener = TouchListener::create();
        // The layer holds the node while it calls its listeners.
        listener->began = [this](const Touch& touch) { return touchBegan(touch); };
        // These calls are virtual, so the overrides of scrolling views and lists get the touches
        // too.
        listener->moved = [this](const Touch& touch) { touchMoved(touch); };
        listener->ended = [this](const Touch& touch) { touchEnded(touch); };
        listener->cancelled = [this](const Touch& touch) { touchCancelled(touch); };
        listener->setSwallows(touching_->swallows);
        listener->setEnabled(touching_->enabled);
        touching_->listener = listener;
    }
    // Removed before it is added, so that the listener is not registered twice.
    Touches::instance().remove(touching_->listener);
    Touches::instance().add(touching_->listener, this);
}

void Widget::setTouchHandler(TouchHandler handler) {
    touching_->handler = std::move(handler);
}

void Widget::setClickHandler(ClickHandler handler) {
    touching_->clicked = std::move(handler);
}

bool Widget::takesTouches() const {
    return touching_->takes;
}

void Widget::setTakesTouches(bool takes) {
    if (touching_->takes == takes) return;
    touching_->takes = takes;
    if (takes) {
        listen();
    } else {
        if (touching_->listener) Touches::instance().remove(touching_->listener);
        dropFingers();
    }
}

bool Widget::swallowsTouches() const {
    return touching_->swallows;
}

void Widget::setSwallowsTouches(bool swallows) {
    touching_->swallows = swallows;
    if (touching_->listener) touching_->listener->setSwallows(swallows);
}

Vec2 Widget::touchBeganPosition() const {
    return touching_->began;
}
Vec2 Widget::touchEndedPosition() const {
    return touching_->ended;
}

bool Widget::isShown() const {
    // setVisible() drops only the widget's own fingers, so touchMoved() and letGo() ask here to
    // notice a hidden ancestor.
    for (const Node* node = this; node; node = node->parent())
        if (!node->isVisible()) return false;
    return isRunning();
}

ScrollView* Widget::scrollingParent() const {
    // Starts at the parent, so a view inside another view finds the outer one and not itself.
    for (Node* node = parent(); node; node = node->parent())
        if (auto* view = dynamic_cast<ScrollView*>(node)) return view;
    return nullptr;
}

void Widget::call(TouchPhase phase) {
    // A copy: the handler may set another one, or remove the widget.
    if (TouchHandler handler = touching_->handler) handler(this, phase);
}

void Widget::dropFingers() {
    if (touching_->fingers.empty()) return;
    // The fingers are taken out before anyone is told, so a call that leads back here finds none
    // and returns.
    auto fingers = std::move(touching_->fingers);
    touching_->fingers.clear();
    setHighlighted(false);
    for (const auto& finger : fingers) {
        Touch touch;
        touch.id = finger.id;
        // Location and start are the same point, so the view sees no distance travelled.
        touch.location = touch.previous = touch.start = touching_->moved;
        touchLost(touch);
        // The list that was being dragged by this widget comes to rest.
        if (ScrollView* view = scrollingParent())
            view->childTouched(this, TouchPhase::Cancelled, touch);
    }
}

bool Widget::touchBegan(const Touch& touch) {
    // Keeps the widget alive to the end of the call, even if a handler lets go of the last other
    // reference.
    Ref<Widget> alive(this);
    if (!isHit(touch.location)) return false;
    touching_->began = touching_->moved = touch.location;
    touching_->fingers.push_back({touch.id, true, false});
    setHighlighted(true);
    if (ScrollView* view = scrollingParent()) view->childTouched(this, TouchPhase::Began, touch);
    call(TouchPhase::Began);
    return true;
}

void Widget::touchMoved(const Touch& touch) {
    Ref<Widget> alive(this);
    Touching::Finger* finger = touching_->finger(touch.id);
    if (!finger) return;
    if (!isShown()) return dropFingers();
    touching_->moved = touch.location;
    ScrollView* view = scrollingParent();
    // Straying is final for this finger: with a limit of 20, a press that began at x 100 and
    // reached 125 stays off the widget even when it returns to 105. Without a view around it, a
    // finger may slide off and come back.
    if (view && touch.location.distance(touch.start) > view->dragLimit(this))
        finger->strayed = true;
    finger->on = !finger->strayed && isHit(touch.location);
    setHighlighted(touching_->isHeld());
    if (view) view->childTouched(this, TouchPhase::Moved, touch);
    call(TouchPhase::Moved);
}

void Widget::touchEnded(const Touch& touch) {
    letGo(touch, true);
}

void Widget::touchCancelled(const Touch& touch) {
    letGo(touch, false);
}

void Widget::letGo(const Touch& touch, bool lifted) {
    Ref<Widget> alive(this);
    Touching::Finger* finger = touching_->finger(touch.id);
    if (!finger) return;
    if (!isShown()) return dropFingers();
    ScrollView* view = scrollingParent();
    // Measured again here, since the finger may be lifted farther away than its last move told.
    const bool strayed =
        finger->strayed || (view && touch.location.distance(touch.start) > view->dragLimit(this));
    const bool pressed = lifted && !strayed && isHit(touch.location) &&
                         !Touches::instance().isCovered(this, touch.location);
    touching_->ended = touch.location;
    // The finger is forgotten before anyone is called, so a handler that removes or hides the
    // widget does not have the same touch cancelled as well. `finger` must not be used after this.
    touching_->fingers.erase(touching_->fingers.begin() + (finger - touching_->fingers.data()));
    setHighlighted(touching_->isHeld());
    const TouchPhase phase = pressed ? TouchPhase::Ended : TouchPhase::Cancelled;
    if (view) view->childTouched(this, phase, touch);
    // The order is fixed: the view, tapped(), the touch handler, then the click handler, which a
    // cancelled touch does not reach.
    if (pressed) tapped();
    call(phase);
    if (!pressed) return;
    if (ClickHandler clicked = touching_->clicked) clicked(this);
}

// --- looks ---

bool Widget::isEnabled() const {
    return touching_->enabled;
}

void Widget::setEnabled(bool enabled) {
    touching_->enabled = enabled;
    if (touching_->listener) touching_->listener->setEnabled(enabled);
    if (!enabled) dropFingers();
}

void Widget::setVisible(bool visible) {
    Node::setVisible(visible);
    if (!visible) dropFingers();
}

bool Widget::isBright() const {
    return touching_->bright;
}

void Widget::setBright(bool bright) {
    if (touching_->bright == bright) return;
    touching_->bright = bright;
    showState();
}

bool Widget::isHighlighted() const {
    return touching_->highlighted;
}

void Widget::setHighlighted(bool highlighted) {
    if (touching_->highlighted == highlighted) return;
    touching_->highlighted = highlighted;
    showState();
}

void Widget::showState() {
    // The disabled look wins over the pressed one; a highlight set meanwhile shows once the widget
    // is bright again.
    if (!touching_->bright) return onPressStateChangedToDisabled();
    if (touching_->highlighted) return onPressStateChangedToPressed();
    onPressStateChangedToNormal();
}

// A widget's own colour tints its parts, whether or not it passes its colour on to its children.
void Widget::setColor(Color3 color) {
    Node::setColor(color);
    tintParts();
}

void Widget::setCascadesColor(bool cascades) {
    Node::setCascadesColor(cascades);
    tintParts();
}

void Widget::tintParts() {
    // When the colour cascades, the parts get it as children do, so they keep the default tint and
    // are not coloured twice.
    const Color3 tint = cascadesColor() ? Color3{} : color();
    for (Node* part : parts_) part->setColor(tint);
}

void Widget::addPart(Node* part) {
    parts_.push_back(part);
    // Names Node's own addChild(), because a scrolling view overrides it to fill its inner
    // container, while a part belongs to the widget itself.
    Node::addChild(part, 0, "");
    tintParts();
}

void Widget::setFlippedX(bool flipped) {
    touching_->flippedX = flipped;
    // Parts that are not sprites, such as labels, are passed over.
    for (Node* part : parts_)
        if (auto* sprite = dynamic_cast<Sprite*>(part)) sprite->setFlippedX(flipped);
}

void Widget::setFlippedY(bool flipped) {
    touching_->flippedY = flipped;
    for (Node* part : parts_)
        if (auto* sprite = dynamic_cast<Sprite*>(part)) sprite->setFlippedY(flipped);
}

bool Widget::isFlippedX() const {
    return touching_->flippedX;
}
bool Widget::isFlippedY() const {
    return touching_->flippedY;
}

// --- family: the parts are the widget's own and no children to those who ask ---

std::vector<Ref<Node>> Widget::children() const {
    std::vector<Ref<Node>> all = Node::children();
    if (!parts_.empty()) std::erase_if(all, [this](const Ref<Node>& n) { return isPart(n); });
    return all;
}

int Widget::childCount() const {
    // Relies on each entry in parts_ being a child of this node.
    return Node::childCount() - static_cast<int>(parts_.size());
}

void Widget::removeChild(Node* child) {
    // Forgets a part before it is removed, so that parts_ keeps no pointer to a node that may be
    // gone. A node with another parent is left in peace.
    if (child && child->parent() == this) std::erase(parts_, child);
    Node::removeChild(child);
}

void Widget::removeAllChildren() {
    if (parts_.empty()) return Node::removeAllChildren();
    // children() returns a list of its own that holds references, so removing from the node does
    // not disturb the loop.
    for (const Ref<Node>& child : children()) Node::removeChild(child);
}

bool Widget::isPart(const Node* node) const {
    return std::find(parts_.begin(), parts_.end(), node) != parts_.end();
}

// --- size and place ---

void Widget::setAdaptsToPicture(bool adapts) {
    touching_->adapts = adapts;
}
bool Widget::adaptsToPicture() const {
    return touching_->adapts;
}

void Widget::adaptTo(Size picture) {
    if (picture == Size::ZERO) return;
    // A size set by hand, or adapting switched off, protects only a size that is not zero. With
    // adapting off, an unsized widget takes a first picture of 64 by 32 and keeps that size when
    // one of 128 by 64 follows.
    if ((sizedByHand_ || !touching_->adapts) && !(size() == Size::ZERO)) return;
    // setSize() marks the size as set by hand and ends the following, so both flags are put back;
    // otherwise the next picture could no longer change the size.
    const bool byHand = sizedByHand_;
    const bool follows = touching_->followsSize;
    setSize(picture);
    sizedByHand_ = byHand;
    touching_->followsSize = follows;
}

void Widget::setSize(Size size) {
    if (!touching_->following) touching_->followsSize = false;
    sizedByHand_ = true;
    Node::setSize(size);
}

void Widget::setPosition(Vec2 position) {
    if (!touching_->following) touching_->followsPlace = false;
    Node::setPosition(position);
}

void Widget::setSizeFraction(Vec2 fraction) {
    touching_->sizeFraction = fraction;
    touching_->followsSize = true;
    // Takes effect at once under a parent; without one the fraction waits for the next
    // parentResized().
    if (parent()) parentResized(parent()->size());
}

void Widget::setPlaceFraction(Vec2 fraction) {
    touching_->placeFraction = fraction;
    touching_->followsPlace = true;
    if (parent()) parentResized(parent()->size());
}

bool Widget::followsParent() const {
    return touching_->followsSize || touching_->followsPlace;
}

void Widget::parentResized(Size parent) {
    if (!followsParent()) return;
    touching_->following = true;
    // In a parent of 400 by 300, the fraction {0.5, 0.25} gives 200 by 75. The size is set before
    // the place, and through the virtual setters, so that a subclass can lay itself out anew.
    if (touching_->followsSize)
        setSize(
            {parent.width * touching_->sizeFraction.x, parent.height * touching_->sizeFraction.y});
    if (touching_->followsPlace)
        setPosition({parent.width * touching_->placeFraction.x,
                     parent.height * touching_->placeFraction.y});
    touching_->following = false;
}

}  // namespace engine
