/*
 * Compiles one SQLite statement, binds its values and hands out its rows. The constructor does the
 * compiling and binding, next() must then reach a row before a column is read, and the destructor
 * frees the statement. A failure in compiling or stepping is logged and kept in failed_, after
 * which next() returns false without asking SQLite again.
 */
#include "data/Query.h"

#include <sqlcipher/sqlite3.h>

#include "engine/base/Log.h"

namespace DB {

Query::Query(sqlite3* connection, std::string_view sql, const std::vector<Parameter>& parameters) {
    // The length goes along because a string_view need not end in a zero byte.
    code_ = sqlite3_prepare_v2(connection, sql.data(), static_cast<int>(sql.size()), &statement_,
                               nullptr);
    if (code_ != SQLITE_OK) {
        failed_ = true;
        engine::log::error("SQL failed: %s in \"%.*s\"", sqlite3_errmsg(connection),
                           static_cast<int>(sql.size()), sql.data());
        return;
    }
    int place = 0;
    // SQLite counts its parameters from 1, so the place is raised before it is used.
    for (const Parameter& parameter : parameters) bind(++place, parameter);
}

Query::Query(sqlite3* connection, std::string_view sql, std::initializer_list<Parameter> parameters)
    : Query(connection, sql, std::vector<Parameter>(parameters)) {}

Query::~Query() {
    sqlite3_finalize(statement_);
}

void Query::bind(int place, const Parameter& parameter) {
    if (const auto* whole = std::get_if<int64_t>(&parameter))
        sqlite3_bind_int64(statement_, place, *whole);
    else if (const auto* real = std::get_if<double>(&parameter))
        sqlite3_bind_double(statement_, place, *real);
    else {
        const auto& text = std::get<std::string>(parameter);
        // SQLITE_TRANSIENT has SQLite copy the text, as the parameters are usually temporaries
        // that are gone before the first step.
        sqlite3_bind_text(statement_, place, text.data(), static_cast<int>(text.size()),
                          SQLITE_TRANSIENT);
    }
}

bool Query::next() {
    // SQL that is empty or only a comment compiles without an error but leaves no statement; it
    // counts as a query without rows, and run() gives true.
    if (failed_ || !statement_) return false;
    code_ = sqlite3_step(statement_);
    if (code_ == SQLITE_ROW) return true;
    if (code_ != SQLITE_DONE) {
        failed_ = true;
        engine::log::error("SQL failed: %s in \"%s\"", sqlite3_errstr(code_),
                           sqlite3_sql(statement_));
    }
    return false;
}

bool Query::run() {
    while (next()) {
    }
    return !failed_;
}

int Query::columns() const {
    return sqlite3_column_count(statement_);
}
const char* Query::columnName(int column) const {
    return sqlite3_column_name(statement_, column);
}

int Query::column(std::string_view name) const {
    for (int i = 0, count = columns(); i < count; ++i)
        if (name == columnName(i)) return i;
    return 0;
}

int Query::integer(int column) const {
    return sqlite3_column_int(statement_, column);
}
int64_t Query::integer64(int column) const {
    return sqlite3_column_int64(statement_, column);
}
double Query::real(int column) const {
    return sqlite3_column_double(statement_, column);
}

std::string_view Query::view(int column) const {
    // The text is fetched before its length, since fetching may convert the value and so change
    // its byte count. NULL gives a view whose data() is null, which tells it from an empty text.
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
    return text ? std::string_view(
                      text, static_cast<std::size_t>(sqlite3_column_bytes(statement_, column)))
                : std::string_view();
}
std::string Query::text(int column) const {
    return std::string(view(column));
}

engine::Value Query::value(int column) const {
    switch (sqlite3_column_type(statement_, column)) {
        case SQLITE_INTEGER: {
            const int64_t whole = integer64(column);
            // The cast shows whether the number survives as an int: 3000000000 would turn into
            // -1294967296, differs, and is returned as text instead.
            if (whole == static_cast<int>(whole)) return static_cast<int>(whole);
            return std::to_string(whole);
        }
        case SQLITE_FLOAT:
            return real(column);
        default:
            return text(column);
    }
}

engine::ValueMap rowToMap(const Query& query) {
    engine::ValueMap row;
    for (int i = 0; i < query.columns(); ++i) row.emplace(query.columnName(i), query.value(i));
    return row;
}

}  // namespace DB
