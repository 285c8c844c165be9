#pragma once

#include <algorithm>
#include <iterator>

// The heroes in the order in which they join, with what the content doesn't say of them. Whoever is
// new here has a face and a voice, and comes along.
struct HeroKind {
    int id;
    const char* voice;     // "SE.Char.Hero.Knight.Attack01"
    const char* face;      // "icon_hero_knight_01.png", in the menus
    const char* portrait;  // "img_char_01.png", on his card over the battle
    // The lesson that brings him, and the number that tells the server how far the player is then;
    // 0 = nothing to tell.
    const char* joining;
    int lesson;
    int position;  // on the ground; 0 = he rests at first
};

inline constexpr HeroKind kHeroKinds[] = {
    {10100001, "Knight", "knight", "img_char_01", "add.hero.knight", 0, 1},
    {10100002, "Archer", "archer", "img_char_02", "add.hero.archer", 40430101, 2},
    {10100003, "Warrior", "warrior", "img_char_03", "add.hero.warrior", 40430201, 3},
    {10100004, "Palladin", "paladin", "img_char_04", "add.hero.paladin", 40430301, 0},
    {10100005, "Witch", "witch", "img_char_05", "add.hero.witch", 40430401, 0},
    {10100006, "Necromancer", "summoner", "img_char_06", "add.hero.necromancer", 40430501, 0},
};

// Null for who isn't listed.
inline const HeroKind* heroKind(int id) {
    const HeroKind* const found =
        std::find_if(std::begin(kHeroKinds), std::end(kHeroKinds),
                     [id](const HeroKind& kind) { return kind.id == id; });
    return found == std::end(kHeroKinds) ? nullptr : found;
}
