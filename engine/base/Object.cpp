#include "engine/base/Object.h"

#include <cstdlib>
#include <cstring>
#include <new>
#include <vector>

namespace engine {

namespace {

// An object in its destructor counts from here, so that whoever takes and returns a reference
// there does not destroy it again.
constexpr int kDying = 1 << 30;

// Never destroyed: static objects may hand themselves to it while the process ends.
std::vector<Object*>& waiting() {
    static auto* objects = new std::vector<Object*>();
    return *objects;
}

}  // namespace

void* Object::operator new(std::size_t size) {
    void* memory = std::calloc(1, size);
    if (!memory) throw std::bad_alloc();
    return memory;
}

void Object::operator delete(void* memory) {
    std::free(memory);
}

void Object::release() {
    if (references_ > 1) {
        --references_;
        return;
    }
    // The last reference is given back only after the hook, which may take and return others.
    lastReferenceGone();
    if (--references_ > 0) return;
    references_ = kDying;
    if (life_) life_->object = nullptr;  // no handle leads to what is half gone
    delete this;
}

void Object::autorelease() {
    if (references_ < kDying / 2) waiting().push_back(this);
}

Object::Life* Object::life() {
    if (!life_) life_ = new Life{references_ < kDying / 2 ? this : nullptr, 1};
    return life_;
}

Object::~Object() {
    if (!life_) return;
    life_->object = nullptr;
    if (--life_->handles == 0) delete life_;
}

void pool::drain() {
    auto& objects = waiting();
    if (objects.empty()) return;
    static auto* spare = new std::vector<Object*>();  // keeps its memory from frame to frame
    std::vector<Object*> batch = std::move(*spare);
    while (!objects.empty()) {
        batch.clear();
        batch.swap(objects);
        for (Object* object : batch) object->release();
    }
    batch.clear();
    *spare = std::move(batch);
}

}  // namespace engine
