/*
 * Implements the scene tree: a node's family, its life in the running scene, its looks, spaces,
 * components and drawing. A subtree first goes through enter and then through finishEntering.
 * Removal runs the exit hooks in leave, and strip then takes off actions, timers and the listeners
 * bound in the scene; cleanUp takes off the rest at the end. Hooks may change the tree meanwhile,
 * so the walks that call them go over copies with references and check the parent again. A removed
 * child leaves a null gap, which sortChildren closes when the children are not being drawn.
 */
#include <cxxabi.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/actions/ActionRunner.h"
#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Events.h"
#include "engine/scene/NodeState.h"
#include "engine/scene/Touches.h"

namespace engine {

// While true, cleanUp keeps components in place, so their removal hooks do not run; the destructor
// still releases them.
bool Node::State::silent = false;

Node::Node() : state_(new State) {}

Node::~Node() {
    State& s = *state_;
    // Whoever else holds a component or a child must not be left with a pointer to this node.
    for (Component* component : s.components) {
        if (!component) continue;
        component->owner_ = nullptr;
        component->release();
    }
    for (Node* child : s.children) {
        if (!child) continue;
        child->state_->parent = nullptr;
        child->release();
    }
    // What hooks attached while the node was being cleaned up.
    if (!s.actions.empty()) ActionRunner::instance().stopAll(this);
    if (s.uses & State::Events) Events::instance().removeAll(this);
    if (s.uses & State::Touches) Touches::instance().removeAll(this);
    if (s.uses & State::Timers || s.updateSlot >= 0) Scheduler::instance().unscheduleAll(this);
    delete state_;
}

void Node::lastReferenceGone() {
    State::cleanUp(this, false);
}

// --- life ---

void Node::State::enter(Node* node) {
    State& s = of(node);
    if (s.inScene) return;
    // Set before the hook; running is set by the base onEnter. An override that does not call the
    // base leaves running false and the children outside.
    s.inScene = true;
    Ref<Node> alive(node);
    node->onEnter();
    // inScene is gone while running is set: leave ran inside the hook, and the base set running
    // after it. inScene is put back because leave returns at once without it.
    if (s.inScene || !s.running) return;
    // Its own hook took it off before the base entered the children: they leave again.
    s.inScene = true;
    leave(node);
    if (!s.inScene) strip(node);
}

void Node::onEnter() {
    State& s = *state_;
    if (s.running) return;
    // Set first, so that addChild enters a child that a hook adds meanwhile; the copy walked below
    // does not hold it.
    s.running = true;
    // A hook may take off this node, which ends the entering, or a sibling, which is then passed
    // over.
    if (!s.children.empty())
        for (const Ref<Node>& child : s.inOrder())
            if (s.running && child->state_->parent == this) State::enter(child);
    if (s.components.empty()) return;
    // Needed again at each return, since strip unschedules everything.
    scheduleUpdate();
    for (const Ref<Component>& component : components())
        if (s.running && component->owner_ == this) State::enter(*component);
}

void Node::State::finishEntering(Node* node) {
    State& s = of(node);
    if (!s.running || s.finished) return;
    // Set before the hook: a child that onEnterFinished adds then finishes within addChild, and
    // the walk below passes it by.
    s.finished = true;
    Ref<Node> alive(node);
    node->onEnterFinished();
    if (s.children.empty()) return;
    for (const Ref<Node>& child : s.inOrder())
        if (child->state_->parent == node) finishEntering(child);
}

void Node::onEnterFinished() {}

void Node::State::leave(Node* node) {
    State& s = of(node);
    // leaving stops the second round when an exit hook removes its own node: removeChild calls
    // leave again, which returns here, and puts off strip because leaving is set.
    if (!s.inScene || s.leaving) return;
    Ref<Node> alive(node);
    const Node* parent = s.parent;
    s.leaving = true;
    node->onExit();
    s.leaving = false;
    s.inScene = false;
    if (s.parent == parent) return;
    // Taken off by its own exit hook: what the removal left for later.
    strip(node);
    // And what its new parent did.
    if (!s.parent || !of(s.parent).running) return;
    // addChild tried to enter the node under its new parent, but inScene was still set then and
    // enter returned.
    enter(node);
    if (s.parent && of(s.parent).finished) finishEntering(node);
}

void Node::onExit() {
    State& s = *state_;
    if (!s.running) return;
    for (const Ref<Component>& component : components()) State::leave(*component);
    // Exit hooks may add others here; those entered and leave, too.
    for (bool left = !s.children.empty(); left;) {
        // Example: child A's exit hook adds B. This node is still running, so B enters in
        // addChild; the copy of this pass lacks it, and the next pass makes it leave.
        left = false;
        for (const Ref<Node>& child : s.inOrder()) {
            if (child->state_->parent != this || !child->state_->inScene) continue;
            // leave would return at once for it, and left would be set on pass after pass, without
            // end.
            if (child->state_->leaving) continue;
            State::leave(child);
            left = true;
        }
    }
    s.running = false;
    s.finished = false;
}

void Node::State::enter(Component& component) {
    if (std::exchange(component.entered_, true)) return;
    component.onEnter();
}

void Node::State::leave(Component& component) {
    if (!std::exchange(component.entered_, false)) return;
    component.onExit();
}

void Node::State::strip(Node* node) {
    State& s = of(node);
    s.inScene = s.running = s.finished = false;
    if (!s.actions.empty()) ActionRunner::instance().stopAll(node);
    if (s.uses & Timers || s.updateSlot >= 0) Scheduler::instance().unscheduleAll(node);
    if (s.uses & Events) engine::Events::instance().leftScene(node);
    if (s.uses & Touches) engine::Touches::instance().leftScene(node);
    // No hook runs here but the `stop` of actions, which changes no children.
    for (std::size_t i = 0; i < s.children.size(); ++i)
        if (s.children[i]) strip(s.children[i]);
}

void Node::State::cleanUp(Node* node, bool whole) {
    State& s = of(node);
    // Done once, until addChild or addComponent clears the flag. A whole clean-up runs regardless.
    if (s.cleaned && !whole) return;
    s.inScene = s.running = s.finished = false;
    if (!s.actions.empty()) ActionRunner::instance().stopAll(node);
    if (s.uses & Timers || s.updateSlot >= 0) Scheduler::instance().unscheduleAll(node);
    // Unlike strip, this also takes what was bound outside the scene.
    if (s.uses & Events) engine::Events::instance().removeAll(node);
    if (s.uses & Touches) engine::Touches::instance().removeAll(node);
    if (!s.components.empty() && !silent) {
        Ref<Node> alive(node);
        node->removeAllComponents();
    }
    // A child that someone else holds as well counts three and is spared, unless whole is set.
    if (!s.children.empty())
        for (const Ref<Node>& child : s.inOrder())
            // Two references: the parent's and this copy's.
            if (child->state_->parent == node && (whole || child->references() <= 2))
                cleanUp(child, whole);
    // A whole clean-up leaves the flag clear, so that the one at the last reference runs again for
    // what was attached since.
    s.cleaned = !whole;
}

void Node::update(float dt) {
    State& s = *state_;
    if (s.components.empty()) return;
    // Parts may come and go meanwhile: new ones wait a frame, those gone leave a gap.
    ++s.componentWalks;
    const std::size_t count = s.components.size();
    for (std::size_t i = 0; i < count; ++i)
        if (Component* component = s.components[i]; component && component->enabled_) {
            Ref<Component> alive(component);
            component->update(dt);
        }
    // Only the outermost walk closes the gaps; an inner one would shift the slots under the outer
    // index.
    if (--s.componentWalks == 0) std::erase(s.components, nullptr);
}

void Node::pause() {
    state_->paused = true;
}
void Node::resume() {
    state_->paused = false;
}
bool Node::isPaused() const {
    return state_->paused;
}
bool Node::isRunning() const {
    return state_->running;
}

// --- family ---

bool Node::State::isBelow(const Node* a, const Node* b) {
    // Lower z first, then earlier arrival: z 0 with arrival 5 stands before z 1 with arrival 2.
    // Arrivals differ among siblings, so the unstable std::sort gives one fixed order.
    const State &x = of(a), &y = of(b);
    return x.z != y.z ? x.z < y.z : x.arrival < y.arrival;
}

void Node::State::sortChildren() {
    // visit walks by index and raises walks; moving slots then would skip or repeat children.
    if ((gaps == 0 && sorted) || walks) return;
    if (gaps) std::erase(children, nullptr);
    gaps = 0;
    if (!sorted) std::sort(children.begin(), children.end(), isBelow);
    sorted = true;
    // removeChild finds its slot through place, so the numbers must follow when slots move.
    for (std::size_t i = 0; i < children.size(); ++i) of(children[i]).place = i;
}

std::vector<Ref<Node>> Node::State::inOrder() {
    sortChildren();
    std::vector<Ref<Node>> all;
    all.reserve(children.size() - gaps);
    for (Node* child : children)
        if (child) all.emplace_back(child);
    // Not while the children are being drawn.
    if (!sorted) std::sort(all.begin(), all.end(), isBelow);
    return all;
}

void Node::addChild(Node* child) {
    if (child) addChild(child, child->z());
}

void Node::addChild(Node* child, int z) {
    if (child) addChild(child, z, child->name());
}

void Node::addChild(Node* child, int z, const std::string& name) {
    if (!child) return;
    for (const Node* node = this; node; node = node->state_->parent)
        if (node == child) return log::error("A node cannot stand inside itself: %s", name.c_str());
    // The removal from the old parent may drop what was the last other reference to either.
    Ref<Node> alive(child), self(this);
    // Also when that parent is this node: the child is then added anew with the latest arrival.
    if (child->state_->parent) child->removeFromParent();

    State &s = *state_, &c = *child->state_;
    if (c.name != name) c.name = name;
    c.z = z;
    c.parent = this;
    c.arrival = ++s.arrivals;
    c.place = s.children.size();
    s.cleaned = c.cleaned = false;
    // The new child has the latest arrival, so the order holds behind a last child of equal or
    // lower z: 3 after 3 keeps it, 3 after 5 does not. A gap at the end cannot be compared and
    // counts as unsorted.
    if (s.sorted && !s.children.empty()) {
        const Node* last = s.children.back();
        if (!last || last->state_->z > z) s.sorted = false;
    }
    s.children.push_back(child);
    child->retain();
    // Before entering, so that onEnter finds the inherited opacity and color.
    State::refreshLook(child);
    child->parentResized(size());

    if (!s.running || c.parent != this) return;
    State::enter(child);
    // A node that has not finished yet leaves this to its own finishEntering.
    if (s.finished && c.parent == this) State::finishEntering(child);
}

void Node::removeChild(Node* child) {
    if (!child || child->state_->parent != this) return;
    Ref<Node> self(this);
    State::leave(child);
    State &s = *state_, &c = *child->state_;
    if (c.parent != this) return;  // its exit hook was faster
    // With leaving set, the exit hook that removes the child is still on the stack, and leave
    // strips it afterwards.
    if (!c.leaving) State::strip(child);
    s.children[c.place] = nullptr;
    // Closed below when they are more than 32 and over half: 33 among 60 slots are, as 66 > 60; 33
    // among 70 stay.
    ++s.gaps;
    // What was appended since the last sorting keeps its place, so gaps need not be closed at once.
    if (s.gaps > 32 && s.gaps * 2 > s.children.size()) s.sortChildren();
    c.parent = nullptr;
    child->autorelease();
}

void Node::removeChildByName(std::string_view name) {
    removeChild(childByName(name));
}

// Walks a copy: a child that an exit hook adds meanwhile stays.
void Node::removeAllChildren() {
    Ref<Node> self(this);
    for (const Ref<Node>& child : Node::children()) removeChild(child);
}

void Node::removeFromParent() {
    if (state_->parent) state_->parent->removeChild(this);
}

Node* Node::parent() const {
    return state_->parent;
}

std::vector<Ref<Node>> Node::children() const {
    return state_->inOrder();
}

int Node::childCount() const {
    return static_cast<int>(state_->children.size() - state_->gaps);
}

Node* Node::childByName(std::string_view name) const {
    // An empty name does not find the nodes without a name.
    if (name.empty()) return nullptr;
    // Of several with the same name the lowest in the order wins, unless drawing holds the sorting
    // back.
    state_->sortChildren();
    for (Node* child : state_->children)
        if (child && child->state_->name == name) return child;
    return nullptr;
}

Node* Node::childByTag(int tag) const {
    for (const Ref<Node>& child : children())
        if (child->tag() == tag) return child;
    return nullptr;
}

// The direct children come first, then each child's whole subtree in turn: a match deep under the
// first child is found before a grandchild under the second.
Node* Node::find(std::string_view name) const {
    if (Node* child = childByName(name)) return child;
    for (const Node* child : state_->children)
        if (child && !child->state_->children.empty())
            if (Node* found = child->find(name)) return found;
    return nullptr;
}

// --- plain properties ---

const std::string& Node::name() const {
    return state_->name;
}
void Node::setName(std::string_view name) {
    state_->name = name;
}
int Node::tag() const {
    return state_->tag;
}
void Node::setTag(int tag) {
    state_->tag = tag;
}
void* Node::userData() const {
    return state_->userData;
}
void Node::setUserData(void* data) {
    state_->userData = data;
}
Object* Node::userObject() const {
    return state_->userObject;
}
void Node::setUserObject(Object* object) {
    state_->userObject = object;
}

Vec2 Node::position() const {
    return state_->position;
}
void Node::setPosition(Vec2 position) {
    state_->position = position;
}

// The result is stored, not the fraction: (0.5, 1) in a parent of 200 x 100 gives (100, 100) and
// is not worked out again. The window serves when there is no parent.
void Node::setPositionFraction(Vec2 fraction) {
    const Size whole = parent() ? parent()->size() : Director::instance().windowSize();
    setPosition(Vec2{whole.width * fraction.x, whole.height * fraction.y});
}

Vec2 Node::anchor() const {
    return state_->anchor;
}
void Node::setAnchor(Vec2 anchor) {
    state_->anchor = anchor;
}
bool Node::ignoresAnchor() const {
    return state_->ignoresAnchor;
}
void Node::setIgnoresAnchor(bool ignores) {
    state_->ignoresAnchor = ignores;
}

Size Node::size() const {
    return state_->size;
}

void Node::setSize(Size size) {
    if (state_->size == size) return;
    state_->size = size;
    if (state_->children.empty()) return;
    for (const Ref<Node>& child : Node::children())
        if (child->state_->parent == this) child->parentResized(size);
}

float Node::scaleX() const {
    return state_->scaleX;
}
float Node::scaleY() const {
    return state_->scaleY;
}
void Node::setScaleX(float scale) {
    state_->scaleX = scale;
}
void Node::setScaleY(float scale) {
    state_->scaleY = scale;
}
float Node::rotation() const {
    return state_->rotation;
}
void Node::setRotation(float degrees) {
    // The sine and cosine are kept for transformToParent, so they must change together with the
    // rotation.
    if (state_->rotation == degrees) return;
    const float angle = degrees * 0.017453292519943295f;
    state_->rotation = degrees;
    state_->cosine = std::cos(angle);
    state_->sine = std::sin(angle);
}
bool Node::isVisible() const {
    return state_->visible;
}
void Node::setVisible(bool visible) {
    state_->visible = visible;
}
int Node::z() const {
    return state_->z;
}

void Node::setZ(int z) {
    if (state_->z == z) return;
    // arrival stays, so in its new z the node stands among its equals by when it was added.
    state_->z = z;
    if (state_->parent) state_->parent->state_->sorted = false;
}

// --- looks ---

void Node::State::refreshLook(Node* node) {
    State& s = of(node);
    const State* above = s.parent ? s.parent->state_ : nullptr;
    uint8_t opacity = s.opacity;
    // 128 under a displayed 128 shows 128 * 128 / 255 = 64, rounded down; under 255 it stays 128.
    // The product is an int, so it does not overflow.
    if (above && above->cascadesOpacity)
        opacity = static_cast<uint8_t>(opacity * above->displayedOpacity / 255);
    Color3 color = s.color;
    if (above && above->cascadesColor) {
        const Color3 share = above->displayedColor;
        color = {static_cast<uint8_t>(color.r * share.r / 255),
                 static_cast<uint8_t>(color.g * share.g / 255),
                 static_cast<uint8_t>(color.b * share.b / 255)};
    }
    // What the children inherit from here is these two values, so the walk can stop when both
    // stand.
    if (opacity == s.displayedOpacity && color == s.displayedColor) return;
    s.displayedOpacity = opacity;
    s.displayedColor = color;
    if (!s.cascadesOpacity && !s.cascadesColor) return;
    for (Node* child : s.children)
        if (child) refreshLook(child);
}

uint8_t Node::opacity() const {
    return state_->opacity;
}
void Node::setOpacity(uint8_t opacity) {
    if (state_->opacity == opacity) return;
    state_->opacity = opacity;
    State::refreshLook(this);
}
Color3 Node::color() const {
    return state_->color;
}
void Node::setColor(Color3 color) {
    if (state_->color == color) return;
    state_->color = color;
    State::refreshLook(this);
}
bool Node::cascadesOpacity() const {
    return state_->cascadesOpacity;
}
void Node::setCascadesOpacity(bool cascades) {
    if (state_->cascadesOpacity == cascades) return;
    state_->cascadesOpacity = cascades;
    for (Node* child : state_->children)
        if (child) State::refreshLook(child);
}
bool Node::cascadesColor() const {
    return state_->cascadesColor;
}
void Node::setCascadesColor(bool cascades) {
    if (state_->cascadesColor == cascades) return;
    state_->cascadesColor = cascades;
    for (Node* child : state_->children)
        if (child) State::refreshLook(child);
}
uint8_t Node::displayedOpacity() const {
    return state_->displayedOpacity;
}
Color3 Node::displayedColor() const {
    return state_->displayedColor;
}
Vec2 Node::additionalTranslation() const {
    return state_->extra;
}
void Node::setAdditionalTranslation(Vec2 shift) {
    state_->extra = shift;
}

// --- spaces ---

Transform Node::transformToParent() const {
    const State& s = *state_;
    const Size box = size();
    const Vec2 pivot{s.anchor.x * box.width, s.anchor.y * box.height};
    Vec2 at = s.position + s.extra;
    // The position then places the (0, 0) corner of the unturned, unscaled box instead of the
    // anchor. With size 100 x 50, anchor (0.5, 0.5), position (200, 100) and no shift, at becomes
    // (250, 125) and tx, ty are 200, 100; otherwise they are 150, 75.
    if (s.ignoresAnchor) at += pivot;
    // At 90 degrees and scale 1 the x axis (1, 0) turns to (0, -1): clockwise where y points up.
    Transform t{
        s.cosine * s.scaleX, -s.sine * s.scaleX, s.sine * s.scaleY, s.cosine * s.scaleY, 0, 0};
    // Moves the pivot onto at, so that scale and rotation leave that point where it is.
    t.tx = at.x - (t.a * pivot.x + t.c * pivot.y);
    t.ty = at.y - (t.b * pivot.x + t.d * pivot.y);
    return t;
}

Transform Node::transformToWorld() const {
    Transform t = transformToParent();
    for (const Node* node = parent(); node; node = node->parent())
        t = node->transformToParent() * t;
    return t;
}

// In the parent's space and of the node's own box; children that stand out are not counted.
Rect Node::boundingBox() const {
    return transformToParent().apply(Rect{{}, size()});
}
Vec2 Node::toNodeSpace(Vec2 world) const {
    return transformToWorld().inverse().apply(world);
}
Vec2 Node::toWorldSpace(Vec2 local) const {
    return transformToWorld().apply(local);
}

bool Node::isHit(Vec2 world) const {
    for (const Node* node = this; node; node = node->parent()) {
        if (!node->isVisible()) return false;
        // An ancestor's box matters only if it clips, but a hidden ancestor rules out the hit
        // either way.
        if (node != this && !node->clipsChildren()) continue;
        if (!Rect{{}, node->size()}.contains(node->toNodeSpace(world))) return false;
    }
    return true;
}

// --- actions and updates ---

Action* Node::runAction(Action* action) {
    if (action) ActionRunner::instance().run(this, action);
    return action;
}
void Node::stopAction(Action* action) {
    if (action) ActionRunner::instance().stop(this, action);
}
void Node::stopActionByTag(int tag) {
    stopAction(actionByTag(tag));
}
void Node::stopAllActions() {
    if (!state_->actions.empty()) ActionRunner::instance().stopAll(this);
}
Action* Node::actionByTag(int tag) const {
    return ActionRunner::instance().byTag(this, tag);
}
int Node::actionCount() const {
    return static_cast<int>(state_->actions.size());
}

void Node::scheduleUpdate() {
    Scheduler::instance().startUpdate(this);
}
void Node::unscheduleUpdate() {
    Scheduler::instance().stopUpdate(this);
}

// --- components ---

bool Node::addComponent(Component* component) {
    if (!component || component->owner_) return false;
    State& s = *state_;
    Ref<Node> self(this);
    component->retain();
    component->owner_ = this;
    s.cleaned = false;
    // The first component starts the update, as the base update is what drives them.
    if (s.components.empty()) scheduleUpdate();
    s.components.push_back(component);
    component->onAdd();
    if (component->owner_ == this && s.running) State::enter(*component);
    return true;
}

void Node::State::detach(Component& component) {
    // Refuses a second removal from the component's own hooks; drop clears it for a later owner.
    component.leaving_ = true;
    leave(component);
    component.onRemove();
}

void Node::State::drop(Component& component) {
    component.leaving_ = false;
    component.owner_ = nullptr;
    const auto at = std::find(components.begin(), components.end(), &component);
    // update is walking by index then; its outermost walk closes the gap at the end.
    if (componentWalks)
        *at = nullptr;
    else
        components.erase(at);
    component.autorelease();
}

bool Node::removeComponent(Component* component) {
    if (!component || component->owner_ != this || component->leaving_) return false;
    Ref<Node> self(this);
    State::detach(*component);
    state_->drop(*component);
    return true;
}

bool Node::removeComponent(std::string_view name) {
    return removeComponent(component(name));
}

// Two passes over a copy; what a hook adds meanwhile is not removed.
void Node::removeAllComponents() {
    Ref<Node> self(this);
    auto all = components();
    // Whose hook asks for this is on its way already.
    std::erase_if(all, [](const Ref<Component>& component) { return component->leaving_; });
    // Each still finds its siblings when it is told.
    for (const Ref<Component>& component : all)
        if (component->owner_ == this) State::detach(*component);
    for (const Ref<Component>& component : all)
        if (component->owner_ == this) state_->drop(*component);
}

Component* Node::component(std::string_view name) const {
    // Unlike childByName, an empty name matches a component without one.
    for (Component* component : state_->components)
        if (component && component->name_ == name) return component;
    return nullptr;
}

std::vector<Ref<Component>> Node::components() const {
    std::vector<Ref<Component>> all;
    all.reserve(state_->components.size());
    for (Component* component : state_->components)
        if (component) all.emplace_back(component);
    return all;
}

// --- drawing ---

void Node::draw(Canvas&, const Transform&) {}

void Node::visit(Canvas& canvas, const Transform& parentToWorld) {
    State& s = *state_;
    if (!s.visible) return;
    const Transform toWorld = parentToWorld * transformToParent();
    // Before the children, so a child covers its parent whatever its z.
    draw(canvas, toWorld);
    if (s.children.empty()) return;
    s.sortChildren();
    // Drawing may run code that changes the scene, such as a tool's own buttons.
    ++s.walks;
    // The size is read anew: children added meanwhile are drawn at the end, unsorted until the
    // walk is over. Removed ones are null.
    for (std::size_t i = 0; i < s.children.size(); ++i)
        if (Node* child = s.children[i]) child->visit(canvas, toWorld);
    --s.walks;
}

std::string Node::describe() const {
    int failed = 0;
    char* demangled = abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, &failed);
    std::string kind = demangled ? demangled : "Node";
    // __cxa_demangle allocates with malloc; null, its result on failure, is harmless to free.
    std::free(demangled);
    // engine::ColorLayer becomes ColorLayer.
    if (const auto colon = kind.rfind(':'); colon != std::string::npos) kind.erase(0, colon + 1);
    const State& s = *state_;
    std::string line =
        format("%s \"%s\" at %g, %g", kind.c_str(), s.name.c_str(), s.position.x, s.position.y);
    const Size box = size();
    if (box != Size{}) line += format(" size %g x %g", box.width, box.height);
    if (s.scaleX != 1 || s.scaleY != 1) line += format(" scale %g, %g", s.scaleX, s.scaleY);
    if (s.opacity != 255) line += format(" opacity %d", s.opacity);
    if (!s.visible) line += " hidden";
    return line;
}

// --- layers and scenes ---

bool Layer::init() {
    if (!Node::init()) return false;
    // Scales and turns about the centre, while the position places the corner.
    setAnchor({0.5f, 0.5f});
    setIgnoresAnchor(true);
    setSize(Director::instance().windowSize());
    return true;
}

bool Layer::onTouchBegan(const Touch&) {
    return false;
}
void Layer::onTouchMoved(const Touch&) {}
void Layer::onTouchEnded(const Touch&) {}
void Layer::onTouchCancelled(const Touch&) {}

bool ColorLayer::init(Color4 color) {
    return init(color, Director::instance().windowSize());
}

bool ColorLayer::init(Color4 color, Size size) {
    if (!Layer::init()) return false;
    setSize(size);
    setColor({color.r, color.g, color.b});
    // The alpha becomes the node's opacity, so a parent that cascades its own can scale it.
    setOpacity(color.a);
    return true;
}

void ColorLayer::draw(Canvas& canvas, const Transform& toWorld) {
    // Decided before the test for 0: a transparent layer still counts in a mask.
    const uint8_t opacity = canvas.isDrawingMask() ? 255 : displayedOpacity();
    if (opacity == 0) return;
    const Color4 color(displayedColor(), opacity);
    const Size box = size();
    // Row by row, not around the edge: (0, 0), (width, 0), (0, height), (width, height). The
    // second value of the middle pair falls from 1 to 0 as y grows.
    const Canvas::Corner corners[4] = {{toWorld.apply({0, 0}), {0, 1}, color},
                                       {toWorld.apply({box.width, 0}), {1, 1}, color},
                                       {toWorld.apply({0, box.height}), {0, 0}, color},
                                       {toWorld.apply({box.width, box.height}), {1, 0}, color}};
    canvas.quad(nullptr, corners);
}

bool Scene::init() {
    if (!Node::init()) return false;
    setAnchor({0.5f, 0.5f});
    setIgnoresAnchor(true);
    setSize(Director::instance().windowSize());
    return true;
}

}  // namespace engine
