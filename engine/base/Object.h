#pragma once

#include <cstddef>
#include <type_traits>
#include <utility>

// Everything that is shared and counted: nodes, components, actions, requests, item makers.
// Main thread only.
//
// An object is born with one reference that the pool holds ("autorelease"), and dies when the last
// reference goes. The pool drains at the end of each frame, never inside a call, so whatever a call
// creates or removes stays whole until that call has returned.
namespace engine {

class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    void retain() { ++references_; }
    // Destroys the object with the last reference.
    void release();
    // Hands one reference to the pool, which gives it back at the end of the frame.
    void autorelease();
    int references() const { return references_; }

    // Memory comes zeroed, so every field that a constructor leaves alone is 0.
    static void* operator new(std::size_t size);
    static void operator delete(void* memory);

    // A small block that outlives the object, shared by it and all weak handles to it. The last of
    // them deletes it: handles may go inside the object's destructor.
    struct Life {
        Object* object;
        int handles;
    };
    Life* life();

protected:
    virtual ~Object();
    // Runs once, right before the object is destroyed, while it is still whole: the last chance to
    // take a reference for the length of a call. A node cleans up here.
    virtual void lastReferenceGone() {}

private:
    int references_ = 1;
    Life* life_ = nullptr;
};

// The pool of references to give back later.
namespace pool {
// Gives references back until none is left, also those added meanwhile.
void drain();
}  // namespace pool

// Owns a reference.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) {
        if (object_) object_->retain();
    }
    Ref(const Ref& other) : Ref(other.object_) {}
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(other.get()) {}
    ~Ref() {
        if (object_) object_->release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    explicit operator bool() const { return object_ != nullptr; }
    operator T*() const { return object_; }

private:
    T* object_ = nullptr;
};

// For everything that answers later: null once the object is gone. Main thread only, but a worker
// may carry one along.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(T* object) : object_(object), life_(object ? object->life() : nullptr) {
        if (life_) ++life_->handles;
    }
    Weak(const Weak& other) : object_(other.object_), life_(other.life_) {
        if (life_) ++life_->handles;
    }
    Weak(Weak&& other) noexcept
        : object_(std::exchange(other.object_, nullptr)),
          life_(std::exchange(other.life_, nullptr)) {}
    ~Weak() { drop(); }
    Weak& operator=(Weak other) noexcept {
        std::swap(object_, other.object_);
        std::swap(life_, other.life_);
        return *this;
    }

    T* get() const { return life_ && life_->object ? object_ : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    void drop() {
        if (life_ && --life_->handles == 0) delete life_;
        life_ = nullptr;
    }

    T* object_ = nullptr;
    Object::Life* life_ = nullptr;
};

// Allocates, constructs, initialises with `init(arguments...)` and hands the object to the pool.
// Null when `init` says false.
template <class T, class... Arguments>
T* create(Arguments&&... arguments) {
    T* object = new T();
    object->autorelease();
    if (!object->init(std::forward<Arguments>(arguments)...)) return nullptr;
    return object;
}

}  // namespace engine
