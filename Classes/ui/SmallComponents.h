#pragma once

#include <any>
#include <functional>
#include <initializer_list>
#include <unordered_map>
#include <vector>

#include "app/GameComponent.h"
#include "engine/draw/Label.h"
#include "engine/draw/Textures.h"

// What stands on the ground and can be hit: drawn the further in front, the lower it stands.
class IDepthSorted {
public:
    virtual ~IDepthSorted() = default;
    virtual bool isDepthSorted() const = 0;  // targetable and not dead
};

// Keeps a fighter among the others by its height on the screen, while the game runs.
class ZOrderComponent : public engine::Component {
public:
    static ZOrderComponent* create() { return engine::create<ZOrderComponent>(); }
    void onAdd() override;
    void update(float dt) override;

private:
    engine::Node* node_ = nullptr;
    IDepthSorted* fighter_ = nullptr;
};

namespace custom::module {

// Unloads textures when it is taken off its node; `serialize` names them.
class TextureRemover : public GameComponent {
public:
    static TextureRemover* create() { return engine::create<TextureRemover>(); }
    bool serialize(void* texture) override;
    void onRemove() override;

private:
    std::vector<engine::Texture*> textures_;  // only compared with what the cache holds
};

}  // namespace custom::module

namespace UI::Common {

// A time that counts down to nothing or up to a target, ticking as often as its periods say.
class TimeLabel : public engine::Node {
public:
    enum Type { Down = 0, Up = 1 };
    struct TimePeriod {
        float interval;    // seconds between ticks
        int64_t from, to;  // while the value lies here
    };

    static TimeLabel* create() { return engine::create<TimeLabel>(); }
    void onEnter() override;
    void setData(int64_t seconds, Type type, std::initializer_list<TimePeriod> periods);
    void onUpdate(float dt);
    void addCompleteEventHandler(std::function<void()> handler) {
        onComplete_ = std::move(handler);
    }
    void setLabel(float fontSize);
    float current() const { return current_; }

private:
    const TimePeriod* periodOf(const std::vector<TimePeriod>& periods, double value) const;
    void schedule(const TimePeriod& period);
    void showTime();

    engine::Label* label_ = nullptr;
    std::vector<TimePeriod> periods_;
    TimePeriod period_{};
    std::function<void()> onComplete_;
    float target_ = 0, current_ = 0;
    Type type_ = Down;
};

}  // namespace UI::Common

namespace Torvo {

// Values of any type under a key, and flags.
class UiParam {
public:
    enum class DataType : int {};
    using DataFlag = uint32_t;
    using Pair = std::pair<DataType, std::any>;

    UiParam(std::initializer_list<Pair> data) { setData(data); }
    void setData(std::initializer_list<Pair> data);
    void setFlag(DataFlag bits) { flags_ |= bits; }
    void removeFlag(DataFlag bits) { flags_ &= ~bits; }
    DataFlag getFlag() const { return flags_; }
    const std::unordered_map<DataType, std::any>& getParamMap() const { return values_; }

private:
    std::unordered_map<DataType, std::any> values_;
    DataFlag flags_ = 0;
};

}  // namespace Torvo
