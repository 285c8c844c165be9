#include "server/Tools.h"

namespace server {

namespace {

using std::string;

// Nine players, the third of whom is ours.
constexpr char kMembers[] =
    "WITH n(i) AS (VALUES(1) UNION ALL SELECT i + 1 FROM n WHERE i < 9) SELECT CAST(CASE i WHEN 3 "
    "THEN PID ELSE i END AS TEXT) AS publicID, 1000 - 100 * i AS score, i AS rank FROM n, player";

}  // namespace

const std::vector<ToolCall>& toolCalls() {
    static const std::vector<ToolCall> all = [] {
        const string scores = "/api/score/{UserID}", board = "/ranking/l/board01/";
        std::vector<ToolCall> rows = {
            {.method = "DELETE", .path = "/api/account/{UserID}", .account = ToolCall::Goes},
            {.method = "DELETE", .path = "/api/gameplay/{UserID}", .account = ToolCall::BeginsAnew},
            {.method = "GET",
             .path = scores,
             .object = "SELECT CAST(Coin AS TEXT) AS coin, Ruby AS ruby, Stone AS stone, "
                       "DungeonKey AS key FROM player"},
            {.method = "PUT",
             .path = scores + "/coin/{value}",
             .script = "UPDATE player SET Coin = plus(Coin, :value)"},
            {.method = "POST",
             .path = "/api/heroes",
             .script = "INSERT INTO goods SELECT 3021, DefaultWeaponItemID, 1 FROM game.tb_hero h "
                       "JOIN hero ON HeroID = h.Id WHERE HeroID = :HeroID AND ActiveState = 0;"
                       "INSERT OR IGNORE INTO skin SELECT DefaultSkinItemID FROM game.tb_hero "
                       "WHERE Id = :HeroID;"
                       "UPDATE hero SET ActiveState = max(1, ActiveState) WHERE HeroID = :HeroID"},
            {.method = "GET",
             .path = board + "members-count",
             .object = "SELECT 'true' AS \"success*\", 9 AS count"},
            {.method = "GET",
             .path = board + "members/{UserID}/rank",
             .object = "SELECT CAST(PID AS TEXT) AS publicID, 3 AS rank FROM player"},
            {.method = "GET", .path = board + "top/1", .members = kMembers},
            {.method = "GET", .path = board + "members/{UserID}/around", .members = kMembers},
        };
        const std::pair<const char*, const char*> goods[] = {
            {"ruby", "3993"}, {"key", "3994"}, {"stone", "3995"}};
        for (const auto& [name, category] : goods)
            rows.push_back({.method = "PUT",
                            .path = scores + "/" + name + "/{value}",
                            .script = string("INSERT INTO goods VALUES(") + category +
                                      ", 0, CAST(:value AS INTEGER))"});
        return rows;
    }();
    return all;
}

}  // namespace server
