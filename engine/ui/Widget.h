#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/scene/Touches.h"

namespace engine {

class ScrollView;

// Where a widget's picture comes from.
enum class PictureKind { File = 0, Frame = 1 };
enum class TouchPhase { Began = 0, Moved = 1, Ended = 2, Cancelled = 3 };

// A node that fingers can press. Its anchor is the middle.
//
// `enabled` says whether it takes part, `bright` how it looks: not bright is the disabled look,
// which may still take touches. "Ended" comes only for a release on the widget; inside a scrolling
// view a finger that strayed too far ends as cancelled. A widget that is removed, hidden or
// switched off gets no more calls.
class Widget : public Node {
public:
    using TouchHandler = std::function<void(Widget* sender, TouchPhase phase)>;
    using ClickHandler = std::function<void(Widget* sender)>;

    bool init() override;
    void onEnter() override;
    void onExit() override;

    // One slot: a new handler replaces the old one.
    void setTouchHandler(TouchHandler handler);
    void setClickHandler(
        ClickHandler handler);  // beside the touch handler, for a release on the widget
    bool takesTouches() const;
    void setTakesTouches(bool takes);
    bool swallowsTouches() const;
    void setSwallowsTouches(bool swallows);
    Vec2 touchBeganPosition() const;  // in the world
    Vec2 touchEndedPosition() const;

    bool isEnabled() const;
    virtual void setEnabled(bool enabled);
    bool isBright() const;
    virtual void setBright(bool bright);
    void setVisible(bool visible) override;
    bool isHighlighted() const;
    void setHighlighted(bool highlighted);

    // Off: the widget keeps its size whatever picture it loads.
    void setAdaptsToPicture(bool adapts);
    bool adaptsToPicture() const;
    void setSize(Size size) override;
    void setPosition(Vec2 position) override;
    using Node::setPosition;
    // As fractions of the parent's size, followed when that changes, until points are set again.
    void setSizeFraction(Vec2 fraction);
    void setPlaceFraction(Vec2 fraction);
    bool followsParent() const;
    void parentResized(Size parent) override;

    void setFlippedX(bool flipped);
    void setFlippedY(bool flipped);
    bool isFlippedX() const;
    bool isFlippedY() const;
    void setColor(Color3 color) override;
    void setCascadesColor(bool cascades) override;

    // Without the parts that the widget itself is made of.
    std::vector<Ref<Node>> children() const override;
    int childCount() const override;
    void removeChild(Node* child) override;
    void removeAllChildren() override;

protected:
    Widget();
    ~Widget() override;
    template <class T, class... Arguments>
    friend T* create(Arguments&&...);
    // The touch as it goes through the widget; scrolling views and text fields build on them.
    virtual bool touchBegan(const Touch& touch);
    virtual void touchMoved(const Touch& touch);
    virtual void touchEnded(const Touch& touch);
    virtual void touchCancelled(const Touch& touch);
    // The widget went away or was switched off under the finger; nothing more comes of it.
    virtual void touchLost(const Touch&) {}
    // Pressed and released: before the handlers hear of it.
    virtual void tapped() {}
    // The look has changed; each swaps it at once.
    virtual void onPressStateChangedToNormal() {}
    virtual void onPressStateChangedToPressed() {}
    virtual void onPressStateChangedToDisabled() {}
    void showState();  // runs the hook of the look that holds now
    // A picture or label that the widget is made of: drawn below its children.
    void addPart(Node* part);
    // A picture of this size was loaded.
    void adaptTo(Size picture);
    bool sizedByHand_ = false;
    ScrollView* scrollingParent() const;  // the nearest around the widget, or null

private:
    void listen();
    void call(TouchPhase phase);
    void letGo(const Touch& touch, bool lifted);
    void dropFingers();
    void tintParts();
    bool isPart(const Node* node) const;
    bool isShown() const;

    struct Touching;
    Touching* touching_;
    std::vector<Node*> parts_;  // children, from the first to the last moment
};

}  // namespace engine
