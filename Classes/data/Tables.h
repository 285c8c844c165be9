#pragma once

#include <string>
#include <vector>

#include "data/Records.h"
#include "data/ScoreData.h"

// What the lower parts of the game ask of tables that stand above them: by name, as every table can
// be asked, but with types. Higher parts call the tables' own classes.
namespace tables {

// A running value of the player; null before the tables are loaded.
const DB::TScoreData* score(int category);
void setScore(int category, int number, const std::string& text = "0");
void saveScores();  // before the app is put away

const DB::TZoneData* zone(int number);                             // 1 to 300
const DB::TCalenderData* month(int yearsSince1900, int fromZero);  // null outside the calendar
std::vector<const DB::TGameContentData*> contents();
std::vector<const DB::THeroData*> heroes();

// The server is told, and nothing waits for it.
void saveFunctionState(int type, int limitTime, int state);
void saveLanguage();

}  // namespace tables
