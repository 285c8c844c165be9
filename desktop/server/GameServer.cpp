#include "server/GameServer.h"

#include <arpa/inet.h>
#include <httplib.h>
#include <sys/socket.h>

#include <chrono>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <map>
#include <random>
#include <set>
#include <sstream>

#include "BuildSettings.h"
#include "data/JsonReader.h"
#include "data/JsonWriter.h"
#include "server/Accounts.h"
#include "server/Calls.h"
#include "server/Rubbish.h"
#include "server/Tools.h"

namespace server {

namespace {

constexpr std::size_t kSeenKept = 1000;  // calls

constexpr int kNoPlayer = 3, kTakenOver = 10002, kBlocked = 10003;

std::string secret() {
    std::random_device chance;
    char text[33];
    std::snprintf(text, sizeof text, "%08x%08x%08x%08x", chance(), chance(), chance(), chance());
    return text;
}

std::vector<std::string> split(const std::string& path) {
    std::vector<std::string> parts;
    std::istringstream in(path);
    for (std::string part; std::getline(in, part, '/');) parts.push_back(part);
    return parts;
}

// Whether a path has the form of a call's; takes what stands in place of its names.
bool matches(const std::vector<std::string>& form, const std::vector<std::string>& path,
             Values& values) {
    if (form.size() != path.size()) return false;
    for (std::size_t i = 0; i < form.size(); ++i)
        if (form[i].front() != '{' && form[i] != path[i]) return false;
    for (std::size_t i = 0; i < form.size(); ++i)
        if (form[i].front() == '{') values[form[i].substr(1, form[i].size() - 2)] = path[i];
    return true;
}

struct Reply {
    int code = 0;
    std::string object = "{}", list = "null";
};

// What was ordered for a kind, or for all.
std::optional<int> toldFor(const std::map<int, int>& orders, int kind) {
    const auto order = orders.contains(kind) ? orders.find(kind) : orders.find(0);
    return order == orders.end() ? std::nullopt : std::optional(order->second);
}

// Without its head, which tells how things stand now.
std::string envelope(const Reply& reply, const std::string& method) {
    JsonWriter name;
    return "\"ResultCode\":" + std::to_string(reply.code) +
           ",\"ResultReference\":\"\",\"RequestMethod\":" + name.add(method).text() +
           ",\"ResponseObject\":" + reply.object + ",\"ResponseList\":" + reply.list + "}";
}

// Clocks are set right by some seconds all the time, also at midnight. One that went back long ago
// may have left its gift's day ahead.
void holdAtNow(Store& player) {
    if (player.value("SELECT Seen > now() + 60 OR GiftDay > today() + 1 FROM player") == "1")
        player.run(kHoldAtNow);
}

}  // namespace

struct GameServer::State {
    explicit State(Options given)
        : options(std::move(given)),
          world{options.now ? options.now
                            : [] {
                                  return std::chrono::duration_cast<std::chrono::seconds>(
                                             std::chrono::system_clock::now().time_since_epoch())
                                      .count();
                              },
                std::mt19937_64{20250307}, options.content, options.catalogue},
          common("", world),
          accounts(options.players, world) {
        for (const Call& call : calls()) forms.push_back(split("/" + call.path));
    }

    void serve(const httplib::Request& request, httplib::Response& response);
    std::string answer(const httplib::Request& request, Seen& record, bool& isLost);
    bool serveTool(const httplib::Request& request, httplib::Response& response);
    Values given(const httplib::Request& request);
    const Call* find(const std::vector<std::string>& path, Values& values, int& kind);
    std::string workOnce(Store& player, const Call& call, const Values& values,
                         const std::string& method, const std::string& id);
    Reply perform(Store& store, const Call& call, const Values& values);
    int64_t whoAsks(const httplib::Request& request, const Values& values);
    Store* whoPlays(const httplib::Request& request, const Values& values);
    Reply road(const std::string& method, const Values& values);

    Options options;
    World world;
    Store common;  // without a player
    Accounts accounts;
    std::vector<std::vector<std::string>> forms;  // of the calls' paths

    httplib::Server http;
    std::thread thread;
    int port = 0;
    std::deque<Seen> seen;      // the last ones
    std::map<int, int> counts;  // of all
    int64_t last = 0;           // the player who was here last
    bool trusts = false;        // what our own tools give

    // How it shall misbehave. Kind 0 = all.
    struct Manners {
        bool isDown = false, isClosed = false;
        int event = 0;
        double slow = 0;
        std::string version = build_settings::kAppVersion;
        std::map<int, int> status, code;
        std::set<int> lostReplies, trouble;
        std::optional<std::mt19937_64> rubbish;
    };
    Manners manners;
    std::mutex lock;
};

GameServer::GameServer(Options options) : state_(std::make_unique<State>(std::move(options))) {
    State& state = *state_;
    const auto serve = [&state](const httplib::Request& request, httplib::Response& response) {
        // A page in the player's browser has no say here, whatever name it turned to this machine.
        std::string host = request.get_header_value("Host");
        host.resize(std::min(host.size(), host.find(':')));
        if ((host == "127.0.0.1" || host == "localhost") &&
            request.get_header_value("Sec-Fetch-Site") != "cross-site")
            state.serve(request, response);
        else
            response.status = 403;
    };
    state.http.Get(".*", serve);
    state.http.Post(".*", serve);
    state.http.Put(".*", serve);
    state.http.Delete(".*", serve);
    state.http.set_tcp_nodelay(true);
    // The library's own choice lets a second server listen at the same port.
    state.http.set_socket_options([](int socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    state.http.set_keep_alive_max_count(1000000);
    state.http.set_keep_alive_timeout(30);
    // It looks up now and then: an accept that began as the server was stopped would never end.
    state.http.set_idle_interval(1, 0);
    state.http.new_task_queue = [] { return new httplib::ThreadPool(16); };
    constexpr char kHere[] = "127.0.0.1";
    const int wanted = state.options.port;
    if (wanted != 0 && !state.http.bind_to_port(kHere, wanted)) return;
    state.port = wanted != 0 ? wanted : std::max(0, state.http.bind_to_any_port(kHere));
    if (state.port == 0) return;
    state.thread = std::thread([&state] { state.http.listen_after_bind(); });
    while (!state.http.is_running()) std::this_thread::yield();
}

// Ends the connections that are kept open: each would hold its thread for another half minute.
static void hangUp(int port) {
    std::error_code ignored;
    for (const auto& file : std::filesystem::directory_iterator("/proc/self/fd", ignored)) {
        const int socket = std::atoi(file.path().filename().c_str());
        sockaddr_in own{};
        socklen_t length = sizeof own;
        if (getsockname(socket, reinterpret_cast<sockaddr*>(&own), &length) == 0 &&
            own.sin_family == AF_INET && ntohs(own.sin_port) == port)
            shutdown(socket, SHUT_RDWR);
    }
}

GameServer::~GameServer() {
    state_->http.stop();
    if (state_->port != 0) hangUp(state_->port);
    if (state_->thread.joinable()) state_->thread.join();
}

int GameServer::port() const {
    return state_->port;
}

std::string GameServer::address() const {
    return "http://127.0.0.1:" + std::to_string(state_->port);
}

// --- answering ---

void GameServer::State::serve(const httplib::Request& request, httplib::Response& response) {
    const std::lock_guard guard(lock);
    Seen record{0, request.method, request.target, request.body, {}};
    for (const auto& [name, value] : request.headers) record.headers.emplace_back(name, value);
    bool isLost = manners.isDown;
    std::string body;
    if (!isLost && request.path == "/ping.htm")
        body = "ok";
    else if (!isLost && (trusts || options.port != 0) && serveTool(request, response))
        return seen.push_back(std::move(record));
    else if (!isLost)
        body = answer(request, record, isLost);
    const int kind = record.kind;
    ++counts[kind];
    seen.push_back(std::move(record));
    if (seen.size() > kSeenKept) seen.pop_front();
    if (const auto status = toldFor(manners.status, kind)) {
        response.status = *status;
        return response.set_content("error", "text/plain");
    }
    if (isLost)  // the connection breaks before the answer is through
        return response.set_content_provider(
            16, "text/plain", [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
    if (manners.rubbish) body = spoiled(std::move(body), *manners.rubbish);
    if (manners.slow > 0) response.set_header("X-Reply-After", std::to_string(manners.slow));
    response.set_content(body, "application/json; charset=utf-8");
}

bool GameServer::State::serveTool(const httplib::Request& request, httplib::Response& response) {
    const std::vector<std::string> path = split(request.path);
    for (const ToolCall& call : toolCalls()) {
        Values values;
        if (request.method != call.method || !matches(split(call.path), path, values)) continue;
        const JsonDocument sent(request.body);
        for (const char* name : {"UserID", "HeroID"})
            if (sent.root().has(name)) values[name] = std::to_string(sent.root()[name].integer64());
        const auto user = values.find("UserID");
        const int64_t id = user == values.end() ? last : std::atoll(user->second.c_str());
        Store* const store = id > 0 ? accounts.player(id) : nullptr;
        response.status = store ? 200 : 404;
        if (!store) return true;
        if (call.account == ToolCall::Goes) accounts.remove(id);
        if (call.account == ToolCall::BeginsAnew) accounts.renew(id);
        store->run(call.script, values);
        std::string answer = "{}";
        if (!call.object.empty()) answer = store->row(call.object, values, Store::Form::Object);
        if (!call.members.empty())
            answer = "{\"members\":" + store->rows(call.members, values) + "}";
        response.set_content(answer, "application/json; charset=utf-8");
        return true;
    }
    return false;
}

std::string GameServer::State::answer(const httplib::Request& request, Seen& record, bool& isLost) {
    const std::vector<std::string> path = split(request.path);
    const std::string method = path.empty() ? "" : path.back();
    std::string body;
    try {
        Values values = given(request);
        const Call* call = find(path, values, record.kind);
        const bool needsPlayer = call && !(call->manner & Call::kNobody);
        Store* player = needsPlayer ? whoPlays(request, values) : nullptr;
        // What changes something comes with a number. When it comes again, since its answer was
        // lost, it gets that answer.
        const std::string id =
            player && !call->script.empty() ? request.get_header_value("X-Request-Id") : "";
        if (!id.empty())
            body = player->value("SELECT Body FROM reply WHERE ID = :id", {{"id", id}});
        if (body.empty()) {
            // Told to refuse, it does nothing; what it has done before, it stands by.
            if (const auto code = toldFor(manners.code, record.kind)) throw Refusal{*code};
            // A call of the game that asks for what there is not, or none of its calls.
            if (!call) throw Refusal{record.kind != 0 ? 2002 : 5001};
            // Without a token nobody has taken over: the caller just has none.
            if (needsPlayer && !player)
                throw Refusal{request.get_header_value("Authorization") == "Bearer" ? 2002
                                                                                    : kTakenOver};
            if (player)
                body = workOnce(*player, *call, values, method, id);
            else if (call->manner & Call::kAccounts)
                body = envelope(road(method, values), method);
            else
                body = envelope(perform(common, *call, values), method);
        }
    } catch (const Refusal& refusal) {
        body = envelope({refusal.code}, method);
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "game server: %s: %s\n", method.c_str(), fault.what());
        body = envelope({5000}, method);
    }
    if (manners.trouble.contains(record.kind)) body = envelope({5000}, method);
    isLost = manners.lostReplies.erase(record.kind) > 0;
    return "{\"EventState\":" + std::to_string(manners.event) + "," + body;
}

// What a call brings along, by name, and what its work depends on besides.
Values GameServer::State::given(const httplib::Request& request) {
    Values values;
    for (const auto& [name, value] : request.params) values[name] = value;
    if (const auto data = values.find("playData"); data != values.end()) {
        const JsonDocument report(data->second);
        for (const auto& [name, value] : report.root().members())
            values[std::string(name)] =
                value.isText() ? value.text() : std::to_string(value.integer64());
    }
    if (values.contains("boxID")) values["shopID"] = values["boxID"];
    if (const std::string time = request.get_header_value("X-Collected-At"); !time.empty())
        values["collectedAt"] = time;
    values["json"] = request.body;
    values["method"] = request.method;
    values["isTrusted"] = trusts ? "1" : "0";
    values["isEmergency"] = manners.event == 111 ? "1" : "0";
    // The end of a play names it, but not its type.
    if (values.contains("userPlayID") && !values.contains("playType"))
        if (Store* player = accounts.player(whoAsks(request, values)))
            values["playType"] =
                player->value("SELECT Type FROM play WHERE ID = :userPlayID", values);
    return values;
}

// The row that does the work, and the call's kind, also when no row has what is asked.
const Call* GameServer::State::find(const std::vector<std::string>& path, Values& values,
                                    int& kind) {
    for (std::size_t i = 0; i < forms.size(); ++i) {
        const Call& call = calls()[i];
        if (!matches(forms[i], path, values)) continue;
        kind = call.kind;
        if (call.when.empty()) return &call;
        const std::size_t equals = call.when.find('=');
        const auto value = values.find(call.when.substr(0, equals));
        if (value != values.end() && value->second == call.when.substr(equals + 1)) return &call;
    }
    return nullptr;
}

// The work and its answer are written down together, or neither is.
std::string GameServer::State::workOnce(Store& player, const Call& call, const Values& values,
                                        const std::string& method, const std::string& id) {
    player.run("BEGIN");
    try {
        // Who else writes to the file is waited for here, and only before anything was read.
        player.run("UPDATE player SET Seen = Seen");
        holdAtNow(player);
        const std::string body = envelope(perform(player, call, values), method);
        player.run("UPDATE player SET Seen = now()");
        if (!id.empty())
            player.run(
                "INSERT INTO reply VALUES(:id, :body); DELETE FROM reply WHERE rowid < (SELECT "
                "max(rowid) FROM reply) - 5000",
                {{"id", id}, {"body", body}});
        player.run("COMMIT");
        return body;
    } catch (...) {
        player.run("ROLLBACK");
        throw;
    }
}

Reply GameServer::State::perform(Store& store, const Call& call, const Values& values) {
    if (call.kind == 33) {
        store.run("DELETE FROM sent");
        const auto list = values.find("userHeroStatesList");
        const JsonDocument heroes(list == values.end() ? "" : list->second);
        for (const JsonValue& hero : heroes.root().items())
            store.run("INSERT INTO sent VALUES(:hero, :state, :position, 0)",
                      {{"hero", std::to_string(hero["HeroID"].integer())},
                       {"state", std::to_string(hero["ActiveState"].integer())},
                       {"position", std::to_string(hero["PositionID"].integer())}});
    }
    if (call.kind == 100 && !JsonDocument(values.at("json")).root().isArray()) throw Refusal{2002};
    store.run(call.script, values);
    Reply reply;
    if (!call.object.empty()) {
        using Form = Store::Form;
        const Form form = call.manner & Call::kArray   ? Form::Array
                          : call.manner & Call::kValue ? Form::Value
                                                       : Form::Object;
        if (const std::string found = store.row(call.object, values, form); !found.empty())
            reply.object = found;
    }
    if (!call.list.empty()) reply.list = store.rows(call.list, values);
    return reply;
}

// A session's key with its player, or the web token: "100001.5f0e...".
int64_t GameServer::State::whoAsks(const httplib::Request& request, const Values& values) {
    const auto key = values.find("userKey"), id = values.find("userID");
    std::string token = request.get_header_value("Authorization");
    const bool hasToken = token.rfind("Bearer ", 0) == 0;
    if (hasToken) token.erase(0, 7);
    const int64_t player = hasToken             ? std::atoll(token.c_str())
                           : id != values.end() ? std::atoll(id->second.c_str())
                                                : 0;
    Store* store = player > 0 ? accounts.player(player) : nullptr;
    if (!store) return 0;
    const std::string own =
        store->value(hasToken ? "SELECT Token FROM player" : "SELECT Session FROM player");
    const std::string& shown = hasToken ? token : key == values.end() ? std::string() : key->second;
    return !own.empty() && own == shown ? player : 0;
}

// His file; null when he is unknown, or his session is over.
Store* GameServer::State::whoPlays(const httplib::Request& request, const Values& values) {
    const int64_t id = whoAsks(request, values);
    Store* player = accounts.player(id);
    if (!player) return nullptr;
    last = id;
    if (player->value("SELECT State FROM player") == "1") throw Refusal{kBlocked};
    return player;
}

// Sessions and logins, which concern more than one player's file.
Reply GameServer::State::road(const std::string& method, const Values& values) {
    const auto value = [&values](const char* name) {
        const auto found = values.find(name);
        return found == values.end() ? std::string() : found->second;
    };
    if (method == "GetAppVersionDataByPlatformLatest") {
        JsonWriter json;
        json.beginObject()
            .add("PlatformInfoID", 2)
            .add("VersionCode", manners.version)
            .add("MajorV", 1)
            .add("MinorV", 0)
            .add("VersionActive", common.value("SELECT strftime('%Y-%m-%dT%H:%M:%S', now() + 3600, "
                                               "'unixepoch')"))
            .add("ServerState", manners.isClosed ? 0 : 1)
            .end();
        return Reply{0, json.text()};
    }
    if (method == "CreateUserInfo") {
        if (value("deviceID").empty()) throw Refusal{2002};
        accounts.create(value("deviceID"), value("languageID"));
        return Reply{};
    }
    if (method == "GetUserSession") {
        const int64_t id = accounts.ofDevice(value("deviceID"));
        if (id == 0) return Reply{kNoPlayer, "[]"};
        Store& store = *accounts.player(id);
        last = id;
        holdAtNow(store);
        store.run(kComeBack);
        store.run("UPDATE player SET Session = :session, Token = PID || '.' || :token",
                  {{"session", secret()}, {"token", secret()}});
        return Reply{0, store.row("SELECT PID, Session, strftime('%Y-%m-%dT%H:%M:%S', Logoff, "
                                  "'unixepoch') FROM player",
                                  {}, Store::Form::Array)};
    }
    const int64_t player = whoAsks({}, values);
    if (player == 0) throw Refusal{kTakenOver};
    if (method == "InsertUserAuth")
        return Reply{accounts.link(player, value("authServiceID"), value("authID"))};
    const std::string device = accounts.player(player)->value("SELECT DeviceID FROM player");
    const int code = method == "SuspendUserInfo" ? accounts.suspend(player)
                                                 : accounts.moveHere(player, value("authID"));
    if (code > 9) throw Refusal{code};
    JsonWriter json;
    json.beginArray().beginObject().beginObject("UserInfo");
    if (method == "SuspendUserInfo")
        json.add("UserState", code);
    else
        json.add("PID", player).add("DeviceID", device);
    return Reply{0, "{}", json.end().end().end().text()};
}

// --- steering ---

namespace {

// All heroes are the player's, armed, and three of them stand on the ground. The lessons are over:
// they would bring the heroes one after another.
constexpr char kParty[] = R"sql(
  INSERT INTO goods SELECT 3021, DefaultWeaponItemID, 1 FROM hero JOIN game.tb_hero h ON h.Id = HeroID WHERE ActiveState = 0;
  INSERT OR IGNORE INTO skin SELECT DefaultSkinItemID FROM game.tb_hero;
  UPDATE hero SET Lv = :level, PositionID = CASE HeroID WHEN 10100001 THEN 1 WHEN 10100002 THEN 2 WHEN 10100005 THEN 3 ELSE 0 END;
  UPDATE hero SET ActiveState = 1 + (PositionID > 0);
  UPDATE player SET TutorialNum = 40430000;
)sql";

// Each with a ruby.
constexpr char kWriteLetters[] = R"sql(
CREATE TEMP TABLE written AS WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < :count)
  SELECT i + (SELECT ifnull(max(ID), 0) FROM letter) AS ID FROM n WHERE :count > 0;
INSERT INTO letter(ID, Subject, Body, CreatedAt) SELECT ID, 'gift', '', now() FROM written;
INSERT INTO letter_item(Letter, ItemID, ItemCategory, Quantity) SELECT ID, 30100003, 3993, 1 FROM written;
DROP TABLE written;
)sql";

}  // namespace

bool GameServer::steer(const std::string& order) {
    const std::lock_guard guard(state_->lock);
    State::Manners& manners = state_->manners;
    std::istringstream words(order);
    std::string verb, rest;
    words >> verb;
    std::getline(words >> std::ws, rest);
    std::istringstream numbers(rest);
    int first = 0, kind = 0;
    const bool hasNumber = static_cast<bool>(numbers >> first);
    numbers >> kind;

    if (verb == "down" || verb == "up")
        manners.isDown = verb == "down";
    else if (verb == "status" && hasNumber)
        manners.status[kind] = first;
    else if (verb == "code" && hasNumber)
        manners.code[kind] = first;
    else if (verb == "event" && hasNumber)
        manners.event = first;
    else if (verb == "version" && !rest.empty())
        manners.version = rest;
    else if (verb == "maintenance")
        manners.isClosed = true;
    else if (verb == "slow" && !rest.empty())
        manners.slow = std::atof(rest.c_str());
    else if (verb == "drop-reply" && hasNumber)
        manners.lostReplies.insert(first);
    else if (verb == "trouble" && hasNumber)
        manners.trouble.insert(first);
    else if (verb == "rubbish" && hasNumber)
        manners.rubbish.emplace(static_cast<uint64_t>(first));
    else if (verb == "trust")
        state_->trusts = true;
    else if (verb == "heal")
        manners = {};
    else if (verb == "set" || verb == "sql" || (verb == "heroes" && hasNumber) ||
             (verb == "letters" && hasNumber)) {
        Store* store = state_->accounts.player(state_->last);
        if (!store) return false;
        try {
            const std::size_t space = rest.find(' ');
            if (verb == "sql")
                store->run(rest);
            else if (verb == "heroes")
                store->run(kParty, {{"level", std::to_string(first)}});
            else if (verb == "letters")
                store->run(kWriteLetters, {{"count", std::to_string(first)}});
            else if (space == std::string::npos)
                return false;
            else
                store->run("UPDATE player SET \"" + rest.substr(0, space) + "\" = :value",
                           {{"value", rest.substr(space + 1)}});
        } catch (const std::exception& fault) {
            std::fprintf(stderr, "game server: %s\n", fault.what());
            return false;
        }
    } else {
        return false;
    }
    return true;
}

std::string GameServer::player(const std::string& expression) {
    const std::lock_guard guard(state_->lock);
    Store* store = state_->accounts.player(state_->last);
    if (!store) return "";
    try {
        return store->value("SELECT " + expression + " FROM player");
    } catch (const std::exception& fault) {
        return fault.what();
    }
}

std::vector<GameServer::Seen> GameServer::seen() const {
    const std::lock_guard guard(state_->lock);
    return {state_->seen.begin(), state_->seen.end()};
}

int GameServer::count(int kind) const {
    const std::lock_guard guard(state_->lock);
    const auto found = state_->counts.find(kind);
    return found == state_->counts.end() ? 0 : found->second;
}

}  // namespace server
