#pragma once

#include <cstdint>
#include <string>

#include "data/BigInteger.h"

// Plain rows that several parts of the game hand to each other. Records that only one table and its
// screens know stand in that table's header.
namespace DB {

// A month of the server's calendar: years since 1900, months from 0.
struct TCalenderData {
    int Id = 0;
    int Year = 0;
    int Month = 0;
    int Days = 0;
};

// A piece of the game that opens at a stage.
struct TGameContentData {
    int Id = 0;
    int Zone = 0;
    int Stage = 0;
    int ContentId = 0;
};

// A zone of a hundred stages with its look, its boss and what its factory makes.
struct TZoneData {
    int Id = 0;
    int Zone = 0;  // the number that players see, 1 to 300
    std::string ZoneName;
    std::string BGM;
    std::string RewardItemId;
    std::string Background;
    int Quantity = 0;
    int ProductionTime = 0;
    int BossId = 0;
    uint8_t BossAT = 0, BossDT = 0;
    uint8_t EliteOn = 0, EliteAT = 0, EliteDT = 0;
    int AppearType = 0;
    int8_t Race = 0;
};

// A hero with what the player has made of it.
struct THeroData {
    int ID = 0;  // the player's row on the server
    int Id = 0;  // the hero
    std::string HeroName;
    std::string Icon;
    std::string HeroImage;
    std::string Motion;
    std::string AttackSound;
    int StatGroupGrouping = 0;
    uint8_t HeroAT = 0, HeroDT = 0;
    int8_t ActiveState = 0;
    int16_t Lv = 1;
    int16_t BuildUp = 0;
    uint8_t SkinNum = 0;
    int SkillSlotNum = 0;
    uint8_t BasicSkill = 0;
    int8_t AggroPoint = 0;
    uint8_t Sorting = 0;
    int8_t PositionId = 0;  // 0 = not on the ground
    float PositionX = 0, PositionY = 0;
    int DefaultSkinItemID = 0;
    int DefaultWeaponItemID = 0;
    uint8_t DefaultPositionId = 0;
};

}  // namespace DB
