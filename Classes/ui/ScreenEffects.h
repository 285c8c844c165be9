#pragma once

#include "app/GameComponent.h"
#include "engine/draw/Sprite.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"

// A bright picture over the whole stage that flashes or tints it ("screen.fx").
class ScreenFlareEffect : public engine::Component {
public:
    static ScreenFlareEffect* create() { return engine::create<ScreenFlareEffect>(); }
    void onAdd() override;
    void onRemove() override;

    void setEffectAction(const engine::ValueMap* color);  // a flash; without a colour white
    void setEffectColor(const engine::ValueMap* color);   // stays
    void reset();
    engine::Sprite* flare() const { return flare_; }

private:
    void setup();
    void addEventListener();
    void setDefalutColorData();
    void light(const engine::ValueMap* color);

    engine::Ref<engine::Sprite> flare_;
    engine::ValueMap white_;
    std::vector<engine::Ref<engine::EventListener>> listeners_;
};

// A spark wherever a finger touches the screen; the touch goes on to whoever it was meant for.
class ScreenTouchEffect : public engine::Component {
public:
    static ScreenTouchEffect* create() { return engine::create<ScreenTouchEffect>(); }
    void onAdd() override;
    void onRemove() override;

    void show(engine::Vec2 position);

private:
    void setup();
    void createTouchArea();
    void setTouchEvent();
    void quiet();

    engine::Ref<engine::Button> area_;
    engine::Ref<engine::Skeleton> spark_;
};
