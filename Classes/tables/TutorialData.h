#pragma once

#include <map>

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// A step of the tutorial.
struct TTutorialData {
    int Id = 0;
    int16_t Stage = 0, Zone = 0;
    bool completed = false;
    std::string Tutorial;     // what runs it
    std::string Description;  // text ids, joined by commas
};

// How far the player is with the tutorial: the server keeps the number of the last step.
class TutorialData : public UnitData {
public:
    TutorialData();
    static TutorialData* get() { return typed<TutorialData>(Type::TutorialData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    TTutorialData* step(int id);
    std::vector<TTutorialData*> openSteps(int stage);  // that a stage begins with
    // Those that bring a hero, and whose stage lies behind this one.
    std::vector<TTutorialData*> passedJoinings(int zone, int stage);
    // There is such a step, and it is not done.
    bool isOpen(int id) {
        const TTutorialData* found = step(id);
        return found && !found->completed;
    }
    // The server has told how far the player is.
    bool isKnown() const { return known_; }

    // Here and now; the server hears of it by `report`, and that the player skips them by `skip`.
    bool complete(int id);  // false for an unknown one
    void completeAll();     // that can be skipped
    using Then = std::function<void()>;
    void report(int id, Then done);
    void skip(Then done);
    // The hero whom a lesson has brought or moved.
    void reportHero(int heroId, int state, int position, Then done);
    // He joins, and the lesson that brings him is done. Both are written down before either leaves:
    // a number that arrived without its hero would lose him for good.
    void reportJoining(int heroId, int state, int position, int lesson);
    // The first lessons are over: the knight grows, and an hour of double speed comes with them.
    void reportSeries(bool bringsGift, Then done);

private:
    void completeUpTo(int last);
    void tell(int request, const engine::ValueMap& parameters, Then done);
    int syncProgress(const JsonValue& list);

    std::map<int, TTutorialData> steps_;
    bool known_ = false;
};

}  // namespace DB
