#include "server/Store.h"

#include <sqlite3.h>

#include <algorithm>
#include <cstring>

#include "BuildSettings.h"
#include "data/BigInteger.h"
#include "data/JsonWriter.h"

namespace server {

namespace {

std::string textOf(sqlite3_value* value) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_value_text(value));
    return text ? std::string(text, static_cast<std::size_t>(sqlite3_value_bytes(value))) : "";
}

// What is no number counts as none.
BigInteger bigOf(sqlite3_value* value) {
    const std::string text = textOf(value);
    const bool isNumber =
        !text.empty() && text.find_first_not_of("0123456789") == std::string::npos;
    return isNumber ? BigInteger(text) : BigInteger(0);
}

void give(sqlite3_context* context, const std::string& text) {
    sqlite3_result_text(context, text.c_str(), static_cast<int>(text.size()), SQLITE_TRANSIENT);
}

World& worldOf(sqlite3_context* context) {
    return *static_cast<World*>(sqlite3_user_data(context));
}

void now(sqlite3_context* context, int, sqlite3_value**) {
    sqlite3_result_int64(context, worldOf(context).now());
}
void today(sqlite3_context* context, int, sqlite3_value**) {
    sqlite3_result_int64(context, worldOf(context).now() / 86400);
}
// Written out, since each standard library draws in its own way, and plays count what was drawn.
void draw(sqlite3_context* context, int, sqlite3_value** values) {
    const int64_t sides = std::max<int64_t>(1, sqlite3_value_int64(values[0]));
    const auto spread = static_cast<unsigned __int128>(worldOf(context).chance()) * sides;
    sqlite3_result_int64(context, 1 + static_cast<int64_t>(spread >> 64));
}
void plus(sqlite3_context* context, int, sqlite3_value** values) {
    give(context, (bigOf(values[0]) + bigOf(values[1])).to_string());
}
void minus(sqlite3_context* context, int, sqlite3_value** values) {
    const BigInteger from = bigOf(values[0]), take = bigOf(values[1]);
    give(context, from < take ? "0" : (from - take).to_string());
}
void whole(sqlite3_context* context, int, sqlite3_value** values) {
    sqlite3_result_int64(context, bigOf(values[0]).to_number());
}
void addToTotal(sqlite3_context* context, int, sqlite3_value** values) {
    auto* total =
        static_cast<BigInteger**>(sqlite3_aggregate_context(context, sizeof(BigInteger*)));
    if (!*total) *total = new BigInteger(0);
    **total += bigOf(values[0]);
}
void giveTotal(sqlite3_context* context) {
    auto* total = static_cast<BigInteger**>(sqlite3_aggregate_context(context, 0));
    give(context, total && *total ? (*total)->to_string() : "0");
    if (total) delete *total;
}
void refuse(sqlite3_context* context, int, sqlite3_value** values) {
    *static_cast<int*>(sqlite3_user_data(context)) = sqlite3_value_int(values[0]);
    sqlite3_result_error(context, "refused", -1);
}

}  // namespace

// It delegates, so that a file which can't be used is closed again.
Store::Store(const std::string& path, World& world) : Store(world) {
    constexpr int kFlags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_URI;
    if (sqlite3_open_v2(path.empty() ? ":memory:" : path.c_str(), &db_, kFlags, nullptr) !=
        SQLITE_OK)
        fail("open");
    sqlite3_busy_timeout(db_, 5000);  // milliseconds; who else writes may just be closing
    struct Function {
        const char* name;
        int arguments;
        void (*call)(sqlite3_context*, int, sqlite3_value**);
    };
    for (const Function& f :
         {Function{"now", 0, now}, Function{"today", 0, today}, Function{"draw", 1, draw},
          Function{"plus", 2, plus}, Function{"minus", 2, minus}, Function{"whole", 1, whole}})
        sqlite3_create_function(db_, f.name, f.arguments, SQLITE_UTF8, &world_, f.call, nullptr,
                                nullptr);
    sqlite3_create_function(db_, "sum_of", 1, SQLITE_UTF8, &world_, nullptr, addToTotal, giveTotal);
    sqlite3_create_function(db_, "refuse", 1, SQLITE_UTF8, &refusal_, refuse, nullptr, nullptr);
    // What is answered has reached the disk: the game forgets its own record of it then.
    run("PRAGMA journal_mode=WAL; PRAGMA synchronous=FULL; PRAGMA temp_store=MEMORY;");
    // Nobody writes these, so that any number of servers may read them.
    const std::string key = std::string("x'") + build_settings::kDatabaseKey + "'";
    for (const auto& [name, file] :
         {std::pair{"game", world.content}, std::pair{"catalogue", world.catalogue}})
        run(std::string("ATTACH :file AS ") + name + " KEY :key",
            {{"file", "file:" + file + "?mode=ro&immutable=1"}, {"key", key}});
}

Store::~Store() {
    for (const auto& [text, script] : scripts_)
        for (const auto& [statement, begin] : script.statements) sqlite3_finalize(statement);
    sqlite3_close_v2(db_);
}

void Store::fail(const char* sql) {
    sql += std::strspn(sql, "\n");
    const std::string line(sql, std::strcspn(sql, "\n"));  // a script's rest may be long
    const std::string what = std::string(sqlite3_errmsg(db_)) + " in: " + line;
    const int code = sqlite3_errcode(db_) & 0xff;  // an empty file has no tables: that is an error
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR) throw Damage(what);
    throw std::runtime_error(what);
}

// One after another, as what a script creates its later statements may use. False at its end.
bool Store::prepareNext(Script& script) {
    while (*script.rest) {
        const char* const begin = script.rest;
        const char* next = nullptr;
        sqlite3_stmt* statement = nullptr;
        if (sqlite3_prepare_v2(db_, begin, -1, &statement, &next) != SQLITE_OK) fail(begin);
        script.rest = next;
        if (!statement) continue;
        script.statements.emplace_back(statement, begin);
        return true;
    }
    return false;
}

template <class Take>
void Store::each(std::string_view script, const Values& values, Take take) {
    const auto [found, isNew] = scripts_.try_emplace(std::string(script));
    Script& all = found->second;
    if (isNew) all.rest = found->first.c_str();
    for (std::size_t i = 0; i < all.statements.size() || prepareNext(all); ++i) {
        const auto [statement, begin] = all.statements[i];
        for (int place = 1; place <= sqlite3_bind_parameter_count(statement); ++place) {
            const auto value = values.find(sqlite3_bind_parameter_name(statement, place) + 1);
            if (value == values.end()) continue;
            const std::string& sent = value->second;
            const std::size_t first = !sent.empty() && sent[0] == '-';
            const bool isInteger =
                sent.size() > first && sent.size() < 19 &&
                sent.find_first_not_of("0123456789", first) == std::string::npos &&
                (sent[first] != '0' || sent == "0");
            if (isInteger)
                sqlite3_bind_int64(statement, place, std::stoll(sent));
            else
                sqlite3_bind_text(statement, place, sent.c_str(), static_cast<int>(sent.size()),
                                  SQLITE_TRANSIENT);
        }
        refusal_ = 0;
        int code;
        while ((code = sqlite3_step(statement)) == SQLITE_ROW && take(statement)) {
        }
        sqlite3_reset(statement);
        sqlite3_clear_bindings(statement);
        if (refusal_ != 0) throw Refusal{refusal_};
        if (code != SQLITE_DONE && code != SQLITE_ROW) fail(begin);
    }
}

void Store::run(std::string_view script, const Values& values) {
    each(script, values, [](sqlite3_stmt*) { return true; });
}

namespace {

std::string column(sqlite3_stmt* statement, int place) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, place));
    return text
               ? std::string(text, static_cast<std::size_t>(sqlite3_column_bytes(statement, place)))
               : "";
}

std::string jsonOf(sqlite3_stmt* statement, Store::Form form) {
    std::string json;
    for (int place = 0; place < sqlite3_column_count(statement); ++place) {
        std::string name = sqlite3_column_name(statement, place);
        const bool isJson = name.back() == '*';
        if (isJson) name.pop_back();
        if (place > 0) json += ',';
        if (form == Store::Form::Object) json += '"' + name + "\":";
        const int type = sqlite3_column_type(statement, place);
        if (isJson || type == SQLITE_INTEGER || type == SQLITE_FLOAT) {
            json += column(statement, place);
        } else {
            JsonWriter text;
            json += text.add(column(statement, place)).text();
        }
    }
    if (form == Store::Form::Object) return '{' + json + '}';
    return form == Store::Form::Array ? '[' + json + ']' : json;
}

}  // namespace

std::string Store::row(std::string_view sql, const Values& values, Form form) {
    std::string json;
    each(sql, values, [&](sqlite3_stmt* statement) {
        json = jsonOf(statement, form);
        return false;
    });
    return json;
}

std::string Store::rows(std::string_view sql, const Values& values) {
    std::string json = "[";
    each(sql, values, [&](sqlite3_stmt* statement) {
        if (json.size() > 1) json += ',';
        json += jsonOf(statement, Form::Object);
        return true;
    });
    return json + "]";
}

std::string Store::value(std::string_view sql, const Values& values) {
    std::string found;
    each(sql, values, [&](sqlite3_stmt* statement) {
        found = column(statement, 0);
        return false;
    });
    return found;
}

}  // namespace server
