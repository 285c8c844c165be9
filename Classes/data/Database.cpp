#include "data/Database.h"

#include <fcntl.h>
#include <sqlcipher/sqlite3.h>
#include <unistd.h>

#include <cstdio>
#include <cstring>
#include <fstream>
#include <stdexcept>

#include "BuildSettings.h"
#include "data/Query.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace DB {

namespace {

constexpr char kGame[] = "gamedata.db", kUser[] = "userdata.db";
constexpr char kPlainHeader[] = "SQLite format 3";

std::string pathOf(const std::string& name) {
    return engine::files::writableDirectory() + name;
}

// The key in its raw form; a text would go through a slow derivation at every open.
std::string rawKey() {
    return std::string("x'") + build_settings::kDatabaseKey + "'";
}

struct Closer {
    void operator()(sqlite3* connection) const { sqlite3_close(connection); }
};
using Connection = std::unique_ptr<sqlite3, Closer>;

// Opens with the key and reads a page, since a wrong key shows only then. Null, logged, when it
// fails.
Connection openKeyed(const std::string& path, int flags) {
    sqlite3* opened = nullptr;
    int code = sqlite3_open_v2(path.c_str(), &opened, flags, nullptr);
    Connection connection(opened);
    const std::string key = rawKey();
    if (code == SQLITE_OK) code = sqlite3_key(opened, key.data(), static_cast<int>(key.size()));
    if (code == SQLITE_OK)
        code =
            sqlite3_exec(opened, "SELECT count(*) FROM sqlite_master", nullptr, nullptr, nullptr);
    if (code == SQLITE_OK) return connection;
    engine::log::error("%s could not be opened: %s", path.c_str(), sqlite3_errstr(code));
    return nullptr;
}

// Runs a statement whose one or two "?" are texts.
int run(sqlite3* connection, const char* sql, const std::string& first = "",
        const std::string& second = "") {
    sqlite3_stmt* statement = nullptr;
    int code = sqlite3_prepare_v2(connection, sql, -1, &statement, nullptr);
    if (code != SQLITE_OK) return code;
    const std::string* texts[] = {&first, &second};
    for (int i = 0; i < sqlite3_bind_parameter_count(statement); ++i)
        sqlite3_bind_text(statement, i + 1, texts[i]->data(), static_cast<int>(texts[i]->size()),
                          SQLITE_STATIC);
    do code = sqlite3_step(statement);
    while (code == SQLITE_ROW);
    sqlite3_finalize(statement);
    return code == SQLITE_DONE ? SQLITE_OK : code;
}

bool isPlain(const std::string& path) {
    char header[sizeof kPlainHeader] = {};
    std::ifstream(path, std::ios::binary).read(header, sizeof header);
    return std::memcmp(header, kPlainHeader, sizeof header) == 0;
}

// Writes the content of a plain database into a new file that has the key.
bool encrypt(const std::string& plain, const std::string& keyed) {
    sqlite3* opened = nullptr;
    const int code = sqlite3_open_v2(plain.c_str(), &opened, SQLITE_OPEN_READWRITE, nullptr);
    const Connection connection(opened);
    return code == SQLITE_OK &&
           run(opened, "ATTACH DATABASE ? AS keyed KEY ?", keyed, rawKey()) == SQLITE_OK &&
           run(opened, "SELECT sqlcipher_export('keyed')") == SQLITE_OK &&
           run(opened, "DETACH DATABASE keyed") == SQLITE_OK;
}

void removeSideFiles(const std::string& path) {
    // A journal that a killed run left behind belongs to the old file, not to the new one.
    for (const char* ending : {"-journal", "-wal", "-shm"}) std::remove((path + ending).c_str());
}

bool copyBytes(const std::string& from, const std::string& to) {
    std::ifstream source(from, std::ios::binary);
    std::ofstream target(to, std::ios::binary | std::ios::trunc);
    if (!source || !target) return false;
    target << source.rdbuf();
    target.flush();
    return source.good() && target.good();
}

void syncToDisk(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY);
    if (file < 0) return;
    ::fsync(file);
    ::close(file);
}

// Coins and keys that the server has not heard of when the game was killed go on into the new file.
void keepGains(const std::string& from, const std::string& to) {
    if (!engine::files::exists(from)) return;
    const Connection before = openKeyed(from, SQLITE_OPEN_READWRITE);
    const Connection after = openKeyed(to, SQLITE_OPEN_READWRITE);
    if (!before || !after) return;
    for (Query gains(before.get(),
                     "SELECT ItemCategory, IntVar, StrVar FROM tb_score WHERE ItemCategory IN "
                     "('3992', '3994')");
         gains.next();)
        Query(after.get(), "UPDATE tb_score SET IntVar=?, StrVar=? WHERE ItemCategory=?",
              {gains.integer(1), gains.text(2), gains.text(0)})
            .run();
}

}  // namespace

bool copyShippedDatabase(const std::string& name) {
    const std::string source = engine::files::fullPath("data/" + name), target = pathOf(name);
    const std::string fresh = target + ".new", keyed = target + ".keyed";
    const auto fail = [&](const char* why) {
        engine::log::error("%s was not copied: %s", name.c_str(), why);
        std::remove(fresh.c_str());
        std::remove(keyed.c_str());
        return false;
    };
    if (source.empty()) return fail("it does not ship with this game");
    if (!copyBytes(source, fresh)) return fail("it could not be read or written");
    if (isPlain(fresh)) {
        std::remove(keyed.c_str());
        if (!encrypt(fresh, keyed)) return fail("the key could not be put on it");
        removeSideFiles(fresh);
        if (std::rename(keyed.c_str(), fresh.c_str()) != 0) return fail("it could not be renamed");
    }
    if (!openKeyed(fresh, SQLITE_OPEN_READONLY)) return fail("it is damaged or has another key");
    if (name == kUser) keepGains(target, fresh);
    syncToDisk(fresh);
    removeSideFiles(target);
    if (std::rename(fresh.c_str(), target.c_str()) != 0)
        return fail("it could not be put in place");
    return true;
}

// --- the gate
// ----------------------------------------------------------------------------------------------

Database* Database::getInstance() {
    static auto* database = new Database();
    return database;
}

Database::Database() = default;

bool Database::isFileExist() const {
    return engine::files::exists(pathOf(kGame));
}

int Database::getReferenceCount() const {
    std::lock_guard guard(lock_);
    return game_.users + user_.users;
}

sqlite3* Database::open(Shared& shared, bool isUser) {
    std::lock_guard guard(lock_);
    if (shared.users == 0) {
        const int mode = isUser ? SQLITE_OPEN_READWRITE : SQLITE_OPEN_READONLY;
        Connection connection =
            openKeyed(pathOf(isUser ? kUser : kGame), mode | SQLITE_OPEN_FULLMUTEX);
        const bool isReady =
            connection && (!isUser || run(connection.get(), "ATTACH DATABASE ? AS game KEY ?",
                                          pathOf(kGame), rawKey()) == SQLITE_OK);
        if (!isReady) throw std::runtime_error("failed to set encrypt key.");
        shared.connection = connection.release();
    }
    ++shared.users;
    return shared.connection;
}

void Database::close(Shared& shared) {
    std::lock_guard guard(lock_);
    if (shared.users == 0 || --shared.users > 0) return;
    sqlite3_close(shared.connection);
    shared.connection = nullptr;
}

sqlite3* Database::openGameDB() {
    return open(game_, false);
}
sqlite3* Database::openUserDB() {
    return open(user_, true);
}
void Database::closeGameDB() {
    close(game_);
}
void Database::closeUserDB() {
    close(user_);
}

OpenDatabases::OpenDatabases() : game_(Database::getInstance()->openGameDB()) {
    try {
        user_ = Database::getInstance()->openUserDB();
    } catch (...) {
        Database::getInstance()->closeGameDB();
        throw;
    }
}

OpenDatabases::~OpenDatabases() {
    Database::getInstance()->closeUserDB();
    Database::getInstance()->closeGameDB();
}

}  // namespace DB
