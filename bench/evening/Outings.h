#pragma once

#include <map>
#include <vector>

#include "app/Ids.h"
#include "engine/base/Object.h"

// Where the player of an evening goes besides the road: to masters' lairs, to the treasures and to
// the dungeon of the day. He chooses as somebody does who knows their pages, fights and taps there
// himself, and remembers how it went.
class Outings : public engine::Object {
public:
    explicit Outings(float tapsASecond);  // in a treasure, where everybody hurries

    bool isAway() const { return isAway_; }  // from the moment when he asks to go
    bool isInTreasure() const;
    void setOut();  // if there is something to go to
    void look();    // once a second

    void tell() const;
    // Whether he has won in each of them that is open by now; says which are missing.
    bool hasWonEverywhere() const;

private:
    // A lair or the day's dungeon; "above" compares the party's level with the one on the door.
    struct Fight {
        int rank = 0, minute = 0;
        float above = 0, seconds = 0;
        bool isLair = false, isWon = false;
    };
    struct Runs {
        int count = 0, won = 0;
        float caught = 0, seconds = 0, brought = 0;
    };

    bool goToTreasure();
    bool goToDaysDungeon();
    void goToLair();
    void enter(int level);
    void useSkills();
    void tap();
    void aim();
    void endTreasure();

    bool isAway_ = false, hasLeft_ = false, isDecided_ = false, isAimed_ = false;
    double began_ = 0, entered_ = 0;  // by the game's clock
    Fight fight_;
    std::vector<Fight> fights_;
    std::map<int, float> tried_;  // lairs' and days' levels: his own when he was there
    std::map<int, int> steps_;    // of each treasure: the one that he goes to next
    std::map<int, Runs> runs_;    // by treasure and step
    int atOnce_ = 0, card_ = 0;
};
