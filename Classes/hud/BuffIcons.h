#pragma once

#include <string>

#include "engine/ui/Widgets.h"

class BuffTimerObject;
class ContainerDelegate;
namespace engine {
class Skeleton;
}
namespace DB {
struct TEventBuffData;
}

// The player's switch for one of the timed buffs, with the time that is left: grey while it is off.
// A tap that can't switch says why. The buff itself counts in the stage's timers.
class NormalBuffObject : public engine::Node {
public:
    struct Kind {
        int buff;  // the timer's id
        const char* icon;
        const char *on, *off;  // what a tap says
    };
    static const Kind kKinds[3];  // double speed, automatic taps, automatic skills

    static NormalBuffObject* create(const Kind& kind) {
        return engine::create<NormalBuffObject>(kind);
    }
    using Node::init;
    bool init(const Kind& kind);

private:
    enum class Tap { Switches, Explains, Nothing };
    BuffTimerObject* timer() const;
    void updateUI();
    void show(bool coloured, Tap tap, const std::string& time);
    void tapped();
    void reverse();
    void showNotification();

    const Kind* kind_ = nullptr;
    engine::ImageView* icon_ = nullptr;
    engine::Text* time_ = nullptr;
    engine::Skeleton* press_ = nullptr;
    Tap tap_ = Tap::Nothing;
    bool coloured_ = true;
    bool locked_ = false;  // just switched
};

// The bonus of one weekday; a tap explains it.
class EventBuffObject : public engine::Node {
public:
    static EventBuffObject* create(const DB::TEventBuffData& bonus) {
        return engine::create<EventBuffObject>(bonus);
    }
    using Node::init;
    bool init(const DB::TEventBuffData& bonus);

private:
    void showTip();
    const DB::TEventBuffData* bonus_ = nullptr;
};

// Keeps the icon of today's bonus in the column, and changes it with the server's day.
class EventBuffContainer : public engine::Node {
public:
    static EventBuffContainer* create() { return engine::create<EventBuffContainer>(); }
    bool init() override;
    void setDelegate(ContainerDelegate* column) { column_ = column; }
    void onEnter() override;

private:
    void showToday();
    void showDay(int weekday);

    ContainerDelegate* column_ = nullptr;  // the parent
    engine::Weak<engine::Node> icon_;
    int testDay_ = 0;
};
