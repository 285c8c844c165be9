#include "engine/ui/ScrollView.h"

#include "engine/scene/Component.h"

namespace engine {

namespace {

// A finger may tremble this far before the content follows it.
constexpr float kSlop = 6;
// Beyond an edge the content follows at this share of the finger's way.
constexpr float kBeyondEdge = 0.4f;
// What is left of the speed after one second of coasting, and the speed at which it ends.
constexpr float kFriction = 0.04f;
constexpr float kRest = 12;
// Content that is faster than this is stopped by a touch, which then presses nothing.
constexpr float kCaught = 150;
// How fast content that was pulled beyond an edge comes back, per second.
constexpr float kSpring = 12;

float clampTo(float value, float low, float high) {
    return std::min(std::max(value, low), high);
}

}  // namespace

struct ScrollView::Scrolling {
    enum class Motion { None, Dragging, Coasting };

    Panel* inner = nullptr;
    Direction direction = Direction::Vertical;
    bool bounces = false, inertia = true, showsBar = true, resizing = false;
    std::function<void(ScrollView*, Event)> handler;

    Motion motion = Motion::None;
    int finger = -1;
    bool following = false;  // the finger has left the slop
    bool caught = false;     // the finger stopped moving content: it presses nothing
    bool stirred = false;    // something has moved, and "ended" is still to come
    Vec2 fingerLast;
    Vec2 wanted;  // where the content would be without edges
    Vec2 speed, lastPosition;
    bool told[4] = {};  // edges already reported since the content left them
};

ScrollView::ScrollView() : scrolling_(new Scrolling) {}

ScrollView::~ScrollView() {
    delete scrolling_;
}

bool ScrollView::init() {
    if (!Panel::init()) return false;
    setClips(true);
    scrolling_->inner = Panel::create();
    Node::addChild(scrolling_->inner, 0, "");
    setTakesTouches(true);
    return true;
}

// What was still moving when the view was taken away goes on: its updates had left with it.
void ScrollView::onEnter() {
    Panel::onEnter();
    if (scrolling_->motion != Scrolling::Motion::None) scheduleUpdate();
}

// --- what it shows ---

void ScrollView::setDirection(Direction direction) {
    scrolling_->direction = direction;
}
ScrollView::Direction ScrollView::direction() const {
    return scrolling_->direction;
}
void ScrollView::setBounces(bool bounces) {
    scrolling_->bounces = bounces;
}
void ScrollView::setHasInertia(bool inertia) {
    scrolling_->inertia = inertia;
}
void ScrollView::setShowsBar(bool shows) {
    scrolling_->showsBar = shows;
}
Panel* ScrollView::innerContainer() const {
    return scrolling_->inner;
}
Size ScrollView::innerSize() const {
    return scrolling_->inner->size();
}
Vec2 ScrollView::innerPosition() const {
    return scrolling_->inner->position();
}

void ScrollView::setInnerSize(Size wanted) {
    const Size view = size();
    scrolling_->inner->setSize(
        {std::max(wanted.width, view.width), std::max(wanted.height, view.height)});
    jumpToTopLeft();
}

void ScrollView::setSize(Size size) {
    Panel::setSize(size);
    if (scrolling_->inner) setInnerSize(innerSize());
}

// The lowest place of the content; the highest is (0, 0).
Vec2 ScrollView::lowest() const {
    return {std::min(0.f, size().width - innerSize().width),
            std::min(0.f, size().height - innerSize().height)};
}

void ScrollView::setInnerPosition(Vec2 position) {
    stopMoving();
    const Vec2 low = lowest();
    scrolling_->inner->setPosition(clampTo(position.x, low.x, 0), clampTo(position.y, low.y, 0));
}

void ScrollView::jumpToTop() {
    setInnerPosition({innerPosition().x, lowest().y});
}
void ScrollView::jumpToBottom() {
    setInnerPosition({innerPosition().x, 0});
}
void ScrollView::jumpToLeft() {
    setInnerPosition({0, innerPosition().y});
}
void ScrollView::jumpToTopLeft() {
    setInnerPosition({0, lowest().y});
}

void ScrollView::jumpToPercentVertical(float percent) {
    setInnerPosition({innerPosition().x, lowest().y * (1 - clampTo(percent, 0, 100) / 100)});
}

void ScrollView::setScrollHandler(std::function<void(ScrollView*, Event)> handler) {
    scrolling_->handler = std::move(handler);
}

void ScrollView::tell(Event event) {
    if (auto handler = scrolling_->handler) handler(this, event);
}

// --- children are the container's ---

void ScrollView::addChild(Node* child) {
    scrolling_->inner->addChild(child);
}
void ScrollView::addChild(Node* child, int z) {
    scrolling_->inner->addChild(child, z);
}
void ScrollView::addChild(Node* child, int z, const std::string& name) {
    scrolling_->inner->addChild(child, z, name);
}
void ScrollView::removeChild(Node* child) {
    scrolling_->inner->removeChild(child);
}
void ScrollView::removeAllChildren() {
    scrolling_->inner->removeAllChildren();
}
std::vector<Ref<Node>> ScrollView::children() const {
    return scrolling_->inner->children();
}
int ScrollView::childCount() const {
    return scrolling_->inner->childCount();
}
Node* ScrollView::childByName(std::string_view name) const {
    return scrolling_->inner->childByName(name);
}

// --- fingers ---

float ScrollView::dragLimit(const Widget* child) const {
    if (scrolling_->caught) return -1;
    const Size box = child->size();
    return std::max(box.width, box.height) / 4;
}

// A finger can arrive twice: through a widget inside that does not swallow it, and by itself. The
// first one to come drags.
void ScrollView::childTouched(Widget* child, TouchPhase phase, const Touch& touch) {
    // Of a list inside a list that goes the same way, only the inner one moves.
    auto* inner = dynamic_cast<ScrollView*>(child);
    if (!inner || inner->direction() != direction()) drag(phase, touch);
    if (ScrollView* outer = scrollingParent()) outer->childTouched(this, phase, touch);
}

bool ScrollView::touchBegan(const Touch& touch) {
    if (!Panel::touchBegan(touch)) return false;
    drag(TouchPhase::Began, touch);
    return true;
}

void ScrollView::touchMoved(const Touch& touch) {
    drag(TouchPhase::Moved, touch);
    Panel::touchMoved(touch);
}

void ScrollView::touchEnded(const Touch& touch) {
    drag(TouchPhase::Ended, touch);
    Panel::touchEnded(touch);
}

void ScrollView::touchCancelled(const Touch& touch) {
    drag(TouchPhase::Cancelled, touch);
    Panel::touchCancelled(touch);
}

void ScrollView::touchLost(const Touch& touch) {
    drag(TouchPhase::Cancelled, touch);
}

void ScrollView::drag(TouchPhase phase, const Touch& touch) {
    Scrolling& s = *scrolling_;
    if (phase == TouchPhase::Began) {
        if (s.finger != -1) return;
        s.finger = touch.id;
        s.following = false;
        s.caught = s.motion == Scrolling::Motion::Coasting && s.speed.length() > kCaught;
        s.fingerLast = touch.location;
        s.wanted = s.lastPosition = innerPosition();
        s.speed = {};
        s.motion = Scrolling::Motion::Dragging;
        std::fill(std::begin(s.told), std::end(s.told), false);
        scheduleUpdate();
        return;
    }
    if (touch.id != s.finger) return;
    if (phase == TouchPhase::Moved) {
        if (!s.following && touch.location.distance(touch.start) <= kSlop) return;
        s.following = s.stirred = true;
        s.wanted += touch.location - s.fingerLast;
        s.fingerLast = touch.location;
        moveTo(s.wanted, true);
        return;
    }
    s.finger = -1;
    if (!s.following) return comeToRest();
    if (!s.inertia) s.speed = {};
    s.motion = Scrolling::Motion::Coasting;
    s.wanted = innerPosition();
}

// --- movement ---

// Places the content, held by the edges: softly when a finger pulls and the view bounces.
void ScrollView::moveTo(Vec2 wanted, bool pulled) {
    Scrolling& s = *scrolling_;
    const Vec2 before = innerPosition();
    const Vec2 low = lowest();
    auto hold = [&](float value, float edge) {
        const float inside = clampTo(value, edge, 0);
        if (!s.bounces) return inside;
        return pulled ? inside + (value - inside) * kBeyondEdge : value;
    };
    const bool sideways = s.direction == Direction::Horizontal || s.direction == Direction::Both;
    const bool upright = s.direction == Direction::Vertical || s.direction == Direction::Both;
    Vec2 place = before;
    if (sideways) place.x = hold(wanted.x, low.x);
    if (upright) place.y = hold(wanted.y, low.y);
    s.inner->setPosition(place);

    struct Edge {
        Event event;
        bool reached, left;
    };
    const Edge edges[] = {
        {Event::ToTop, upright && wanted.y <= low.y && wanted.y<before.y, wanted.y> low.y},
        {Event::ToBottom, upright && wanted.y >= 0 && wanted.y > before.y, wanted.y < 0},
        {Event::ToLeft, sideways && wanted.x >= 0 && wanted.x > before.x, wanted.x < 0},
        {Event::ToRight, sideways && wanted.x <= low.x && wanted.x<before.x, wanted.x> low.x}};
    Ref<ScrollView> alive(this);
    for (int i = 0; i < 4; ++i) {
        if (edges[i].left) s.told[i] = false;
        if (!edges[i].reached || s.told[i]) continue;
        s.told[i] = true;
        tell(edges[i].event);
    }
    if (!(place == before)) tell(Event::Scrolling);
}

void ScrollView::stopMoving() {
    Scrolling& s = *scrolling_;
    s.motion = Scrolling::Motion::None;
    s.speed = {};
    // A finger that still drags goes on from the new place.
    if (s.finger != -1) s.motion = Scrolling::Motion::Dragging;
    s.wanted = s.lastPosition = innerPosition();
}

void ScrollView::comeToRest() {
    scrolling_->motion = Scrolling::Motion::None;
    scrolling_->speed = {};
    if (components().empty()) unscheduleUpdate();
    if (std::exchange(scrolling_->stirred, false)) tell(Event::Ended);
}

void ScrollView::update(float dt) {
    Panel::update(dt);
    Scrolling& s = *scrolling_;
    // Also when code has placed the content while it was still moving, as a list does for new rows.
    if (s.motion == Scrolling::Motion::None) return comeToRest();
    if (dt <= 0) return;
    if (s.motion == Scrolling::Motion::Dragging) {
        // The speed of the last few frames, so that a finger that stops before it lifts stops all.
        const Vec2 now = innerPosition();
        const float share = 1 - std::exp(-dt * 30);
        s.speed += ((now - s.lastPosition) * (1 / dt) - s.speed) * share;
        s.lastPosition = now;
        return;
    }

    const Vec2 low = lowest();
    const Vec2 now = innerPosition();
    const Vec2 inside{clampTo(now.x, low.x, 0), clampTo(now.y, low.y, 0)};
    const bool beyondX = now.x != inside.x, beyondY = now.y != inside.y;
    const float friction = std::pow(kFriction, dt);
    const float spring = std::exp(-kSpring * dt);
    s.speed = {s.speed.x * (beyondX ? spring * spring : friction),
               s.speed.y * (beyondY ? spring * spring : friction)};
    Vec2 next = now + s.speed * dt;
    if (beyondX) next.x = inside.x + (next.x - inside.x) * spring;
    if (beyondY) next.y = inside.y + (next.y - inside.y) * spring;
    const bool slow = std::abs(s.speed.x) < kRest && std::abs(s.speed.y) < kRest;
    if (slow && next.distance({clampTo(next.x, low.x, 0), clampTo(next.y, low.y, 0)}) < 0.5f) {
        s.inner->setPosition(clampTo(next.x, low.x, 0), clampTo(next.y, low.y, 0));
        return comeToRest();
    }
    if (beyondX || beyondY) {
        s.inner->setPosition(next);  // on the way back no edge is reached anew
        return;
    }
    moveTo(next, false);
    if (!s.bounces) {
        if (innerPosition().x != next.x) s.speed.x = 0;
        if (innerPosition().y != next.y) s.speed.y = 0;
    }
}

// A thin bar at the side tells where in the content one is.
void ScrollView::visit(Canvas& canvas, const Transform& parentToWorld) {
    Panel::visit(canvas, parentToWorld);
    const Size view = size(), inner = innerSize();
    if (!isVisible() || !scrolling_->showsBar || inner.height <= view.height + 1 ||
        scrolling_->direction == Direction::Horizontal)
        return;
    const float length = std::max(24.f, view.height * view.height / inner.height);
    const float way = clampTo(innerPosition().y / lowest().y, 0, 1);  // 1 = at the top
    const Rect bar(view.width - 8, 4 + way * (view.height - 8 - length), 4, length);
    const Transform world = parentToWorld * transformToParent();
    const Color4 color(255, 255, 255, static_cast<uint8_t>(90 * displayedOpacity() / 255));
    canvas.quad(nullptr, {{world.apply({bar.minX(), bar.minY()}), {0, 0}, color},
                          {world.apply({bar.maxX(), bar.minY()}), {1, 0}, color},
                          {world.apply({bar.minX(), bar.maxY()}), {0, 1}, color},
                          {world.apply({bar.maxX(), bar.maxY()}), {1, 1}, color}});
}

}  // namespace engine
