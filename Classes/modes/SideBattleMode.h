#pragma once

#include "modes/SideHud.h"
#include "modes/SideLineup.h"
#include "play/PlayMode.h"
#include "tables/SideBattleData.h"

// One run of a side battle, from the closed door to the way back. Everything that belongs to it
// lives and goes with it, so that the next run begins clean, however this one was left.
class SideBattleMode : public PlayMode {
public:
    static SideBattleMode* create(const SideBattleKind& kind) {
        return engine::create<SideBattleMode>(kind);
    }
    using PlayMode::init;
    bool init(const SideBattleKind& kind);
    ~SideBattleMode() override;
    static SideBattleMode* current();  // null on the road

    void onAdd() override;
    void onRemove() override;
    void end() override { decide(Outcome::GivenUp); }

    void blow(const BigInteger& damage);  // a monster was struck
    Outcome decide(Outcome outcome);      // the first one counts; gives what holds
    // To the road. False while the enemies still go; later calls change nothing.
    bool leave();

    const SideBattleKind& kind() const { return *kind_; }
    const DB::TSideBattleData& battle() const { return battle_; }
    float clearSeconds() const;  // of the game's time

private:
    void prepare(const DB::TSideBattleData* battle);
    void turnBack();
    void openDoor();
    void begin();
    void report();
    // A step that comes later, unless the run has gone by then.
    template <class Call>
    std::function<void()> ifStillHere(Call call);

    enum class State { Waits, Playing, Over, Leaving } state_ = State::Waits;
    const SideBattleKind* kind_ = nullptr;
    DB::TSideBattleData battle_;
    Outcome outcome_ = Outcome::GivenUp;
    engine::Weak<SideHud> hud_;
    SideParty party_;
    SideWave wave_;
    bool hasBegun_ = false;   // until then it holds the battle
    bool enemiesGo_ = false;  // they still fade
    bool victoryShown_ = false;
};

// Names the makers of lairs and of the day's dungeon.
void registerSideBattles();
