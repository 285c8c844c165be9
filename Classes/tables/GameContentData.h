#pragma once

#include "data/Records.h"
#include "data/Rows.h"
#include "data/Singleton.h"

// Shows whether a part of the game is open.
class GameContentUIInterface {
public:
    virtual ~GameContentUIInterface() = default;
    virtual int contentId() const = 0;
    virtual void onUIState(int state) = 0;
};

// Which parts of the game are open to the player, and who shows it.
class GameContentStateController : public Singleton<GameContentStateController> {
public:
    enum State { Open = 0, Locked = 1, New = 2 };

    void init() { states_.clear(); }
    void setState(int contentId, int state);
    void addContent(int contentId, int state) { states_.try_emplace(contentId, state); }
    int getState(int contentId) const;  // open, when nothing is known of it
    // For who wants to go in. A part that waits for its notice to leave opens now, if the player has
    // come that far.
    int askFor(int contentId);
    // An icon hears its state at once, and each change as long as it is here.
    void addStageUI(GameContentUIInterface* icon);
    void removeStageUI(GameContentUIInterface* icon);
    void clearStageUI() { icons_.clear(); }
    // Where a locked part opens; "" for what never locks.
    std::string getContentLockedMessage(int contentId) const;

private:
    void setStateStageUI(int contentId, int state);

    std::map<int, int> states_;
    std::vector<GameContentUIInterface*> icons_;
};

namespace DB {

struct TGameContentInitalizeData {
    int Id = 0, ContentId = 0, InitalizeLocked = 0;
    std::string Icon, DetailsText;
};

class GameContentData : public UnitData {
public:
    GameContentData();
    static GameContentData* get() { return typed<GameContentData>(Type::GameContentData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const std::vector<TGameContentData*>& contents() const { return contents_.list(); }
    TGameContentData* content(int contentId) const {
        return contents_.find(&TGameContentData::ContentId, contentId);
    }
    TGameContentData* openingAt(int zone, int stage) const;  // null when nothing opens there
    static bool isReached(const TGameContentData& content);
    // Opens and locks by how far the player has come.
    void syncContentState();

private:
    Rows<TGameContentData> contents_;
    Rows<TGameContentInitalizeData> states_;
};

}  // namespace DB
