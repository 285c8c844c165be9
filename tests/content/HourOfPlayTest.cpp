/*
 * Plays fights in steps of a tenth of a second, adds up the time and checks how far it gets.
 * play() drives the rest: fight() builds the stage's monsters from the database, trades blows and
 * earns coins, spend() turns the coins into levels, and join() adds heroes when the stage reached
 * calls for them. Levels come back into the next fight through power_, while coins_ and the clock
 * run through the whole evening. Averages stand in for chance, so the same content gives the same
 * result.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <set>

#include "content/Database.h"

// An hour of play with pencil and paper: the fights of the stages with the rules that matter for
// the pace (attack intervals, skills, defence, full health after each stage, the master's half
// minute, a lost party starts the zone anew), on the numbers of the content set. The player taps
// now and then and spends his coins on whoever of the party is lowest; stones, rubies and the way
// stone he leaves alone. "bench/evening" plays the real game instead.
namespace {

// Times are in seconds, and defence is the share of a blow held off. attack and health are values
// before the level's factor, which fight() multiplies in; next and nextSkill are due times on the
// clock of the fight.
struct Hero {
    int level = 1;
    double attack, health, defence, interval, critical;
    double skillDamage, skillCool;
    bool skillHitsAll;
    double hp = 0, next = 0, nextSkill = 0;
};

struct Monster {
    double hp, attack, interval, defence, next, coins;
};

struct Player {
    double tapsPerSecond = 0;
    bool buysLevels = true;
};

class Evening {
public:
    Evening(const Database& db, Player player) : db_(db), player_(player) {
        // The order matters because a row's place is its index: power_[0] and price_[0] belong to
        // level 1, and price_[level - 1] is the cost of leaving that level.
        for (const auto& row : db.rows("SELECT BattleLv + CAST(HeroFactorAD AS REAL) FROM "
                                       "tb_stat_factor ORDER BY BattleLv"))
            power_.push_back(value(row[0]));
        for (const auto& row : db.rows("SELECT Cost FROM tb_hero_level ORDER BY Lv"))
            price_.push_back(value(row[0]));
        join(10100001);
        party_[0].level = 10;  // by the lessons
    }

    void play(double seconds) {
        // A fight begun before the end is played out, so the clock can stop somewhat later than
        // asked.
        while (now < seconds) {
            const bool won = fight();
            if (player_.buysLevels) spend();
            longestWait = std::max(longestWait, now - lastLevelUp_);
            if (!won) {
                ++defeats;
                stage = 1;
                now += 8;
            } else if (stage == 100) {
                ++zone;
                stage = 1;
                now += 12;
            } else {
                ++stage;
                now += 3.3;
            }
            // Asked after the stage has moved on, so a hero is there for the stage ahead. The ids
            // go in hundreds: 40430101 gives hero 10100002, 40430201 gives 10100003.
            for (const auto& row :
                 db_.rows("SELECT Id FROM tb_tutorial WHERE Id>40430000 AND Zone=" +
                          std::to_string(zone) + " AND Stage=" + std::to_string(stage)))
                join(10100002 + (std::atoi(row[0].c_str()) - 40430101) / 100);
        }
    }

    double now = 0;
    int zone = 1, stage = 1, defeats = 0, heroes = 0;
    double longestWait = 0;  // between two level-ups

private:
    static double value(const std::string& text) { return std::strtod(text.c_str(), nullptr); }

    void join(int id) {
        // Stages played again after a defeat ask for the same hero again, and he must not join
        // twice.
        if (!met_.insert(id).second) return;
        heroes = static_cast<int>(met_.size());
        // From the fourth on, heroes count as met but don't fight.
        if (party_.size() == 3) return;
        std::map<int, double> stat;
        // Types 1 and 2 with a fixed value count as a full rate of 10000, which gives the plain
        // 100 attack or 1000 health below.
        for (const auto& row : db_.rows("SELECT StatType, CASE WHEN BasicValue>0 AND StatType<3 "
                                        "THEN 10000 ELSE BasicRate END FROM tb_stat "
                                        "JOIN tb_stat_group g ON StatId=tb_stat.Id JOIN tb_hero h "
                                        "ON GroupingId=StatGroupGrouping WHERE h.Id=" +
                                        std::to_string(id)))
            stat[std::atoi(row[0].c_str())] = value(row[1]);
        const auto skill = db_.rows(
            "SELECT DamageRate, Cooltime, RangeType FROM tb_hero_active_skill WHERE SlotNum=0 AND "
            "Grade=1 AND Hero=" +
            std::to_string(id))[0];
        Hero hero{};
        hero.attack = 100 * stat[1] / 10000;
        hero.health = 1000 * stat[2] / 10000;
        hero.defence = stat[3] / 10000;
        // Rates are in ten-thousandths, and a higher one shortens the interval: 15000 leaves 2.5
        // seconds.
        hero.interval = (40000 - stat[4]) / 10000;
        // The average of many blows instead of a roll: a chance of 2000 with damage of 15000 gives
        // 1 + 0.2 * 0.5 = 1.1.
        hero.critical = 1 + stat[5] / 10000 * (stat[6] / 10000 - 1);
        hero.skillDamage = value(skill[0]) * stat[8] / 10000;
        hero.skillCool = value(skill[1]) / 100 - stat[7] / 10000;
        hero.skillHitsAll = value(skill[2]) >= 15;
        party_.push_back(hero);
    }

    std::vector<Monster> monsters() {
        std::vector<Monster> found;
        const std::string where = " FROM tb_stage s JOIN tb_stage_level l ON l.Id=s.";
        const std::string which = " WHERE s.ZoneId=" + std::to_string(50110000 + zone) +
                                  " AND s.Stage=" + std::to_string(stage);
        // Each entry is a count and a join column, split at the tilde. Single blows hit the first
        // monster, so this order leaves the boss for last. A kind without a matching level row
        // adds nothing.
        for (const char* kind : {"NorQuantity~NorStageLevelId", "EliteQuantity~EliteStageLevelId",
                                 "1~BossStageLevelId"}) {
            const std::string text = kind;
            const auto split = text.find('~');
            for (const auto& row : db_.rows("SELECT " + text.substr(0, split) +
                                            ", MobHP, MobAD, MobAS, MobDDR, CoinDrop" + where +
                                            text.substr(split + 1) + which)) {
                const double interval = std::max(2.0, (40000 - value(row[3])) / 10000);
                // First blows fall at 1, 2, 3 and 4 seconds in turn, so a crowd doesn't hit all at
                // once.
                for (int i = 0; i < std::atoi(row[0].c_str()); ++i)
                    found.push_back({value(row[1]), value(row[2]), interval, value(row[4]) / 10000,
                                     1.0 + i % 4, value(row[5])});
            }
        }
        return found;
    }

    void strike(std::vector<Monster>& enemies, double damage, bool all) {
        for (size_t i = 0; i < enemies.size(); ++i) {
            // A defence of 0.4 lets 0.8 of the damage through. What exceeds a monster's health is
            // lost, not passed on to the next.
            enemies[i].hp -=
                damage * (1 - enemies[i].defence / 2);  // half of the blows slip past it
            if (!all) break;
        }
        for (auto it = enemies.begin(); it != enemies.end();) {
            if (it->hp > 0) {
                ++it;
                continue;
            }
            // Paid at each death, so the coins of a lost fight are kept.
            coins_ += it->coins;
            it = enemies.erase(it);
        }
    }

    bool fight() {
        auto enemies = monsters();
        int n = 0;
        for (auto& hero : party_) {
            hero.hp = hero.health * power_[hero.level - 1];
            hero.next = 2.0 + 1.5 * n++;
            hero.nextSkill = std::max(1.0, hero.nextSkill);
        }
        // On stage 100, monsters still standing after 30 seconds mean defeat.
        const double limit = stage == 100 ? 30 : 1e9;
        double time = 0, tap = 0;
        for (; !enemies.empty() && time < limit; time += 0.1) {
            double attack = 0;
            Hero* front = nullptr;
            for (auto& hero : party_) {
                if (hero.hp <= 0) continue;
                if (!front) front = &hero;
                const double blow = hero.attack * power_[hero.level - 1] * hero.critical;
                attack += blow;
                if (time >= hero.next) {
                    // Counts from the due time, not from the clock, so the steps don't stretch the
                    // interval: due at 2.0 with 2.55 seconds between blows, the next is due at
                    // 4.55.
                    hero.next += hero.interval;
                    strike(enemies, blow, false);
                }
                if (time >= hero.nextSkill) {
                    hero.nextSkill += hero.skillCool;
                    strike(enemies, blow * hero.skillDamage, hero.skillHitsAll);
                }
            }
            if (!front) break;
            if (time >= tap && player_.tapsPerSecond > 0) {
                tap += 1 / player_.tapsPerSecond;
                // A tap deals an eighth of one blow from each living hero together, at most once
                // per step.
                strike(enemies, attack / 8, false);
            }
            for (auto& enemy : enemies) {
                if (time < enemy.next) continue;
                enemy.next += enemy.interval;
                // The first living hero takes all blows of this step, even after one of them has
                // felled him.
                front->hp -= enemy.attack * (1 - front->defence);
            }
        }
        now += time;
        // Carries over what is left of the cooldown, less 3 seconds between fights: due at 25 in a
        // fight of 20 seconds leaves 2.
        for (auto& hero : party_) hero.nextSkill = std::max(0.0, hero.nextSkill - time - 3);
        return enemies.empty();
    }

    void spend() {
        for (;;) {
            // The first of equals is taken, so from levels 10, 1 and 1 the second and third hero
            // rise in turn.
            auto& hero = *std::min_element(party_.begin(), party_.end(),
                                           [](auto& a, auto& b) { return a.level < b.level; });
            if (price_[hero.level - 1] > coins_) return;
            coins_ -= price_[hero.level - 1];
            ++hero.level;
            lastLevelUp_ = now;
        }
    }

    // Held by reference, so the database has to outlive the evening.
    const Database& db_;
    const Player player_;
    std::vector<double> power_, price_;
    std::vector<Hero> party_;
    std::set<int> met_;
    double coins_ = 0, lastLevelUp_ = 0;
};

}  // namespace

TEST(HourOfPlay, IsSpentOnLevelsZonesAndNewHeroes) {
    const Database db("gamedata.db");
    Evening evening(db, {.tapsPerSecond = 1});
    evening.play(3600);
    EXPECT_GE(evening.zone, 3);
    EXPECT_LE(evening.zone, 6);
    // Four is one more than the party holds.
    EXPECT_GE(evening.heroes, 4);
    EXPECT_LT(evening.longestWait, 120) << "seconds without a level that can be paid";
    EXPECT_LE(evening.defeats, 3);
}

TEST(HourOfPlay, GoesOnWithoutTaps) {
    const Database db("gamedata.db");
    Evening evening(db, {.tapsPerSecond = 0});
    evening.play(3600);
    EXPECT_GE(evening.zone, 2);
}

// The first hero stays at level 10 and those who join stay at level 1, which must not be enough to
// leave the first zone.
TEST(HourOfPlay, IsLostWithoutLevels) {
    const Database db("gamedata.db");
    Evening evening(db, {.tapsPerSecond = 1, .buysLevels = false});
    evening.play(1800);
    EXPECT_EQ(evening.zone, 1);
    EXPECT_GE(evening.defeats, 2);
}
