#include "server/Accounts.h"

#include <cstdio>
#include <filesystem>

#include "server/Calls.h"

namespace server {

namespace fs = std::filesystem;

namespace {

constexpr char kGuest[] = "99";  // the service of a device's own login

int64_t find(const std::map<std::string, int64_t>& all, const std::string& key) {
    const auto found = key.empty() ? all.end() : all.find(key);
    return found == all.end() ? 0 : found->second;
}

}  // namespace

Accounts::Accounts(std::string folder, World& world) : folder_(std::move(folder)), world_(world) {
    fs::create_directories(folder_);
    for (const auto& file : fs::directory_iterator(folder_)) {
        if (file.path().extension() != ".db") continue;
        const int64_t id = std::atoll(file.path().stem().c_str());
        last_ = std::max(last_, id);
        try {
            if (Store* store = player(id)) remember(id, *store);
        } catch (const Damage& fault) {  // he alone can't play
            std::fprintf(stderr, "orrin: the player's file %s is damaged: %s\n",
                         file.path().c_str(), fault.what());
            stores_.erase(id);
            std::erase_if(devices_, [id](const auto& device) { return device.second == id; });
            std::erase_if(logins_, [id](const auto& login) { return login.second == id; });
        } catch (const std::exception& fault) {
            // A new player in his place would hide him for good.
            throw std::runtime_error("the player's file " + file.path().string() + ": " +
                                     fault.what());
        }
    }
}

Store* Accounts::player(int64_t id) {
    std::unique_ptr<Store>& store = stores_[id];
    if (!store) {
        const std::string file = folder_ + "/" + std::to_string(id) + ".db";
        if (!fs::exists(file)) {
            stores_.erase(id);
            return nullptr;
        }
        store = std::make_unique<Store>(file, world_);
        store->run(kPlayerConnection);
    }
    return store.get();
}

void Accounts::remember(int64_t id, Store& store) {
    if (const std::string device = store.value("SELECT DeviceID FROM player"); !device.empty())
        devices_[device] = id;
    // One after another: a login has no line of its own.
    for (int row = 0;; ++row) {
        const std::string login = store.value("SELECT AuthID FROM auth LIMIT 1 OFFSET :row",
                                              {{"row", std::to_string(row)}});
        if (login.empty()) break;
        logins_[login] = id;
    }
}

int64_t Accounts::ofDevice(const std::string& device) const {
    return find(devices_, device);
}

int64_t Accounts::create(const std::string& device, const std::string& language) {
    if (const int64_t known = ofDevice(device)) return known;
    const int64_t id = ++last_;
    // Whole or not at all.
    const std::string file = folder_ + "/" + std::to_string(id) + ".db";
    for (const char* left : {"", "-wal", "-shm"}) fs::remove(file + ".new" + left);  // by a kill
    {
        Store store(file + ".new", world_);
        store.run("BEGIN");
        store.run(kNewPlayer, {{"pid", std::to_string(id)},
                               {"deviceID", device},
                               {"languageID", language.empty() ? "0" : language}});
        store.run("COMMIT");
        store.run("PRAGMA wal_checkpoint(TRUNCATE)");
    }
    fs::rename(file + ".new", file);
    devices_[device] = id;
    return id;
}

int Accounts::link(int64_t id, const std::string& service, const std::string& login) {
    if (login.empty()) return 2002;
    if (const int64_t owner = find(logins_, login)) return owner == id ? 5 : 8;
    player(id)->run("INSERT INTO auth(Service, AuthID) VALUES(:service, :login)",
                    {{"service", service}, {"login", login}});
    logins_[login] = id;
    return 0;
}

int Accounts::moveHere(int64_t id, const std::string& login) {
    const int64_t owner = find(logins_, login);
    if (owner == 0) return 2002;
    const std::string device = player(id)->value("SELECT DeviceID FROM player");
    if (device.empty()) return 0;  // given away before
    setDevice(id, "");
    setDevice(owner, device);
    return 0;
}

int Accounts::suspend(int64_t id) {
    // Who has played as a guest so far keeps all when a service is added.
    const std::string services =
        player(id)->value("SELECT count(*) FROM auth WHERE Service <> :guest", {{"guest", kGuest}});
    if (services == "0") return 1;
    setDevice(id, "");
    return 0;
}

void Accounts::remove(int64_t id) {
    setDevice(id, "");
    player(id)->run("DELETE FROM auth");
    std::erase_if(logins_, [id](const auto& login) { return login.second == id; });
}

void Accounts::renew(int64_t id) {
    Store& store = *player(id);
    const Values who = {{"pid", std::to_string(id)},
                        {"deviceID", store.value("SELECT DeviceID FROM player")},
                        {"languageID", store.value("SELECT LanguageID FROM player")}};
    store.run("BEGIN; CREATE TEMP TABLE kept AS SELECT * FROM auth");
    const auto next = [&store] {
        return store.value(
            "SELECT name FROM main.sqlite_master WHERE type = 'table' AND name NOT "
            "IN ('due', 'sqlite_sequence') LIMIT 1");
    };
    for (std::string table = next(); !table.empty(); table = next())
        store.run("DROP TABLE main." + table);
    store.run(kNewPlayer, who);
    store.run(
        "INSERT INTO auth SELECT * FROM kept; DROP TABLE kept; UPDATE due SET Coin = '0', "
        "Rest = '0', DungeonKey = 0; COMMIT");
}

void Accounts::setDevice(int64_t id, const std::string& device) {
    Store& store = *player(id);
    devices_.erase(store.value("SELECT DeviceID FROM player"));
    store.run("UPDATE player SET DeviceID = :device", {{"device", device}});
    if (!device.empty()) devices_[device] = id;
}

}  // namespace server
