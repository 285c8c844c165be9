#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/Records.h"
#include "engine/base/Value.h"

// The stat rows of one item, which it owns.
class ItemStat {
public:
    virtual ~ItemStat() = default;
    void addStat(const std::string& key, void* row);
    BigInteger getStatData(const DB::TStatData* row) const;  // at the row's own build level
    engine::Value getStat(int statType) const;               // their sum, as decimal text

private:
    std::vector<std::unique_ptr<DB::TStatData>> rows_;
};

// One row with names of its own.
class ItemStatBase {
public:
    explicit ItemStatBase(DB::TStatData* row) : row_(row) {}
    virtual ~ItemStatBase() = default;
    virtual std::string getStatID() const { return id_; }
    virtual void setStatID(std::string id) { id_ = std::move(id); }
    virtual std::string getStatGroup() const { return group_; }
    virtual void setStatGroup(std::string group) { group_ = std::move(group); }
    virtual int getStatType() const { return type_; }
    virtual void setStatType(int type) { type_ = type; }
    virtual DB::TStatData* getStatData() const { return row_; }
    virtual void setStatData(DB::TStatData* row) { row_ = row; }

private:
    std::string id_, group_;
    int type_ = 0;
    DB::TStatData* row_;
};
