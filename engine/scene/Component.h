#pragma once

#include <string>

#include "engine/base/Object.h"

namespace engine {

class Node;

// A part that gives its node one more ability. `onAdd` runs inside the add, after name and owner
// are set; `onRemove` when it is removed or when its owner is cleaned up, while the owner is still
// whole.
class Component : public Object {
public:
    static Component* create() { return engine::create<Component>(); }
    virtual bool init() { return true; }

    virtual void onAdd() {}
    virtual void onRemove() {}
    virtual void onEnter() {}
    virtual void onExit() {}
    virtual void update(float) {}
    // A message from another part; what it points to is agreed between the two.
    virtual bool serialize(void*) { return true; }

    const std::string& name() const { return name_; }
    void setName(const std::string& name) { name_ = name; }
    Node* owner() const { return owner_; }
    bool isEnabled() const { return enabled_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }

protected:
    Component() = default;
    template <class T, class... Arguments>
    friend T* create(Arguments&&...);

private:
    friend class Node;
    std::string name_;
    Node* owner_ = nullptr;
    bool enabled_ = true;
    bool entered_ = false;  // `onEnter` has run, `onExit` has not
    bool leaving_ = false;  // `onRemove` has been called
};

}  // namespace engine
