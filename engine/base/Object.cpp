#include "engine/base/Object.h"

#include <cstdlib>
#include <cstring>
#include <new>
#include <vector>

namespace engine {

namespace {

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
    if (--references_ == 0) delete this;
}

void Object::autorelease() {
    waiting().push_back(this);
}

Object::Life* Object::life() {
    if (!life_) life_ = new Life{this, 0};
    return life_;
}

Object::~Object() {
    if (!life_) return;
    life_->object = nullptr;
    if (life_->handles == 0) delete life_;
}

void pool::drain() {
    auto& objects = waiting();
    std::vector<Object*> batch;
    while (!objects.empty()) {
        batch.clear();
        batch.swap(objects);
        for (Object* object : batch) object->release();
    }
}

}  // namespace engine
