#pragma once

#include <cstdint>
#include <string>

// Grants goods of one category. Every gain that is booked for the player goes through here; nothing
// shows on the screen.
class GameItem {
public:
    void make(int quantity) const;              // for what has no ids: rubies, keys, stones
    void make(int itemId, int quantity) const;  // for everything
    // Artifacts and skins only.
    void make(const std::string& itemId, int quantity, int extra = 0) const;

private:
    friend class ItemFactory;
    explicit GameItem(int category) : category_(category) {}
    int category_;
};

class ItemFactory {
public:
    // A category without a maker, and coins, grant nothing.
    static GameItem create(uint16_t category) { return GameItem(category); }
};

// Gives the tables their way to grant goods; once, at launch.
void registerItemMakers();
