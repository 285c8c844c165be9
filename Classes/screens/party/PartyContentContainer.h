#pragma once

#include <vector>

#include "screens/menu/TabbedContent.h"
#include "ui/PowerLabel.h"

namespace DB {
struct THeroData;
}

// What a tab of the party's page shows. It hangs from the upper edge of the page's room.
class PartyContent : public Screen {
public:
    void setDelegate(std::function<void()> page) { page_ = std::move(page); }

protected:
    // Something has changed the party's strength: the page's head follows.
    void updateParty() const {
        if (page_) page_();
    }

private:
    std::function<void()> page_;
};

// A hero of the party in the page's head: his face and his strength.
class SlotPartyFormationHero : public Screen {
public:
    static SlotPartyFormationHero* create() { return engine::create<SlotPartyFormationHero>(); }
    bool init() override;

    void update(const DB::THeroData* hero);  // null = nobody stands there
    using Node::update;
    const DB::THeroData* getData() const { return hero_; }
    BigInteger getHeroBattlePow() const;

protected:
    void fill() override;

private:
    const DB::THeroData* hero_ = nullptr;  // the table's
    PowerLabel power_;
};

// The party's page: who stands on the ground, how strong they and the wisp are, and what their
// artifacts or blessings add; below it one of three tabs. The tabs change the party, the page only
// shows it.
class PartyContentContainer : public TabbedContent {
public:
    static PartyContentContainer* create() { return engine::create<PartyContentContainer>(); }
    bool init() override;

    void updateUI();

protected:
    void fill() override;
    void languageChanged() override { updatePartyStat(); }

    void tabOpened() override { updateUI(); }  // the last tab may have changed the party
    void leave() override;

private:
    void updatePartyFormation();
    void updateWispDamage();
    void updatePartyStat();

    std::vector<SlotPartyFormationHero*> slots_;  // children, by place
    PowerLabel partyPower_, wispPower_;
};

// Brings the party's page into the menu; called once at launch.
void registerPartyScreens();
