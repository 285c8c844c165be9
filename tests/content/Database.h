#pragma once

#include <sqlite3.h>

#include <string>
#include <vector>

// One packed database of the content set, opened as the game opens it: encrypted, read-only.
class Database {
public:
    // A row's columns as text; a test converts what it needs.
    using Row = std::vector<std::string>;

    explicit Database(const std::string& name);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Every row of a query. A query that fails fails the test that asked.
    std::vector<Row> rows(const std::string& sql) const;

    // The first column of the first row as a number.
    double number(const std::string& sql) const;

private:
    sqlite3* db_ = nullptr;
};
