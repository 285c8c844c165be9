#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "data/DataHelper.h"
#include "data/Query.h"

namespace DB {

// The rows of a table, in the order of their query. Each keeps its place in memory as long as the
// game runs, so that screens may hold on to it: they are read once, also when the tables are
// initialised again.
template <class Row>
class Rows {
public:
    // False when they were there already.
    bool read(sqlite3* connection, std::string_view sql, const Columns<Row>& columns) {
        if (!all_.empty()) return false;
        Query query(connection, sql);
        columns.forEach(query, [this](Row row) { add(std::move(row)); });
        return true;
    }
    Row* add(Row row) {
        all_.push_back(std::make_unique<Row>(std::move(row)));
        list_.push_back(all_.back().get());
        return all_.back().get();
    }

    // The first row with this value in this field, which may stand in a base; null when there is
    // none.
    template <class Field, class Owner, class Value>
    Row* find(Field Owner::*field, const Value& value) const {
        for (const auto& row : all_)
            if ((*row).*field == value) return row.get();
        return nullptr;
    }
    // Those with this value.
    template <class Field, class Value>
    std::vector<Row*> of(Field Row::*field, const Value& value) const {
        std::vector<Row*> rows;
        for (const auto& row : all_)
            if ((*row).*field == value) rows.push_back(row.get());
        return rows;
    }
    const std::vector<Row*>& list() const { return list_; }

    std::size_t size() const { return all_.size(); }
    bool empty() const { return all_.empty(); }

    class Iterator {
    public:
        explicit Iterator(const std::unique_ptr<Row>* at) : at_(at) {}
        Row& operator*() const { return **at_; }
        Iterator& operator++() {
            ++at_;
            return *this;
        }
        bool operator!=(const Iterator& other) const { return at_ != other.at_; }

    private:
        const std::unique_ptr<Row>* at_;
    };
    Iterator begin() const { return Iterator(all_.data()); }
    Iterator end() const { return Iterator(all_.data() + all_.size()); }

private:
    std::vector<std::unique_ptr<Row>> all_;
    std::vector<Row*> list_;
};

// A key that callers have to give: without it std::out_of_range is thrown.
inline int need(const engine::ValueMap& arguments, const char* key) {
    return arguments.at(key).asInt();
}

// The table of a class, as its own type.
template <class Table>
Table* typed(UnitData::Type type) {
    return static_cast<Table*>(table(type));
}

}  // namespace DB
