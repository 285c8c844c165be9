#pragma once

#include <string>

#include "data/BigInteger.h"
#include "data/Records.h"

class StatContainer;

// What a stat raises. Codes 9 and 10 mean nothing.
namespace stat_kind {
inline constexpr int AD = 1, HP = 2, DR = 3, AS = 4, CR = 5, CD = 6, SC = 7, SD = 8;
inline constexpr int CC = 11, KC = 12, LC = 13, ADR = 14, HPR = 15, DRR = 16;
}  // namespace stat_kind

// Two things in one: a row of the stat tables with its value at its container's build level; or,
// without a row, a total into which such rows are added.
//
// A value is "BasicRate" grown by "BuildupRate" for each build level. Attack and hit points that a
// row marks as basic add the registered basic value itself, times the total's build factor.
class Stat {
public:
    Stat() = default;
    explicit Stat(const DB::TStatData* row);

    int getType() const { return kind_; }
    const char* getName() const;  // "AD"; "" for a total
    const DB::TStatData* getStatData() const { return row_; }
    void setStatData(const DB::TStatData* row) { row_ = row; }
    StatContainer* getContainer() const { return container_; }
    void setContainer(StatContainer* container) { container_ = container; }
    int getBuild() const;
    int getContainerType() const;

    const BigInteger& getValue() const { return value_; }
    bool isBasicValue() const { return basic_; }
    // Takes a row and computes the value; null changes nothing.
    void updateStatData(const DB::TStatData* row);
    // The container's build level has changed.
    void updateBuild(int build);

    // --- totals ---
    const BigInteger& getAD() const { return ad_; }
    const BigInteger& getHP() const { return hp_; }
    const BigInteger& getCD() const { return cd_; }
    const BigInteger& getSD() const { return sd_; }
    void setAD(const BigInteger& value) { ad_ = value; }
    void setHP(const BigInteger& value) { hp_ = value; }
    void setCD(const BigInteger& value) { cd_ = value; }
    void setSD(const BigInteger& value) { sd_ = value; }
    int getDR() const { return get(stat_kind::DR); }
    int getAS() const { return std::min(get(stat_kind::AS), 20000); }
    int getCR() const { return get(stat_kind::CR); }
    int getSC() const { return std::min(get(stat_kind::SC), 40000); }
    int getCC() const { return get(stat_kind::CC); }
    int getKC() const { return get(stat_kind::KC); }
    int getLC() const { return get(stat_kind::LC); }
    int getADR() const { return get(stat_kind::ADR); }
    int getHPR() const { return get(stat_kind::HPR); }
    int getDRR() const { return get(stat_kind::DRR); }
    void set(int kind, int value) { totals_[kind] = value; }
    const BigInteger& getBuildFactor() const { return buildFactor_; }
    void setBuildFactor(const BigInteger& factor) { buildFactor_ = factor; }

    // Adds a stat by its kind.
    Stat& operator+=(const Stat& other);
    Stat operator+(const Stat& other) const { return Stat(*this) += other; }
    void reset();

private:
    int get(int kind) const { return totals_[kind]; }
    void updateRate();

    int kind_ = 0;
    bool basic_ = false;
    const DB::TStatData* row_ = nullptr;  // the table's
    StatContainer* container_ = nullptr;
    BigInteger value_, ad_, hp_, cd_, sd_, buildFactor_;
    int totals_[17] = {};  // by kind; those that are big numbers stand above
};

// A row's amount at a build level: R + R * growth * level / 10000.
BigInteger statValueAt(const DB::TStatData& row, int build);
