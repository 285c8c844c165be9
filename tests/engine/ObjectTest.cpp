// Counted objects and the handles to them.
#include <gtest/gtest.h>

#include "engine/base/Object.h"

using namespace engine;

namespace {

struct Dying : Object {
    static Dying* create(std::function<void(Dying*)> whenGone) {
        return engine::create<Dying>(std::move(whenGone));
    }
    bool init(std::function<void(Dying*)> call) {
        whenGone = std::move(call);
        return true;
    }
    ~Dying() override { whenGone(this); }
    std::function<void(Dying*)> whenGone;
};

}  // namespace

// What a destructor calls may look for the object, hold it for a moment, or hand it to the pool.
TEST(Object, CanBeTouchedByItsOwnDestructor) {
    Weak<Dying> handle;
    int deaths = 0;
    Ref<Dying> object = Dying::create([&](Dying* self) {
        ++deaths;
        EXPECT_EQ(handle.get(), nullptr);
        EXPECT_EQ(Weak<Dying>(self).get(), nullptr);
        { const Ref<Dying> moment(self); }
        self->retain();
        self->autorelease();
    });
    pool::drain();
    handle = object.get();
    EXPECT_EQ(handle.get(), object.get());
    object = nullptr;
    EXPECT_EQ(deaths, 1);
    pool::drain();
    EXPECT_EQ(deaths, 1);
    EXPECT_FALSE(handle);
}

// What leaves with the pool may put others into it.
TEST(Object, ThePoolDrainsUntilItIsEmpty) {
    int deaths = 0;
    const auto count = [&](Dying*) { ++deaths; };
    Dying::create([&](Dying*) {
        count(nullptr);
        Dying::create([&](Dying*) {
            count(nullptr);
            Dying::create(count);
        });
    });
    pool::drain();
    EXPECT_EQ(deaths, 3);
}

// A screen owns a button whose handler knows the screen: the handle goes while the screen dies.
TEST(Object, MayOwnTheLastHandleToItself) {
    struct Screen : Object {
        Weak<Screen> self;
    };
    auto* screen = new Screen();
    screen->self = Weak<Screen>(screen);
    const Weak<Screen> other(screen);
    screen->release();
    EXPECT_FALSE(other);
    screen = new Screen();
    screen->self = Weak<Screen>(screen);
    screen->release();
}
