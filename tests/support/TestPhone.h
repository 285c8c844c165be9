#pragma once

#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/scene/Node.h"
#include "engine/scene/Touches.h"

// A phone for tests: a running scene of 720 x 1280 points that nobody sees, and fingers to touch
// it.
class TestPhone {
public:
    TestPhone() {
        engine::clock::startStepped(1'700'000'000);
        auto& director = engine::Director::instance();
        director.createView("test", {720, 1280});
        director.setDesign({720, 1280}, engine::Director::Fit::FixedWidth);
        scene_ = engine::Scene::create();
        director.replaceScene(scene_);
        frames(1);
    }

    engine::Scene* scene() const { return scene_; }

    template <class T>
    T* add(T* node, engine::Vec2 position = {}, int z = 0) const {
        node->setPosition(position);
        scene_->addChild(node, z);
        return node;
    }

    void frames(int count, double seconds = 1.0 / 60) const {
        for (int i = 0; i < count; ++i) {
            engine::clock::advance(seconds);
            engine::Director::instance().frame(static_cast<float>(seconds));
        }
    }

    void press(engine::Vec2 at, int finger = 0) const {
        engine::Touches::instance().begin(finger, at);
        frames(1);
    }
    void move(engine::Vec2 to, int finger = 0) const {
        engine::Touches::instance().move(finger, to);
        frames(1);
    }
    void lift(engine::Vec2 at, int finger = 0) const {
        engine::Touches::instance().end(finger, at);
        frames(1);
    }
    void tap(engine::Vec2 at, int finger = 0) const {
        press(at, finger);
        lift(at, finger);
    }
    void drag(engine::Vec2 from, engine::Vec2 to, int steps = 8) const {
        press(from);
        for (int i = 1; i <= steps; ++i)
            move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
        lift(to);
    }

private:
    engine::Ref<engine::Scene> scene_;
};
