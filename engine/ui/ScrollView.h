#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Widgets.h"

namespace engine {

// A window onto a larger inner container. Adding, listing and removing children means the
// container's. After either size is set, the inner one is at least the view's own and the top left
// corner shows.
class ScrollView : public Panel {
public:
    enum class Direction { None = 0, Vertical = 1, Horizontal = 2, Both = 3 };
    enum class Event { ToTop, ToBottom, ToLeft, ToRight, Scrolling, Ended };

    static ScrollView* create() { return engine::create<ScrollView>(); }
    bool init() override;
    void onEnter() override;

    void setDirection(Direction direction);
    Direction direction() const;
    void setBounces(bool bounces);
    void setHasInertia(bool inertia);
    void setShowsBar(bool shows);
    Size innerSize() const;
    void setInnerSize(Size size);
    Panel* innerContainer() const;
    Vec2 innerPosition() const;
    void setInnerPosition(Vec2 position);
    void jumpToTop();
    void jumpToBottom();
    void jumpToLeft();
    void jumpToTopLeft();
    void jumpToPercentVertical(float percent);
    void setScrollHandler(std::function<void(ScrollView*, Event)> handler);
    void setSize(Size size) override;
    void visit(Canvas& canvas, const Transform& parentToWorld) override;

    void addChild(Node* child) override;
    void addChild(Node* child, int z) override;
    void addChild(Node* child, int z, const std::string& name) override;
    void removeChild(Node* child) override;
    void removeAllChildren() override;
    std::vector<Ref<Node>> children() const override;
    int childCount() const override;
    Node* childByName(std::string_view name) const override;

    // A finger that presses a widget inside is told to the view as well.
    virtual void childTouched(Widget* child, TouchPhase phase, const Touch& touch);
    // How far a finger may stray before a press on `child` is a drag.
    virtual float dragLimit(const Widget* child) const;

protected:
    ScrollView();
    ~ScrollView() override;
    template <class T, class... Arguments>
    friend T* create(Arguments&&...);
    bool touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override;
    void touchLost(const Touch& touch) override;
    void update(float dt) override;

private:
    Vec2 lowest() const;
    void drag(TouchPhase phase, const Touch& touch);
    void moveTo(Vec2 wanted, bool pulled);
    void stopMoving();
    void comeToRest();
    void tell(Event event);

    struct Scrolling;
    Scrolling* scrolling_;
};

// Rows one below another (or side by side).
class ListView : public ScrollView {
public:
    static ListView* create() { return engine::create<ListView>(); }
    bool init() override;

    void append(Widget* row);
    void insert(Widget* row, int index);
    void removeRow(int index);
    void removeAllRows();
    Widget* row(int index) const;  // null beyond the ends
    int rowCount() const;
    std::vector<Widget*> rows() const;
    int indexOf(const Widget* row) const;
    void setMargin(float margin);  // between rows
    float margin() const;
    // Set when a touch begins on a row; -1 before that and after all rows were removed.
    int selection() const;
    void setSelectionHandler(std::function<void(ListView*, int index)> handler);  // for a tap only
    // Brings a point of the row (fractions of its size) to a point of the view (fractions of its
    // size).
    void jumpToRow(int index, Vec2 inView, Vec2 inRow);
    void layOut();  // now, instead of before the next frame

    void removeAllChildren() override;
    void setSize(Size size) override;
    void onEnter() override;
    void childTouched(Widget* child, TouchPhase phase, const Touch& touch) override;
    float dragLimit(const Widget* child) const override;

protected:
    ListView();
    ~ListView() override;
    template <class T, class... Arguments>
    friend T* create(Arguments&&...);
    bool touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void tapped() override;

private:
    void layOutSoon();
    void keepOnlyLiving() const;
    int rowAt(Vec2 world) const;
    int rowAround(const Node* node) const;
    void tellSelection();

    struct Rows;
    Rows* rows_;
};

// A list whose rows are pages; only panels can be one.
class PageView : public ListView {
public:
    static PageView* create() { return engine::create<PageView>(); }
};

}  // namespace engine
