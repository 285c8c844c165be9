#pragma once

#include "battle/GameObject.h"

namespace DB {
struct TBuffData;
}
namespace engine {
class ProgressNode;
}

// A timed effect of the buff table. It sits on its owner as an icon and, while it is on, its stats
// count at a build level. It runs in game seconds and ends by itself; with no time given it stays
// until it is turned off.
class Buff : public engine::Node {
public:
    enum Type { Default = 0, System = 1, Hero = 2 };

    using Node::init;
    virtual bool init(const DB::TBuffData* row);
    void turnOn(GameObject* owner, int level);
    void turnOff();  // it also leaves its owner
    bool isOn() const { return isOn_; }
    float getElapsed() const { return elapsed_; }
    float getDuration() const { return duration_; }

    Type getBuffType() const { return type_; }
    int getBuffID() const;  // of its row
    int getLevel() const { return level_; }
    GameObject* getGameObject() const { return owner_; }
    int getFromID() const { return fromId_; }  // the hero who cast it
    void setFromID(int id) { fromId_ = id; }

    void update(float dt) override;
    void onExit() override;  // the fight is over: no stats stay behind

protected:
    explicit Buff(Type type) : type_(type) {}
    void addIcon(const char* background);
    virtual bool isHeld() const { return false; }  // its time stands still
    virtual void onTimeOver() { turnOff(); }
    virtual void applyStats(int build);

    float duration_ = 0;

private:
    const Type type_;
    const DB::TBuffData* row_ = nullptr;
    GameObject* owner_ = nullptr;  // its parent while it is on
    bool isOn_ = false;
    int level_ = 0, fromId_ = 0;
    float elapsed_ = 0;
};

// Cast by a hero's skill. It waits while the party walks. When the caster's own runs out, it takes
// the copies on the other heroes along; these never end by themselves.
//
// Two heroes may cast the same one. Then its stats count once, at the higher level, until both are
// over.
class HeroBuff : public Buff {
public:
    HeroBuff() : Buff(Hero) {}
    static HeroBuff* create(const DB::TBuffData* row) { return engine::create<HeroBuff>(row); }
    bool init(const DB::TBuffData* row) override;
    void update(float dt) override;

private:
    bool isHeld() const override;
    void onTimeOver() override;

    bool isWalking_ = false;
    engine::ProgressNode* mask_ = nullptr;  // darkens the icon as time runs out
};

// Of the game itself: shown, but it raises no hero's stats.
class SystemBuff : public Buff {
public:
    SystemBuff() : Buff(System) {}
    static SystemBuff* create(const DB::TBuffData* row) { return engine::create<SystemBuff>(row); }
    bool init(const DB::TBuffData* row) override;
};

// Stands in for a type that nobody knows: a picture for a few seconds.
class DefaultBuff : public Buff {
public:
    DefaultBuff() : Buff(Default) {}
    static DefaultBuff* create(const DB::TBuffData* row) {
        return engine::create<DefaultBuff>(row);
    }
    bool init(const DB::TBuffData* row) override;

private:
    void applyStats(int) override {}
};

class BuffFactory {
public:
    static Buff* create(int buffId);  // by its row's type; null without a row
};
