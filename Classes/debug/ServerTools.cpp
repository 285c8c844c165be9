/*
 * Fills debug pages that talk to servers and shows what comes back. A page's fill wires its
 * controls and may send first requests; answers arrive later through callbacks, when the page may
 * have gone. DebugScore and DebugRanking hold themselves weakly for that, while DebugCoupon and
 * DebugServer pass callbacks through whenAnswered. The purse changes locally at once, but deleting
 * an account waits for the answer, drops the ledger's entries on success and then closes the game.
 */
#include "debug/ServerTools.h"

#include "app/AuthController.h"
#include "app/GameController.h"
#include "app/Ledger.h"
#include "debug/ToolServers.h"
#include "engine/app/Application.h"
#include "engine/base/Text.h"
#include "engine/platform/PlugIns.h"
#include "net/HttpData.h"
#include "net/ServerManager.h"
#include "platform/DeviceInfo.h"
#include "platform/PlayServices.h"
#include "tables/StageModeData.h"

using engine::format;
using GameServer::Request;
using tool_servers::Method;

namespace {

// Its first text goes when the keyboard comes, and returns when nothing was typed.
engine::TextField* withHint(engine::TextField* field) {
    using Event = engine::TextField::Event;
    // The hint is captured by value, so the handler keeps it after the field's text has been
    // cleared.
    field->setEventHandler([hint = field->text()](engine::TextField* field, Event event) {
        if (event == Event::Attached) field->setText("");
        if (event == Event::Detached && field->text().empty()) field->setText(hint);
    });
    return field;
}

}  // namespace

// --- the purse ---

struct DebugScore::Currency {
    const char* name;  // "btn_NAME", "txt_NAME"
    const char* kind;  // for the server; null: the game counts it itself
    int property;
};
const DebugScore::Currency DebugScore::kCurrencies[] = {{"coin", nullptr, property::kCoin},
                                                        {"gem", "ruby", property::kRuby},
                                                        {"stone", "stone", property::kBuildStone},
                                                        {"key", "key", property::kDungeonKey}};

void DebugScore::fill() {
    // The handlers keep a reference to the table's entry, which is static and outlives the page.
    for (const Currency& currency : kCurrencies)
        onTap(std::string("btn_") + currency.name, [this, &currency] { add(currency); });
    showPurse();
    events::post(events::screenLog, "> Send request.");
    tool_servers::ask(Method::Get, "/api/score/" + tool_servers::playerId(), completion());
}

// Here at once; the server hears of it.
void DebugScore::add(const Currency& currency) {
    constexpr int kMore = 1024;
    // Coins have no kind, so nothing is sent for them and they grow by 10 * 1024 = 10240 here.
    // Gems send a PUT to /api/score/PLAYER/ruby/1024 and grow by 1024.
    if (currency.kind)
        tool_servers::ask(
            Method::Put,
            format("/api/score/%s/%s/%d", tool_servers::playerId().c_str(), currency.kind, kMore),
            completion());
    GameController::getInstance()->addProperty(currency.property,
                                               currency.kind ? kMore : 10 * kMore, 0);
    showPurse();
}

tool_servers::Answered DebugScore::completion() {
    // The answer may come when the page has been closed; the weak pointer is then empty and the
    // answer is dropped.
    return [page = engine::Weak<DebugScore>(this)](const engine::HttpResponse& response) {
        if (page) page->onHttpRequestCompleted(response);
    };
}

void DebugScore::showPurse() {
    for (const Currency& currency : kCurrencies) {
        const BigInteger held =
            GameController::getInstance()->getPropertyToBigInt(currency.property);
        // The name picks two texts: for gem, txt_gem gets the grouped digits and txt_gem_origin
        // the plain ones. Coins, which have no kind, show to_currency instead of grouped digits.
        const std::string text = std::string("txt_") + currency.name, all = held.to_string();
        part<engine::Text>(text)->setText(currency.kind ? grouped(all) : held.to_currency());
        part<engine::Text>(text + "_origin")->setText(all);
    }
}

// --- the account ---

// What the server hasn't heard of belongs to what he has played: it would come back with the next
// start.
static void forgetEarnings() {
    Ledger& ledger = *Ledger::getInstance();
    Ledger::Entry rest;
    rest.id = "rest";
    // Walks the property numbers from kCoin to kBuildStone, both included, so that the rest entry
    // has been through all of them before it is written.
    for (int id = property::kCoin; id <= property::kBuildStone; ++id) ledger.tell(rest, id);
    ledger.write(std::move(rest));
    while (!ledger.entries().empty()) {
        // id is a copy, because settling is to take the front entry off the list; the loop ends
        // only when the list has become empty.
        const std::string id = ledger.entries().front().id;
        ledger.settle(id, true);
    }
}

void DebugDeleteAccount::requestServer(const std::string& path) {
    // The callback holds no pointer to this component, so it doesn't matter whether the component
    // is still there. Earnings are forgotten on status 200 alone; the game closes on any status.
    const bool isAsked = tool_servers::ask(Method::Delete, path + tool_servers::playerId(),
                                           [](const engine::HttpResponse& answer) {
                                               if (answer.status == 200) forgetEarnings();
                                               GameController::getInstance()->closeApplication();
                                           });
    // Without a request the game isn't closed but goes on.
    if (!isAsked) GameController::getInstance()->resume();  // the menu has paused it
}

// --- coupons ---

void DebugCoupon::fill() {
    engine::TextField* const code = withHint(field("node_input_base", "Coupon Code"));
    code->setName("text.coupon.code");
    // The answer is told whether the page is still there or not.
    onTap("btn_coupon", [this, code] {
        // The code is read at the tap, so it is what the field holds then. A result of 0 shows the
        // success text, any other the error text.
        ServerManager::getInstance()->sendServer(
            Request::UseCouponByUser,
            [waited = whenAnswered([](int) {})](int result) mutable {
                waited(result);
                engine::device::messageBox(result == 0 ? "쿠폰사용완료" : "쿠폰사용오류", "쿠폰");
            },
            nullptr, {{"coupon", code->text()}});
    });
}

// --- rankings ---

void DebugRanking::fill() {
    choices(6, [](engine::CheckBox*) {});
    const std::string own = tool_servers::playerId(), member = "members/" + own;
    const std::string ten = "?pageSize=10&order=desc";
    // Without an address for the ranking service the page says so and sends none of the four
    // requests below.
    if (GameServer::toolAddress(GameServer::ToolServer::Ranking).empty())
        return tool_servers::sayThereIsNone();
    ask("members-count/",
        [this](const JsonValue& answer) { memberCount_ = answer["count"].integer(); });
    // For a player 42 this asks for /ranking/l/board01/members/42/rank.
    ask(member + "/rank", [this, own](const JsonValue& answer) {
        part<engine::Text>("txt_middle")
            ->setText(format("user.id: %s rank: %d/%d", own.c_str(), answer["rank"].integer(),
                             memberCount_));
    });
    ask("top/1" + ten,
        [this](const JsonValue& answer) { showMembers("list_a", answer["members"], ""); });
    ask(member + "/around" + ten,
        [this, own](const JsonValue& answer) { showMembers("list_b", answer["members"], own); });
}

// What is no JSON changes nothing.
void DebugRanking::ask(const std::string& path, std::function<void(const JsonValue&)> show) {
    tool_servers::send(GameServer::ToolServer::Ranking, Method::Get, "/ranking/l/board01/" + path,
                       [page = engine::Weak<DebugRanking>(this),
                        show = std::move(show)](const engine::HttpResponse& response) {
                           // show gets the root of a document that lives only in this callback, so
                           // it must finish with the values before it returns. page is tested
                           // first, since the functions that fill passes use the page through a
                           // plain this.
                           const JsonDocument answer(response.takeBody());
                           if (page && answer.isValid()) show(answer.root());
                       });
}

void DebugRanking::showMembers(std::string_view list, const JsonValue& members,
                               const std::string& own) {
    std::vector<ToolRow> found;
    for (const JsonValue& member : members.items()) {
        const std::string id = member["publicID"].text();
        found.push_back({.name = id,
                         .text = format("rank:%d user.id:%s score:%d", member["rank"].integer(),
                                        id.c_str(), member["score"].integer())});
        if (id == own) found.back().color = {0, 255, 0};
    }
    // The rows are built already, so the converter hands them on as they are.
    rows(list, found, [](const ToolRow& row) { return row; });
}

// --- the phone's services ---

// Also when the player isn't signed in.
void DebugSdkbox::fill() {
    part("btn_facebook_share")->setVisible(false);
    onTap("btn_review", [] { External::SdkboxModule::Review::getInstance()->show(); });
    onTap("btn_leaderboard", [] { engine::plugins::play_services::showLeaderboard("High_Stage"); });
    onTap("btn_achievement", [] { engine::plugins::play_services::showAchievements(); });
}

// --- the game's server ---

void DebugServer::fill() {
    const auto call = [this](const char* button, Request::Type kind,
                             std::function<void(int)> show) {
        // A tap makes a new request, so a button can be used again and again. show is copied into
        // whenAnswered, not moved, for the same reason.
        onTap(button, [this, kind, show = std::move(show)] {
            GameServer::HttpData* const request = GameServer::HttpFactory::create(kind);
            // The callback and the place in line are set before requestData is called, so that
            // neither comes too late.
            request->setResponseCallback(whenAnswered(show));
            request->waitInLine();
            request->requestData();
        });
    };
    const auto done = [](int code) { return code == 0 ? "성공" : "실패"; };
    call("btn_create_account", Request::CreateUserInfo,
         [done](int code) { engine::device::messageBox(done(code), "Create Account"); });
    call("btn_get_session", Request::GetUserSession,
         [this, done](int code) { displayResult(done(code)); });
    call("btn_auth_list", Request::GetUserAuthList,
         [this](int code) { displayResult(format(">auth list result: %d", code)); });
    call("btn_login", Request::LoginUser,
         [this](int code) { displayResult(format(">login result: %d", code)); });
    call("btn_user_info", Request::GetUserInfoData, [](int) {});
    call("btn_set_auth_code", Request::SwapUserInfoByKey, [](int) {});
    onTap("btn_stage_play_data",
          [this] { DB::StageModeData::get()->loadSections(whenAnswered([](auto&&) {})); });
    onTap("btn_review", [] { External::SdkboxModule::Review::getInstance()->show(); });

    engine::TextField* const own = field("node_save_code");
    own->setName("text.get.auth.code");
    // This field takes no touches, so it can't be tapped to type in it.
    own->setTakesTouches(false);
    withHint(field("node_load_code", "Input Auth Code"))->setName("text.set.auth.code");
    part<engine::Text>("txt_gamecenter_id")
        ->setText("GameCenter ID: " + AuthController::getInstance()->getUserID());
    part<engine::Text>("txt_device_id")->setText("Device ID: " + DeviceInfo::getUUID());
}

void DebugServer::displayResult(const std::string& text) {
    part<engine::Text>("txt_display")->setText(text);
}
