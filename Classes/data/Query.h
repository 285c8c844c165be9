#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "data/BigInteger.h"
#include "data/Database.h"
#include "engine/app/TaskPool.h"
#include "engine/base/Value.h"

struct sqlite3_stmt;

namespace DB {

// One SQL statement. Values go in only through "?", never into the text. Columns are read by place
// or by name; a name that the result lacks reads the first column, NULL reads as 0 or "".
//
//   for (Query rows(db, "SELECT * FROM tb_hero WHERE Id = ?", {id}); rows.next();) ...
class Query {
public:
    using Parameter = std::variant<int64_t, double, std::string>;

    Query(sqlite3* connection, std::string_view sql,
          std::initializer_list<Parameter> parameters = {});
    Query(sqlite3* connection, std::string_view sql, const std::vector<Parameter>& parameters);
    ~Query();
    Query(const Query&) = delete;
    Query& operator=(const Query&) = delete;

    bool next();  // the next row; false at the end or after a failure
    bool run();   // to the end; false after a failure
    bool failed() const { return failed_; }
    int code() const { return code_; }  // SQLite's own

    int column(std::string_view name) const;
    int columns() const;
    const char* columnName(int column) const;
    int integer(int column) const;
    int64_t integer64(int column) const;
    double real(int column) const;
    std::string text(int column) const;
    std::string_view view(int column) const;  // until the next row
    engine::Value value(int column) const;    // as stored: a whole number that fits is an int
    int integer(std::string_view name) const { return integer(column(name)); }
    std::string text(std::string_view name) const { return text(column(name)); }

private:
    void bind(int place, const Parameter& parameter);
    sqlite3_stmt* statement_ = nullptr;
    int code_ = 0;
    bool failed_ = false;
};

// What a table's rows look like: columns and the fields that take them.
//
//   const Columns<TStatData> kColumns{{"Id", &TStatData::Id}, {"BasicRate",
//   &TStatData::BasicRate}}; std::vector<TStatData> rows = load(db, "SELECT * FROM tb_stat",
//   kColumns);
template <class Row>
class Columns {
public:
    struct Column {
        // The field may stand in a base of the row.
        template <class Field, class Owner>
        Column(const char* name_, Field Owner::*field)
            : name(name_), read([field](Row& row, const Query& query, int place) {
                  if constexpr (std::is_same_v<Field, std::string>) {
                      // NULL leaves the row's own text.
                      if (const auto text = query.view(place); text.data()) row.*field = text;
                  } else if constexpr (std::is_same_v<Field, BigInteger>)
                      row.*field = BigInteger(query.view(place));
                  else if constexpr (std::is_floating_point_v<Field>)
                      row.*field = static_cast<Field>(query.real(place));
                  else
                      row.*field = static_cast<Field>(query.integer64(place));
              }) {}
        const char* name;
        std::function<void(Row&, const Query&, int)> read;
    };
    Columns(std::initializer_list<Column> columns) : columns_(columns) {}
    void add(std::initializer_list<Column> more) {
        columns_.insert(columns_.end(), more.begin(), more.end());
    }

    // Calls with each row of a query.
    template <class Call>
    void forEach(Query& query, Call call) const {
        std::vector<int> places;
        places.reserve(columns_.size());
        for (const Column& column : columns_) places.push_back(query.column(column.name));
        while (query.next()) {
            Row row{};
            for (std::size_t i = 0; i < columns_.size(); ++i)
                columns_[i].read(row, query, places[i]);
            call(std::move(row));
        }
    }

private:
    std::vector<Column> columns_;
};

template <class Row>
std::vector<Row> load(Query& query, const Columns<Row>& columns) {
    std::vector<Row> rows;
    columns.forEach(query, [&](Row row) { rows.push_back(std::move(row)); });
    return rows;
}
template <class Row>
std::vector<Row> load(sqlite3* connection, std::string_view sql, const Columns<Row>& columns) {
    Query query(connection, sql);
    return load(query, columns);
}

// The row that a query stands at, with every column under its name.
engine::ValueMap rowToMap(const Query& query);

// SQL beside the main thread: `work` runs on the general queue with the databases at hand, `done`
// on the main thread in a later frame, in the order asked. When the databases can't be opened or
// the work fails, `done` gets an empty result. Whatever `work` needs of the caller must be copied
// into it.
template <class Result>
void inBackground(std::function<Result(const OpenDatabases&)> work,
                  std::function<void(Result)> done) {
    auto result = std::make_shared<Result>();
    engine::tasks::enqueue(
        engine::tasks::Queue::General,
        [result, work = std::move(work)] {
            const OpenDatabases open;
            *result = work(open);
        },
        [result, done = std::move(done)](bool) {
            if (done) done(std::move(*result));
        });
}

}  // namespace DB
