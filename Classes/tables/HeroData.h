#pragma once

#include <deque>
#include <map>

#include "data/Records.h"
#include "data/Rows.h"
#include "engine/scene/Events.h"
#include "net/Request.h"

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
//
//   DB::HeroData* heroes = DB::HeroData::get();
//   for (const DB::THeroData* hero : heroes->ownedHeroes()) addSlot(hero->Icon, hero->Lv);
//   heroes->buildUp(knight->Id, 10);  // events::updateHeroStatUi tells of his new stats
class HeroData : public UnitData {
public:
    HeroData();
    ~HeroData() override;
    static HeroData* get() { return typed<HeroData>(Type::HeroData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    // What `ActiveState` says of a hero.
    enum State { kNotOwned = 0, kOwned = 1, kOnTheGround = 2, kDead = 4, kAway = 5 };

    const std::vector<THeroData*>& heroes() const { return heroes_; }  // by id
    std::vector<THeroData*> ownedHeroes() const;
    THeroData* hero(int id) const;                   // null for an unknown one
    const THeroLevelData* levelUp(int level) const;  // its price; null above the last row
    int maxLevel() const;                            // level and build-up, over all heroes

    static constexpr int kHighestLevel = 7000;   // from here on no level-up counts
    void levelUpByCoin(int heroId, int levels);  // whoever asks has paid
    void buildUp(int heroId, int steps);  // costs as many stones; without them nothing happens
    void buildDown(int heroId, std::function<void()> done);  // all steps, for all their stones
    void reportAll();                                        // what still waits

    int addHero(int heroId, int state, int position);
    int setLevel(int heroId, int level);
    // The heroes of the party, with the places and states that they shall have; all others rest.
    void setPositions(const std::vector<THeroData*>& heroes);
    void setState(int heroId, int state);
    void reportStates(std::function<void()> done);  // and places, of all heroes
    // Both hold at once, and `done` gets the server's code: what it refuses goes back to what was.
    using Answer = std::function<void(int code)>;
    void setSkillSlot(int heroId, int slot, Answer done);
    void setSkin(int heroId, int skin, Answer done);
    TFormationData* formation(int contentId) const;
    void saveFormation(const TFormationData& formation);

private:
    // The steps of one hero that the server has not heard of.
    struct Batch {
        std::deque<std::pair<int, int>> steps;  // hero, count
        int hero = 0, count = 0;
    };
    // What a hero takes along, while the server is asked about another choice.
    struct Choice {
        int agreed = 0;  // what the server last said yes to
        int asked = 0;   // answers that are still to come
    };
    template <class Number>
    void choose(int heroId, Number THeroData::*choice, int value, GameServer::Request::Type change,
                const engine::ValueMap& parameters, Answer done);
    void add(Batch& batch, int heroId, int count);
    void pop(Batch& batch);
    void flush(Batch& batch);
    void report(Batch& batch);
    void refreshStats(int heroId);
    void place(THeroData& hero, int position);
    static int reached(int heroId, std::initializer_list<GameServer::Request::Type> reports,
                       int atServer);
    int syncHeroes(const JsonValue& list);
    int syncFormations(const JsonValue& list);

    Rows<THeroData> rows_;
    std::vector<THeroData*> heroes_;  // by id
    std::unordered_map<int, THeroLevelData> levels_;
    std::unordered_map<int, THeroPositionData> positions_;
    Rows<TFormationData> formations_;
    Batch levelUps_, buildUps_;
    std::map<std::pair<int, int>, Choice> choices_;  // by hero and request
    engine::Ref<engine::EventListener> listener_;
};

}  // namespace DB
