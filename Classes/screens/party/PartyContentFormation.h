#pragma once

#include <vector>

#include "screens/party/FormationHeroes.h"
#include "screens/party/PartyContentContainer.h"

// A place on the battle ground, and the hero who stands there: the first defends, the others
// attack. It flashes while the chosen hero could go there. Its tag is the place's number.
class SlotFormationHero : public Screen {
public:
    static SlotFormationHero* create(int place, std::function<void()> touched) {
        return engine::create<SlotFormationHero>(place, std::move(touched));
    }
    using Screen::init;
    bool init(int place, std::function<void()> touched);

    void setData(const DB::THeroData* hero);  // null = nobody
    const DB::THeroData* getData() const { return hero_; }
    void playAnimSlot(bool on);

protected:
    void fill() override;

private:
    void touch();
    void setHeroAvatar();

    std::function<void()> touched_;
    const DB::THeroData* hero_ = nullptr;  // the table's
    bool isDown_ = false;                  // and can't be sent away
    engine::Node* avatar_ = nullptr;       // a child
    engine::Skeleton* light_ = nullptr;    // a child
};

// The formation: the player picks a hero below and touches the place where he shall stand. It
// counts when he presses "Change" or leaves the tab; the party on the ground changes with the next
// stage.
class PartyContentFormation : public PartyContent {
public:
    static PartyContentFormation* create() { return engine::create<PartyContentFormation>(); }
    bool init() override;
    void onExit() override;

protected:
    void fill() override;

private:
    struct Place {
        const DB::THeroData* hero;
        int position;
    };

    void loadHeroFormation();
    void updateUI();
    void select(const DB::THeroData& hero);
    void place(SlotFormationHero& slot);
    void leave(const DB::THeroData& hero);
    int livingHeroes() const;
    void changePosition();

    FormationHeroes heroes_;
    std::vector<SlotFormationHero*> slots_;  // children, by place
    std::vector<Place> formation_;           // as it is to be
    const DB::THeroData* selected_ = nullptr;
    bool changed_ = false;  // and not saved yet
    PowerLabel power_;
};
