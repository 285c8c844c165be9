/*
 * Carries out a server call from a table row: the row's patterns are filled with values to make
 * address, header and body, and its readers take the reply. requestData collects the values,
 * checks them and, for a report, writes a ledger entry before the call departs. makeRequest fills
 * the patterns again for each transfer. onFinished then settles that entry, or leaves it waiting
 * or set aside to be told again under the same id. repeat picks up such an entry in a new object.
 */
#include "net/HttpCall.h"

#include <cstring>
#include <optional>

#include "app/GameController.h"
#include "app/Ids.h"
#include "app/PlayDataManager.h"
#include "data/DataHelper.h"
#include "data/Goods.h"
#include "data/ValueHelper.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"
#include "net/HttpSession.h"
#include "net/ServerManager.h"

namespace GameServer {

using engine::ValueMap;

namespace {

// So often a report may find no server before it holds up the next play no more.
constexpr int kMostFailures = 5;
constexpr int kIsOver = 2008;

void grant(const std::vector<Ledger::Goods>& all) {
    for (const auto& [category, itemId, quantity] : all)
        if (itemId != 0)
            goods::make(category, itemId, quantity);
        else  // an amount of a currency, coins too
            GameController::getInstance()->addProperty(category, quantity, 0);
}

}  // namespace

bool HttpCall::init(const CallRow& row) {
    row_ = &row;
    // For these two kinds the event state of the reply has no effect, so neither the notice nor
    // the move to the maintenance scene comes from them.
    setExceptionEventState(row.kind == Request::LoginUser || row.kind == Request::GetUserSession);
    const bool isStart = GameController::getInstance()->getSceneType() != SceneType::Stage;
    if (row.kind == Request::GetUserZoneListByUser && isStart) {
        // Until the server tells how far the player is.
        PlayDataManager::getInstance()->setCurrentZoneID(kFirstZoneId);
        PlayDataManager::getInstance()->setCurrentStage(1);
    }
    return true;
}

// A silent row or a call under way returns without a word to the callback. Missing values are
// answered with -1 in a later frame.
void HttpCall::requestData(const ValueMap& parameters) {
    if (row_->manner & kSilent || isInFlight()) return;
    const Ledger::Together together;
    values_ = parameters;
    std::string ignored;
    // A trial run: the texts are thrown away, only the missing values matter. It comes before the
    // ledger, so a call that can't be built leaves no entry behind. The header isn't tried,
    // because makeRequest can do without it.
    if ((row_->prepare && !row_->prepare(*this, values_)) || !fill(ignored, row_->path, values_) ||
        !fill(ignored, row_->body, values_))
        return answer(-1);
    Ledger& ledger = *Ledger::getInstance();
    if (row_->kind == Request::GetUserInfoData) ledger.forgetSpentRubies();
    if (row_->manner & kReport) {
        entry_.id = id();
        entry_.kind = row_->kind;
        entry_.values = values_;
        entry_.brings = goods_;
        entry_.paysCoins = row_->manner & kPaysCoins;
        // A call that still waits in line counts as under way too, because this object will tell
        // it. Only one that was told to stay leaves its entry waiting for another call.
        entry_.state = state() == State::WrittenDown ? Ledger::Entry::State::Waiting
                                                     : Ledger::Entry::State::UnderWay;
        // The id stays the same for the life of the object, so building it a second time adds no
        // second entry.
        if (!ledger.find(id())) ledger.write(entry_);
    }
    depart();
}

// Id and values come from the entry as they were written, and the row's prepare isn't run again,
// so the server gets the same report. The goods are granted by this object, as no caller is there
// to do it. The call is only marked as waiting; it leaves when leave() is called.
void HttpCall::repeat(Ledger::Entry& entry) {
    setId(entry.id);
    setGoods(entry.brings, false);
    values_ = entry.values;
    entry.state = Ledger::Entry::State::UnderWay;
    waitInLine();
}

HttpCall::~HttpCall() {
    // Dropped on its way. What became of the entry after an answer is another call's affair.
    const bool isOnItsWay = state() == State::Waiting || state() == State::UnderWay;
    // row_ is read without a test, so init must have run.
    if (!(row_->manner & kReport) || !isOnItsWay) return;
    Ledger::Entry* entry = Ledger::getInstance()->find(id());
    if (!entry || entry->state != Ledger::Entry::State::UnderWay) return;
    // Back to waiting, so that the report isn't lost with this object. It is marked unsure because
    // the server may have heard it; onFinished then treats the next answer as a late one.
    entry->state = Ledger::Entry::State::Waiting;
    entry->isUnsure = true;
}

// Tells the line which reports go ahead of this call. The purse is asked for after all of them,
// also those set aside, so that the server's figures include what they bring.
HttpData::After HttpCall::after() const {
    switch (row_->kind) {
        case Request::BeginUserPlay:
        case Request::BeginUserDailyDungeon:
        // A video doubles the last pay that the server has booked, so it comes before the next one.
        case Request::DoUserOffReward:
            return After::Answers;
        case Request::GetUserInfoData:
            return After::AllReports;
        default:
            return row_->manner & kReport ? After::Reports : After::Nothing;
    }
}

engine::HttpRequest* HttpCall::makeRequest() {
    std::string path, body;
    // Values are those kept from requestData, but fill reads the session anew, so a retry after a
    // new login carries the current key.
    fill(path, row_->path, values_);
    fill(body, row_->body, values_);
    auto* request = engine::HttpRequest::create();
    request->method = row_->method;
    request->tag = row_->name;
    request->url = address(path);
    // Only spaces and bytes outside ASCII change here, so slashes and a "%2F" that fill has
    // already written stay as they are.
    if (row_->manner & kEscaped) request->url = urlEncode(request->url);
    if (row_->manner & kBearer)
        request->headers.push_back("Authorization: Bearer " +
                                   HttpSession::getInstance()->getWebToken());
    // A value that is missing drops the whole header, and the request still leaves.
    if (std::string header; *row_->header && fill(header, row_->header, values_))
        request->headers.push_back(std::move(header));
    if (*row_->body) {
        request->headers.push_back(row_->manner & kJson
                                       ? "Content-Type: application/json; charset=utf-8"
                                       : "Content-Type: application/x-www-form-urlencoded");
        request->body = std::move(body);
    }
    return request;
}

// A report leaves only when the ledger calls back; other calls leave at once.
void HttpCall::beforeLeaving(std::function<void()> go) {
    if (row_->manner & kReport)
        Ledger::getInstance()->secure(std::move(go));
    else
        go();
}

// Goes by serverCode, not code: a parser that turns a 0 into -1 doesn't make a report that the
// server has taken look refused.
void HttpCall::onFinished(const Answer& answer) {
    if (!(row_->manner & kReport)) return;
    Ledger& ledger = *Ledger::getInstance();
    Ledger::Entry* entry = ledger.find(id());
    if (!entry) return;
    if (ServerManager::isAnswered(answer.serverCode)) {
        const bool isLate = entry->isUnsure;
        // A play that is over already: its end was taken when its answer was lost.
        const bool wasTaken =
            answer.serverCode < 10 ||
            (isLate && row_->kind == Request::EndUserPlaySimple && answer.serverCode == kIsOver);
        // isLate was read above, since the entry isn't touched any more once it is settled.
        ledger.settle(id(), wasTaken);
        // Goods are granted either here or by the caller, never by both.
        if (wasTaken && !callerGrants_) grant(goods_);
        if (wasTaken && isLate)
            engine::Scheduler::instance().post(
                [] { ServerManager::getInstance()->renewGoods(); });
        return;
    }
    // Marks the entry as unsure and learns in the same step whether it was so before.
    const bool isFirstTry = !std::exchange(entry->isUnsure, true);
    // A server that can't be reached has to hear it before anything that came later; one that has
    // trouble with it holds up nobody.
    const bool isUnheard = !answer.isHere && ++entry->failures < kMostFailures;
    // With no server there, failures 1 to 4 leave the entry waiting and the fifth sets it aside.
    // If the server was there, it is set aside at once and the count stays. The purse request
    // below goes after all reports, so one set aside gets its next try ahead of it.
    entry->state = isUnheard ? Ledger::Entry::State::Waiting : Ledger::Entry::State::SetAside;
    // The player waits for what it brings. Asked for the purse, the server hears it again first.
    if (isFirstTry && answer.serverCode > 9 && answer.serverCode < 10000 && !entry->brings.empty())
        engine::Scheduler::instance().post(
            [] { ServerManager::getInstance()->sendServer(Request::GetUserInfoData); });
}

// Copies the pattern and replaces each {name} by its value: {K} and {U} come from the session,
// {#name} is a whole number, {%name} is percent-encoded, and {name:x} falls back to x. Only the
// pattern is searched for braces, so those inside a value are copied untouched. On false, out
// holds the part filled so far.
bool HttpCall::fill(std::string& out, const char* pattern, const ValueMap& values) const {
    const HttpSession& session = *HttpSession::getInstance();
    for (const char* at = pattern; *at; ++at) {
        // Bodies of JSON come as one value, so a brace always opens a name.
        if (*at != '{') {
            out += *at;
            continue;
        }
        // Each brace in a pattern must be closed, because the name runs to the next '}'.
        const char* end = std::strchr(at, '}');
        std::string name(at + 1, end);
        // Stands on the closing brace; the loop's ++at steps over it.
        at = end;
        if (name == "K") {
            out += "userKey=" + session.getAuthSession() +
                   "&userID=" + std::to_string(session.getUserPID());
            continue;
        }
        if (name == "U") {
            out += std::to_string(session.getUserPID());
            continue;
        }
        // For "{#stage:1}" the form is '#', the name becomes "stage" and the fallback "1", so a
        // call without a stage sends 1.
        const char form = name[0] == '#' || name[0] == '%' ? name[0] : '\0';
        if (form) name.erase(0, 1);
        std::optional<std::string> otherwise;
        if (const auto colon = name.find(':'); colon != std::string::npos) {
            otherwise = name.substr(colon + 1);
            name.resize(colon);
        }
        // A plain or '#' name without a fallback must be there. With '%' a missing value becomes
        // an empty text instead.
        if (!otherwise && form != '%' && !values.contains(name)) {
            engine::log::warning("%s: \"%s\" is missing", row_->name, name.c_str());
            return false;
        }
        if (form == '%')
            out += percentEncode(ValueHelper::tryGetStr(values, name, ""));
        else if (form == '#')
            out += std::to_string(
                otherwise ? ValueHelper::tryGetInt(values, name, std::atoi(otherwise->c_str()))
                          : ValueHelper::toInt(values, name));
        else
            out += otherwise ? ValueHelper::tryGetStr(values, name, *otherwise)
                             : ValueHelper::toStr(values, name);
    }
    return true;
}

// The result goes back to parse: 0 keeps the server's code, anything else takes its place. A read
// function goes before a table operation; a row with neither ignores the payload.
int HttpCall::take(const Reader& reader, const JsonValue& value, bool isRightKind) {
    if (reader.needs == Reader::Object && !isRightKind) return -1;
    if (reader.needs == Reader::NotEmpty && value.size() == 0) return -1;
    if (reader.read) return reader.read(*this, value);
    if (reader.operation)
        return DB::table(static_cast<DB::UnitData::Type>(reader.table))
            ->syncData(reader.operation, value);
    return 0;
}

}  // namespace GameServer
