#pragma once

#include "app/Ids.h"
#include "engine/ui/Widgets.h"

class EventMode;
class EventModeManager;
class EventModeProgress;

// The field of a treasure, as large as the screen: who lives there, and what a tap does. Each of
// the three writes its own game; the rest is the same for all of them.
//
// It is alive from the start, and plays from the first tap on. Its end comes once: it is reported
// there and then with what was caught, and the result only shows it.
class EventModeBase : public engine::Panel {
public:
    // By its battle type; null for one that there isn't.
    static EventModeBase* create(const std::string& battleType);
    static bool isKnown(const std::string& battleType);

    void open(EventMode* mode);  // puts it on the screen, to wait for the first tap
    void end();
    void update(float dt) override;

protected:
    explicit EventModeBase(TreasureKind kind) : kind_(kind) {}

    virtual void build() = 0;         // who is there before the first tap
    virtual void tap() = 0;           // at most one in 0.035 s
    virtual void step(float dt) = 0;  // a frame, also before the first tap
    virtual void finish() = 0;        // reports the run and shows how it went

    EventModeManager& run() const;
    bool isPlaying() const { return state_ == Playing; }
    // Nothing is left to do: the run's clock ends it.
    static void done();
    // A flash of light, faint enough not to hurt, behind the field.
    static void flash(engine::Color3 color);

    EventModeProgress* gauge_ = nullptr;  // on top of everybody

private:
    void start();
    void touched();

    TreasureKind kind_;
    enum { Waiting, Playing, Over } state_ = Waiting;
    engine::Weak<EventMode> mode_;
    double nextTap_ = 0;  // by the clock
};
