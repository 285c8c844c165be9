#pragma once

#include <optional>

#include "app/Ids.h"
#include "data/Singleton.h"

// Which door of the dungeons the player has left through for a battle, so that the menu opens there
// again when he comes back. Whoever starts the battle says it; the page that opens again forgets it.
class SideMenuController : public Singleton<SideMenuController> {
public:
    void setPrevCategory(Dungeon dungeon) { dungeon_ = dungeon; }
    void initPrevCategory() { dungeon_.reset(); }
    std::optional<Dungeon> getPrevCategory() const { return dungeon_; }

    // The treasure last played, and the id of its level; both outlast the way back.
    void setPrevDungeonSubCategory(TreasureKind kind, int level) {
        treasure_ = kind;
        level_ = level;
    }
    TreasureKind getPrevDungeonSubCategory() const { return treasure_; }
    int getPrevDungeonGrade() const { return level_; }

private:
    friend Singleton;
    SideMenuController() = default;
    std::optional<Dungeon> dungeon_;
    TreasureKind treasure_ = TreasureKind::None;
    int level_ = 0;
};
