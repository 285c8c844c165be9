#pragma once

#include <climits>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Action;
class Canvas;
class Component;
class Scene;
class ShaderProgram;
struct Touch;

// One thing in the scene: it has a place, a look and children, and hooks that tell it about its
// life.
//
// `onEnter` runs when the node comes into the running scene, also inside `addChild` when the parent
// is there already; the base call enters the children. `onExit` is its mirror. `onEnterFinished`
// follows once for every entered node. What is removed is never destroyed there and then.
class Node : public Object {
public:
    static Node* create() { return engine::create<Node>(); }

    // --- hooks: override and call the base ---
    virtual bool init() { return true; }
    virtual void onEnter();
    virtual void onEnterFinished();
    virtual void onExit();
    virtual void update(float dt);  // passes dt to the components
    // Hold and go on with the node's own updates and actions; children only where a class passes it
    // on.
    virtual void pause();
    virtual void resume();
    bool isPaused() const;
    bool isRunning() const;  // in the running scene, entered

    // --- family ---
    // An add without z keeps the child's own z, one without name its own name. The shorter calls
    // run the longest one.
    virtual void addChild(Node* child);
    virtual void addChild(Node* child, int z);
    virtual void addChild(Node* child, int z, const std::string& name);
    virtual void removeChild(Node* child);
    void removeChildByName(std::string_view name);
    virtual void removeAllChildren();
    void removeFromParent();
    Node* parent() const;
    // In drawing order: by z, equals in order of arrival. A copy, safe to walk while hooks run.
    virtual std::vector<Ref<Node>> children() const;
    virtual int childCount() const;
    virtual Node* childByName(std::string_view name) const;
    template <class T>
    T* childByName(std::string_view name) const {
        return dynamic_cast<T*>(childByName(name));
    }
    Node* childByTag(int tag) const;
    // Deep: all direct children first, then into each child in order; the first hit wins.
    Node* find(std::string_view name) const;
    template <class T>
    T* find(std::string_view name) const {
        return dynamic_cast<T*>(find(name));
    }

    // --- plain properties ---
    const std::string& name() const;
    void setName(std::string_view name);
    int tag() const;  // -1 at first
    void setTag(int tag);
    void* userData() const;  // not owned
    void setUserData(void* data);
    Object* userObject() const;  // owned
    void setUserObject(Object* object);

    Vec2 position() const;
    virtual void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    void setPositionX(float x) { setPosition(Vec2{x, position().y}); }
    void setPositionY(float y) { setPosition(Vec2{position().x, y}); }
    // As fractions of the parent's size, taken once.
    void setPositionFraction(Vec2 fraction);
    Vec2 anchor() const;  // fractions of the size
    virtual void setAnchor(Vec2 anchor);
    bool ignoresAnchor() const;  // then the lower left corner sits at the position
    void setIgnoresAnchor(bool ignores);
    virtual Size size() const;
    virtual void setSize(Size size);
    // Runs when the node has been added to a parent, and when the parent's size has changed.
    virtual void parentResized(Size) {}
    float scaleX() const;
    float scaleY() const;
    float scale() const { return scaleX(); }
    virtual void setScaleX(float scale);
    virtual void setScaleY(float scale);
    void setScale(float scale) { setScaleX(scale), setScaleY(scale); }
    void setScale(float x, float y) { setScaleX(x), setScaleY(y); }
    float rotation() const;  // degrees, clockwise
    void setRotation(float degrees);
    bool isVisible() const;
    virtual void setVisible(bool visible);
    int z() const;
    void setZ(int z);  // any int; later arrivals draw on top of equals
    uint8_t opacity() const;
    virtual void setOpacity(uint8_t opacity);
    Color3 color() const;
    virtual void setColor(Color3 color);
    bool cascadesOpacity() const;  // whether children take part in the node's opacity
    void setCascadesOpacity(bool cascades);
    bool cascadesColor() const;
    virtual void setCascadesColor(bool cascades);
    // With the ancestors' share.
    uint8_t displayedOpacity() const;
    Color3 displayedColor() const;
    // An extra shift on top of the position, for shakes.
    Vec2 additionalTranslation() const;
    void setAdditionalTranslation(Vec2 shift);

    // --- spaces ---
    Rect boundingBox() const;  // in the parent's space, at the current scale
    Transform transformToParent() const;
    Transform transformToWorld() const;
    Vec2 toNodeSpace(Vec2 world) const;
    Vec2 toWorldSpace(Vec2 local) const;
    // The node's box holds the point, it and its ancestors are visible, and no clipping ancestor
    // hides the point.
    virtual bool isHit(Vec2 world) const;
    virtual bool clipsChildren() const { return false; }

    // --- actions ---
    Action* runAction(Action* action);  // begins in the next pass over the actions
    void stopAction(Action* action);
    void stopActionByTag(int tag);
    void stopAllActions();  // this node's only
    Action* actionByTag(int tag) const;
    int actionCount() const;

    // --- per-frame updates ---
    void scheduleUpdate();
    void unscheduleUpdate();

    // --- components ---
    bool addComponent(Component* component);
    bool removeComponent(Component* component);
    bool removeComponent(std::string_view name);
    void removeAllComponents();
    Component* component(std::string_view name) const;  // the first of that name
    template <class T>
    T* component(std::string_view name) const {
        return dynamic_cast<T*>(component(name));
    }
    std::vector<Ref<Component>> components() const;

    // --- drawing ---
    // Of the node's own picture, not of its children; null = the standard program.
    virtual void setShader(ShaderProgram*) {}
    // Draws the node itself, without its children. `toWorld` is the node's transform.
    virtual void draw(Canvas& canvas, const Transform& toWorld);
    // Draws the node and its children; overridden by what changes how children are drawn.
    virtual void visit(Canvas& canvas, const Transform& parentToWorld);

    // One line for a printed tree: kind, name, place, text.
    virtual std::string describe() const;

protected:
    Node();
    ~Node() override;
    void lastReferenceGone() override;
    template <class T, class... Arguments>
    friend T* create(Arguments&&...);

private:
    friend class ActionRunner;
    friend class Director;
    friend class Events;
    friend class Scheduler;
    friend class Touches;
    struct State;
    State* state_;
};

// A node over the whole window, with handlers for touches that a subclass may register for.
// Its anchor is the middle but ignored: the lower left corner sits at the position.
class Layer : public Node {
public:
    static Layer* create() { return engine::create<Layer>(); }
    bool init() override;
    virtual bool onTouchBegan(const Touch& touch);
    virtual void onTouchMoved(const Touch& touch);
    virtual void onTouchEnded(const Touch& touch);
    virtual void onTouchCancelled(const Touch& touch);
};

// A layer filled with one colour.
class ColorLayer : public Layer {
public:
    static ColorLayer* create(Color4 color) { return engine::create<ColorLayer>(color); }
    static ColorLayer* create(Color4 color, Size size) {
        return engine::create<ColorLayer>(color, size);
    }
    using Layer::init;
    bool init(Color4 color);
    bool init(Color4 color, Size size);
    void draw(Canvas& canvas, const Transform& toWorld) override;
};

// The root of a tree; one scene runs at a time.
class Scene : public Node {
public:
    static Scene* create() { return engine::create<Scene>(); }
    bool init() override;
};

}  // namespace engine
