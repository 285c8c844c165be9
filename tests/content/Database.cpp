/*
 * Opens a packed database with its key and turns query results into rows of text; SQLite errors
 * become failed expectations of the running test, which then goes on.
 */
#include "content/Database.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "BuildSettings.h"

Database::Database(const std::string& name) {
    const std::string path = std::string(CONTENT_DIR) + "/data/" + name;
    EXPECT_EQ(sqlite3_open_v2(path.c_str(), &db_, SQLITE_OPEN_READONLY, nullptr), SQLITE_OK)
        << path;
    rows(std::string("PRAGMA key=\"x'") + build_settings::kDatabaseKey + "'\"");
}

Database::~Database() {
    sqlite3_close(db_);
}

std::vector<Database::Row> Database::rows(const std::string& sql) const {
    std::vector<Row> found;
    sqlite3_stmt* statement = nullptr;
    int code = sqlite3_prepare_v2(db_, sql.c_str(), -1, &statement, nullptr);
    while (code == SQLITE_OK && sqlite3_step(statement) == SQLITE_ROW) {
        Row row;
        for (int i = 0; i < sqlite3_column_count(statement); ++i) {
            // A NULL column comes as a null pointer and is kept as an empty string.
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, i));
            row.emplace_back(text ? text : "");
        }
        found.push_back(std::move(row));
    }
    // Finalize returns the error of the step that broke off the loop, so a failure halfway is
    // reported too.
    if (code == SQLITE_OK) code = sqlite3_finalize(statement);
    EXPECT_EQ(code, SQLITE_OK) << sqlite3_errmsg(db_) << " in " << sql;
    return found;
}

double Database::number(const std::string& sql) const {
    const auto found = rows(sql);
    // No row gives 0, and so does text that is no number.
    return found.empty() ? 0 : std::strtod(found[0][0].c_str(), nullptr);
}
