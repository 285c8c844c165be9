#pragma once

#include <functional>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;

// One finger on the screen, in points, from the lower left; `inView` from the top left.
struct Touch {
    int id = 0;
    Vec2 location;
    Vec2 previous;
    Vec2 start;
    Vec2 delta() const { return location - previous; }
    Vec2 inView() const;
};

// Hears single touches. `began` tells whether the listener claims the touch; only then it hears the
// rest of it. A claim of a listener that swallows ends the walk to those below.
class TouchListener : public Object {
public:
    static TouchListener* create() { return engine::create<TouchListener>(); }
    bool init() { return true; }

    std::function<bool(const Touch&)> began;
    std::function<void(const Touch&)> moved;
    std::function<void(const Touch&)> ended;
    std::function<void(const Touch&)> cancelled;

    bool swallows() const { return swallows_; }
    void setSwallows(bool swallows) { swallows_ = swallows; }
    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }
    TouchListener* clone() const;
    bool isAvailable() const { return static_cast<bool>(began); }

private:
    bool swallows_ = false;
    bool enabled_ = true;
};

enum class Key { Back = 6, Menu = 15, Other = 0 };

// Hands fingers and keys to those who listen: fixed negative priorities first, then by the drawn
// scene, topmost first, children before their parent, then fixed positive ones.
class Touches {
public:
    static Touches& instance();

    void add(TouchListener* listener, Node* node);
    void add(TouchListener* listener, int priority, bool processWide = false);
    void remove(TouchListener* listener);
    void removeAll(Node* node);
    void removeAll();            // spares process-wide ones
    void leftScene(Node* node);  // as for events
    void shutDown();

    // Keys report their release.
    Ref<Object> addKeyListener(Node* node, std::function<void(Key)> released);
    Ref<Object> addKeyListener(int priority, std::function<void(Key)> released,
                               bool processWide = false);
    void removeKeyListener(Object* listener);

    // Whether, at this point, a node that takes and swallows touches is drawn above `node`.
    bool isCovered(const Node* node, Vec2 world) const;

    // The host's side.
    void begin(int finger, Vec2 location);
    void move(int finger, Vec2 location);
    void end(int finger, Vec2 location);
    void cancelAll();
    void keyReleased(Key key);
    // Characters and deletions for the text field that has the keyboard.
    void text(const std::string& characters);
    void deleteBackward();

private:
    Touches();
    ~Touches();
    struct State;
    State* state_;
};

}  // namespace engine
