#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

#include "data/Singleton.h"
#include "data/UnitData.h"

namespace DB {

// Told how far the tables have loaded, on the worker that loads them.
class DataHelperLoadListener {
public:
    virtual ~DataHelperLoadListener() = default;
    virtual void onDataHelperProgress(int percent) = 0;
};

// Makes the table of a kind. Each table names its own maker at launch (tables/Register.cpp).
class DataFactory {
public:
    using Maker = std::function<UnitData*()>;
    static void registerMaker(UnitData::Type type, Maker maker);
    template <class Table>
    static void registerTable(UnitData::Type type) {
        registerMaker(type, [] { return new Table(); });
    }
    static UnitData* create(UnitData::Type type);
};

// Holds the one table of each kind, from its first use on. Any thread may
// ask for one: while a worker loads them at the start, the main thread looks some up already.
class DataHelper : public Singleton<DataHelper> {
public:
    virtual ~DataHelper();
    virtual engine::ValueMap getParam() const { return param_; }
    virtual void setParam(const engine::ValueMap& param) { param_ = param; }

    UnitData* getUnitData(UnitData::Type type);
    // Fills every table from the two databases, in a fixed order; throws when one can't be opened.
    // A table that says false ends the sequence: false.
    bool initialize(DataHelperLoadListener* listener);

    void setRequestHandler(std::function<void()> handler) { requestHandler_ = std::move(handler); }
    void setDataCallback(ValueMapHandler callback) { dataCallback_ = std::move(callback); }

private:
    engine::ValueMap param_;
    std::function<void()> requestHandler_;
    ValueMapHandler dataCallback_;
    static constexpr int kKinds = 38;
    std::array<std::atomic<UnitData*>, kKinds> tables_{};
    std::unordered_map<int, UnitData*> others_;
    std::recursive_mutex making_;  // a table may ask for another one while it is made
};

inline UnitData* table(UnitData::Type type) {
    return DataHelper::getInstance()->getUnitData(type);
}

// Texts joined by commas, and back. Nothing is escaped.
std::string serialize_array(const std::string* items, int count);
std::vector<std::string> deserialize_array(const std::string& text);

}  // namespace DB
