#include "data/Database.h"

#include <fcntl.h>
#include <sqlcipher/sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstring>
#include <filesystem>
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
constexpr std::chrono::seconds kPatience(10);

std::runtime_error cannotOpen() {
    return std::runtime_error("failed to set encrypt key.");
}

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
    // Nobody else writes, so a log of changes needs no shared memory. Told before the first page.
    if (code == SQLITE_OK && (flags & SQLITE_OPEN_READWRITE) != 0)
        code =
            sqlite3_exec(opened, "PRAGMA main.locking_mode=EXCLUSIVE", nullptr, nullptr, nullptr);
    if (code == SQLITE_OK)
        code = sqlite3_exec(opened, "PRAGMA schema_version", nullptr, nullptr, nullptr);
    if (code == SQLITE_OK) return connection;
    engine::log::error("%s could not be opened: %s", path.c_str(), sqlite3_errstr(code));
    return nullptr;
}

// Whether a table that only our own databases have is there and filled. An empty file opens like
// any other.
constexpr char kScores[] = "SELECT 1 FROM main.tb_score", kZones[] = "SELECT 1 FROM main.tb_zone",
               kAttachedZones[] = "SELECT 1 FROM game.tb_zone";
bool isOurs(sqlite3* connection, const char* rows) {
    return Query(connection, rows).next();
}

// Looks at every page, too.
bool isSound(const std::string& path, bool isUser) {
    // The player's may hold a log of changes, which a reader alone could not take in.
    const Connection connection =
        openKeyed(path, isUser ? SQLITE_OPEN_READWRITE : SQLITE_OPEN_READONLY);
    if (!connection) return false;
    Query check(connection.get(), "PRAGMA quick_check(1)");
    return check.next() && check.view(0) == "ok" &&
           isOurs(connection.get(), isUser ? kScores : kZones);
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

// Tells a file from the one that takes its place.
uint64_t identity(const std::string& path) {
    struct stat file {};
    return ::stat(path.c_str(), &file) == 0 ? file.st_ino : 0;
}

void removeSideFiles(const std::string& path) {
    // A journal that a killed run left behind belongs to the old file, not to the new one.
    for (const char* ending : {"-journal", "-wal", "-shm"}) std::remove((path + ending).c_str());
}

bool hasSameBytes(const std::string& one, const std::string& other) {
    std::error_code problem;
    const auto size = std::filesystem::file_size(one, problem);
    if (problem || size != std::filesystem::file_size(other, problem)) return false;
    std::ifstream first(one, std::ios::binary), second(other, std::ios::binary);
    std::vector<char> a(1 << 16), b(a.size());
    while (first && second) {
        first.read(a.data(), static_cast<std::streamsize>(a.size()));
        second.read(b.data(), static_cast<std::streamsize>(b.size()));
        if (first.gcount() != second.gcount() ||
            !std::equal(a.begin(), a.begin() + first.gcount(), b.begin()))
            return false;
    }
    return first.eof() && second.eof();
}

// SQLite's code.
int copyBytes(const std::string& from, const std::string& to) {
    std::ifstream source(from, std::ios::binary);
    if (!source || source.peek() == std::ifstream::traits_type::eof()) return SQLITE_CANTOPEN;
    std::ofstream target(to, std::ios::binary | std::ios::trunc);
    target << source.rdbuf();
    target.close();
    // A stream that ran out of room may still call itself good.
    std::error_code problem;
    const bool isWhole =
        target && std::filesystem::file_size(to, problem) == std::filesystem::file_size(from);
    return isWhole ? SQLITE_OK : SQLITE_FULL;
}

bool isNoRoom(int code) {
    return code == SQLITE_FULL || (code & 0xff) == SQLITE_IOERR;
}

void syncToDisk(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY);
    if (file < 0) return;
    ::fsync(file);
    ::close(file);
}

// Puts the key on a plain database, in one step: its content goes into a new file that has the key.
int encrypt(const std::string& path) {
    const std::string keyed = path + ".keyed";
    std::remove(keyed.c_str());  // a killed run may have left half of one
    removeSideFiles(keyed);
    sqlite3* opened = nullptr;
    // What is attached may only be created when this one might have been, too.
    int code =
        sqlite3_open_v2(path.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    Connection connection(opened);
    if (code == SQLITE_OK) code = run(opened, "ATTACH DATABASE ? AS keyed KEY ?", keyed, rawKey());
    if (code == SQLITE_OK) code = run(opened, "SELECT sqlcipher_export('keyed')");
    if (code == SQLITE_OK) code = run(opened, "DETACH DATABASE keyed");
    connection.reset();
    if (code == SQLITE_OK) {
        syncToDisk(keyed);
        removeSideFiles(path);
        if (std::rename(keyed.c_str(), path.c_str()) == 0) return SQLITE_OK;
        code = SQLITE_IOERR;
    }
    engine::log::error("The key could not be put on %s: %s", path.c_str(), sqlite3_errstr(code));
    std::remove(keyed.c_str());
    return code;
}

}  // namespace

bool copyShippedDatabase(const std::string& name, bool* isFull) {
    const std::string source = engine::files::fullPath("data/" + name), target = pathOf(name);
    const std::string fresh = target + ".new";
    const auto fail = [&](int code, const char* why) {
        std::remove(fresh.c_str());
        const bool hasNoRoom = isNoRoom(code);
        if (hasNoRoom && name == kUser && isSound(target, true)) {
            engine::log::warning("%s was not copied for want of room; the old one goes on", kUser);
            return true;
        }
        engine::log::error("%s was not copied: %s", name.c_str(),
                           hasNoRoom ? "there is no room for it" : why);
        if (isFull) *isFull = hasNoRoom;
        return false;
    };
    if (source.empty()) return fail(SQLITE_CANTOPEN, "it does not ship with this game");
    if (name == kGame && hasSameBytes(source, target)) return true;
    removeSideFiles(fresh);
    if (const int code = copyBytes(source, fresh)) return fail(code, "it could not be read");
    if (isPlain(fresh))
        if (const int code = encrypt(fresh)) return fail(code, "it has no key and takes none");
    if (!isSound(fresh, name == kUser))
        return fail(SQLITE_CORRUPT, "it is damaged, foreign or has another key");
    syncToDisk(fresh);

    int code = SQLITE_OK;
    const bool wasClosed = Database::getInstance()->whileClosed([&] {
        removeSideFiles(target);
        if (std::rename(fresh.c_str(), target.c_str()) != 0) code = SQLITE_CANTOPEN;
    });
    if (!wasClosed) return fail(SQLITE_BUSY, "the old copy is still in use");
    return code == SQLITE_OK || fail(code, "it could not be put in place");
}

// --- the gate ---

Database::~Database() {
    for (Shared* shared : {&user_, &game_}) drop(*shared);
}

bool Database::isFileExist() const {
    return engine::files::exists(pathOf(kGame));
}

int Database::getReferenceCount() const {
    std::lock_guard guard(lock_);
    return users();
}

bool Database::whileClosed(const std::function<void()>& work) {
    std::unique_lock guard(lock_);
    ++waiting_;
    const bool isClosed = changed_.wait_for(guard, kPatience, [this] { return users() == 0; });
    if (isClosed) {
        for (Shared* shared : {&game_, &user_}) drop(*shared);
        work();
    }
    --waiting_;
    changed_.notify_all();
    return isClosed;
}

sqlite3* Database::open(Shared& shared, bool isUser) {
    std::unique_lock guard(lock_);
    // Whoever has one open already may need the other to come to an end.
    changed_.wait(guard, [this] { return waiting_ == 0 || users() > 0; });
    // One that nobody uses stays open for the next, as long as its files are the same.
    const uint64_t file = identity(pathOf(isUser ? kUser : kGame));
    const uint64_t content = isUser ? identity(pathOf(kGame)) : file;
    if (shared.users == 0 && (shared.file != file || shared.content != content || file == 0))
        drop(shared);
    if (!shared.connection) {
        // A file that came another way than by our copy may still lack the key.
        for (const char* name : {kGame, kUser})
            if (isPlain(pathOf(name)) && encrypt(pathOf(name)) != SQLITE_OK) throw cannotOpen();
        const int mode = isUser ? SQLITE_OPEN_READWRITE : SQLITE_OPEN_READONLY;
        Connection connection =
            openKeyed(pathOf(isUser ? kUser : kGame), mode | SQLITE_OPEN_FULLMUTEX);
        const bool isReady = connection && isOurs(connection.get(), isUser ? kScores : kZones) &&
                             (!isUser || (run(connection.get(), "ATTACH DATABASE ? AS game KEY ?",
                                              pathOf(kGame), rawKey()) == SQLITE_OK &&
                                          isOurs(connection.get(), kAttachedZones)));
        if (!isReady) throw cannotOpen();
        // A change waits for no disk, and yet a loss of power leaves a whole file: the next start
        // goes on with it if there is no room for a new one.
        if (isUser) {
            run(connection.get(), "PRAGMA main.journal_mode=WAL");
            run(connection.get(), "PRAGMA main.synchronous=NORMAL");
        }
        shared.connection = connection.release();
        shared.file = identity(pathOf(isUser ? kUser : kGame));
        shared.content = identity(pathOf(kGame));
    }
    ++shared.users;
    return shared.connection;
}

void Database::close(Shared& shared) {
    std::lock_guard guard(lock_);
    if (shared.users == 0 || --shared.users > 0) return;
    changed_.notify_all();
}

void Database::drop(Shared& shared) {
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

sqlite3* OpenDatabases::game() const {
    if (!game_) game_ = Database::getInstance()->openGameDB();
    return game_;
}
sqlite3* OpenDatabases::user() const {
    if (!user_) user_ = Database::getInstance()->openUserDB();
    return user_;
}

OpenDatabases::~OpenDatabases() {
    if (user_) Database::getInstance()->closeUserDB();
    if (game_) Database::getInstance()->closeGameDB();
}

}  // namespace DB
