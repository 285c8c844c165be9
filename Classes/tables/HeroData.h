#pragma once

#include <deque>

#include "data/Records.h"
#include "data/Rows.h"

namespace DB {

// What a level-up costs at a level: one, ten and a hundred of them.
struct THeroLevelData {
    int Lv = 0;
    std::string Cost, Cost10, Cost100;
};

// A place on the battle ground.
struct THeroPositionData {
    int16_t Id = 0, PositionX = 0, PositionY = 0;
    int8_t AggroPoint = 0;
};

// The heroes: what the content says of them and what the player has made of them.
//
// Level-ups and build-ups count at once. The server hears of them in sums: one second after the
// last tap, when another hero's turn comes, or when the game is put away or closed.
class HeroData : public UnitData {
public:
    HeroData();
    static HeroData* get() { return typed<HeroData>(Type::HeroData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const std::vector<THeroData*>& heroes() const { return heroes_; }
    THeroData* hero(int id) const;
    const THeroLevelData* levelUp(int level) const;  // its price; null above the last row
    int maxLevel() const;                            // level and build-up, over all heroes

    static constexpr int kHighestLevel = 7000;  // from here on no level-up counts
    void levelUpByCoin(int heroId, int levels);
    void buildUp(int heroId, int steps);
    void buildDown(int heroId, std::function<void()> done);
    void reportAll();  // what still waits

    int addHero(int heroId, int state, int position);
    int setLevel(int heroId, int level);
    void setPositions(const std::vector<THeroData*>& heroes);
    void reportStates(std::function<void()> done);
    TFormationData* formation(int contentId) const;

private:
    // The steps of one hero that the server has not heard of.
    struct Batch {
        std::deque<std::pair<int, int>> steps;  // hero, count
        int hero = 0, count = 0;
    };
    void add(Batch& batch, int heroId, int count);
    void pop(Batch& batch);
    void flush(Batch& batch);
    void report(Batch& batch);
    void refreshStats(int heroId);
    void place(THeroData& hero, int position);
    int syncHeroes(const JsonValue& list);
    int syncFormations(const JsonValue& list);

    Rows<THeroData> rows_;
    std::vector<THeroData*> heroes_;  // by id
    std::unordered_map<int, THeroLevelData> levels_;
    std::unordered_map<int, THeroPositionData> positions_;
    Rows<TFormationData> formations_;
    std::vector<void*> list_;
    Batch levelUps_, buildUps_;
    bool listens_ = false;
};

}  // namespace DB
