#pragma once

#include <string>
#include <vector>

#include "data/Records.h"
#include "data/Singleton.h"

// How the stats of weapons, artifacts and the party's passives read: what a row comes to at a build
// level, what an upgrade has added, and the nine stats that the whole party shares.
//
//   label->setText(GetStatInfo::getInstance()->getTotalStrStatBasic(row, sword->BuildUp));  //
//   "12%"
//
// It also remembers the item on show as it was before its last upgrade, so that the screen can tell
// what has grown.
class GetStatInfo : public Singleton<GetStatInfo> {
public:
    // --- a stat's row; a kind without a text gives "" ---
    BigInteger getTotalStat(const DB::TStatData* row, int build) const;
    std::string getStrStatBasic(const DB::TStatData* row, const BigInteger& value) const;  // "12%"
    std::string getStrStat(const DB::TStatData* row,
                           const BigInteger& value) const;  // "Attack +12%"
    std::string getTotalStrStatBasic(const DB::TStatData* row, int build) const {
        return getStrStatBasic(row, getTotalStat(row, build));
    }
    std::string getTotalStrStat(const DB::TStatData* row, int build) const {
        return getStrStat(row, getTotalStat(row, build));
    }
    std::string getStrAddStat(int statCode, const BigInteger& amount) const;  // "+ 3%"

    // --- the party's stats, 32701001 to 32709001; another code gives "" ---
    std::string getStrGlobalStatName(int code, int number) const;  // "Strong Arms Lv. 3"
    // Patterns, and the same filled. A float counts in the tables' units, hundredths of a second
    // for the two that save time; an integer goes into the pattern as it is.
    std::string getStrLocaleGlobalStatUpgrade(int code) const;
    std::string getStrGlobalStatUpgrade(int code, float value, int number) const;
    std::string getStrGlobalStatUpgrade(int code, int a, int b) const;
    std::string getStrGlobalStatBuildUpRate(int code, float rate) const;
    std::string getStrGlobalStatBuildUpRate(int code, int rate) const;
    std::string getStrDetailGlobalStatLocale(int code) const;
    std::string getStrDetailGlobalStat(int code, float value) const;
    std::string getStrDetailGlobalStat(int code, int value) const;

    // --- the item before its last upgrade ---
    void savePrevItemData(const DB::TItemData* item) { item_ = *item; }
    const DB::TItemData& getPrevItemData() const { return item_; }
    void savePrevItemStatList(const std::vector<const DB::TStatData*>& rows);
    const std::vector<DB::TStatData>& getPrevItemStatList() const { return rows_; }
    void reset();  // another item is on show

private:
    DB::TItemData item_;
    std::vector<DB::TStatData> rows_;
};
