// The calls to the game server, one row each: where they go, what they carry, and which table takes
// the reply. Code stands only where a kind really differs.
#include "net/Requests.h"

#include <charconv>
#include <cstring>
#include <optional>

#include "app/AuthController.h"
#include "app/FileLogger.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/Links.h"
#include "app/PlayDataManager.h"
#include "data/DataHelper.h"
#include "data/Goods.h"
#include "data/JsonWriter.h"
#include "data/Tables.h"
#include "data/ValueHelper.h"
#include "engine/base/Log.h"
#include "net/HttpData.h"
#include "net/HttpSession.h"
#include "platform/DeviceInfo.h"

namespace GameServer {

namespace {

using DB::UnitData;
using engine::Value;
using engine::ValueMap;
using Method = engine::HttpRequest::Method;

// Named ahead of its definition because Reader and Row hold pointers to functions that take it.
class HttpCall;

// So often a report may find no server before it holds up the next play no more.
constexpr int kMostFailures = 5;

// Whether the server has taken or refused something. A session that has ended and the server's own
// trouble tell nothing of it.
bool isAnswered(int code) {
    // Two bands of codes count as trouble. So 0, 2 and 1008 are answers, while 1003, 5002, 10002
    // and anything negative are not. onFinished() settles a report only on an answer, so a code
    // wrongly let through here would end a report the server never dealt with.
    const bool isTrouble = (code >= 1000 && code <= 1007) || (code >= 5000 && code <= 5005);
    return code >= 0 && code != 10002 && code != 10003 && !isTrouble;
}

// Hands out what a report brings. onFinished() calls it only after the server has taken the
// report, and not when the caller grants the goods itself. An item id of 0 marks an amount to add
// to a property, while any other id makes an item of that category.
void grant(const std::vector<Ledger::Goods>& all) {
    for (const auto& [category, itemId, quantity] : all)
        if (itemId != 0)
            goods::make(category, itemId, quantity);
        else  // an amount of a currency, coins too
            GameController::getInstance()->addProperty(category, quantity, 0);
}

// What happens to a part of the reply. The result replaces the reply's code when it is not 0.
struct Reader {
    // `Object`: anything but an object is -1. `NotEmpty`: an empty list or object is -1.
    enum Needs : uint8_t { Anything, Object, NotEmpty };
    // Checked by take() before either way of reading, so a table or function behind a stricter
    // need never sees a value that fails it.
    Needs needs = Anything;
    // Kept as a plain int so that -1 can stand for no table. It is looked at only when `operation`
    // is set.
    int table = -1;
    // The name under which the table's syncData() gets the value; null when no table is involved.
    const char* operation = nullptr;
    // Comes before `operation` in take(), and what it returns is the reader's result: 0 leaves the
    // reply's code alone, -1 makes it a failure.
    int (*read)(HttpCall& call, const JsonValue& value) = nullptr;
};

// For a part of the reply that a table can take as it stands. By default nothing is demanded of
// the value, so an empty list reaches the table as well; pass NotEmpty where an empty list has to
// count as a failure.
Reader sync(UnitData::Type table, const char* operation, Reader::Needs needs = Reader::Anything) {
    return {needs, static_cast<int>(table), operation, nullptr};
}
// For a part that belongs to the caller's own record, to the session, or to more than one table.
// The function gets the call, through which it reaches the record with data() and the kind of call
// with row().
Reader with(int (*read)(HttpCall&, const JsonValue&), Reader::Needs needs = Reader::Anything) {
    return {needs, -1, nullptr, read};
}
// Demands an object and reads nothing of it: a value of another kind gives -1, an object gives 0.
// As it stands in the `object` column, it says nothing about the list.
constexpr Reader kObjectOnly{Reader::Object, -1, nullptr, nullptr};

// Bits that a row joins with |, so each value has to stay a single bit of its own. kBearer | kJson
// is 4 + 8 = 12, and testing 12 against kReport gives 0.
enum Manner : uint8_t {
    kEscaped = 1,  // the address as a whole
    kBearer = 4,   // names the player by the web token
    kJson = 8,     // the body is JSON, not a form
    kSilent = 16,  // sends nothing
    kReport = 32,  // written down until the server has answered (app/Ledger.h)
};

// In paths and bodies stand: {K} the session's key and the player's id, {U} the id alone, {name} a
// parameter, or what `prepare` has added, as text, {#name} as a whole number, {%name} as text that
// the player typed and that may hold anything. Without one of them nothing is sent, unless a
// default is named: {#page:1}, {indexes:}; it also stands in for a value of another kind.
struct Row {
    // The key under which registerRequests() files the row. A report also writes it into its
    // ledger entry, which is how repeat() finds the same row again, so there can be one row for
    // each kind.
    Request::Type kind;
    // Goes out as the request's tag too.
    const char* name;  // of the class, in logs
    Method method;
    // Relative: makeRequest() fills the names in and lets address() complete it.
    const char* path;
    // What reads the reply's object and what reads its list. A row may use both, as BeginUserPlay
    // does for the play and its rewards. An empty {} accepts the part unread and gives 0.
    Reader object, list;
    uint8_t manner = 0;
    // Left empty, the request has neither a body nor a Content-Type header, even when the method
    // is Post.
    const char* body = "";
    // Adds values; false = there is nothing to send, and the answer is -1.
    bool (*prepare)(HttpCall& call, ValueMap& values) = nullptr;
};

// One call, whose whole behavior comes from its row. requestData() gathers and checks the values
// and writes a report into the ledger, makeRequest() turns them into an address and body when the
// call leaves, take() passes the reply to the row's readers, and onFinished() settles the report.
// A report from the ledger comes in through repeat() instead of requestData() and shares the rest
// of the way.
class HttpCall : public HttpData {
public:
    static HttpCall* create(const Row& row) { return engine::create<HttpCall>(row); }
    bool init(const Row& row) {
        // Only the address is kept, so the row has to outlive the call. Those of rows() are static
        // and do.
        row_ = &row;
        // On for these two kinds and explicitly off for all the others.
        setExceptionEventState(row.kind == Request::LoginUser ||
                               row.kind == Request::GetUserSession);
        if (row.kind == Request::GetUserZoneListByUser) {
            // Until the server tells how far the player is.
            PlayDataManager::getInstance()->setCurrentZoneID(50110001);
            // This happens when the call is made, not when it is sent, so merely creating one
            // already moves the current zone and stage.
            PlayDataManager::getInstance()->setCurrentStage(1);
        }
        return true;
    }
    // Gives a report that never got its answer back to the ledger.
    ~HttpCall() override;

    using HttpData::requestData;
    // Answers -1 at once when the row's values can't be completed.
    void requestData(const ValueMap& parameters) override;
    // A report of which nobody knows whether the server has heard it.
    void repeat(Ledger::Entry& entry);
    After after() const override;
    // Whether the value really is an object goes along, since only readers that need one turn
    // another kind into -1.
    int onParseResponseObject(const JsonValue& value) override {
        return take(row_->object, value, value.isObject());
    }
    // The kind always counts as right here, so Reader::Object can't fail a list; to refuse one, a
    // row has to ask for NotEmpty.
    int onParseResponseList(const JsonValue& value) override {
        return take(row_->list, value, true);
    }

    // The record that the caller attached, seen as a T. The cast checks nothing: T has to be the
    // type that was attached for this kind of call. The result is null when nothing was attached,
    // which the functions below test before they use it.
    template <class T>
    T* data() const {
        return static_cast<T*>(data_.get());
    }
    const Row& row() const { return *row_; }
    // What is written down of this call, if it is a report.
    Ledger::Entry& entry() { return entry_; }

protected:
    // Builds the request from values_, which requestData() or repeat() has set before.
    engine::HttpRequest* makeRequest() override;
    // Puts the saving of the ledger between a report and its departure.
    void beforeLeaving(std::function<void()> go) override;
    // Decides what becomes of a report's ledger entry; other calls pass through untouched.
    void onFinished(const Answer& answer) override;

private:
    // Applies one reader to one part of the reply. `isRightKind` matters only to a reader that
    // needs an object.
    int take(const Reader& reader, const JsonValue& value, bool isRightKind);
    // Appends the filled pattern to `out`. On false, `out` holds the text up to the missing name
    // and is of no use.
    bool fill(std::string& out, const char* pattern, const ValueMap& values) const;

    // Set once in init() and not owned.
    const Row* row_ = nullptr;
    // The caller's parameters and what `prepare` added. They are kept because the call may leave
    // later than it was asked for, and because a report writes them down for a repeat.
    ValueMap values_;
    // Filled in two steps: `prepare` notes amounts such as coins and stones, then requestData()
    // adds id, kind, values and goods and writes it to the ledger. After that the code works on
    // what the ledger finds under the id, not on this member.
    Ledger::Entry entry_;
    // True when this call is the one that brings the entry to the server, and so the one whose
    // destruction has to release it.
    bool carriesEntry_ = false;
};

// Starts a call with the caller's parameters. A silent row, or a call that is still in flight,
// returns without an answer of any kind, so a caller can't count on one there. A value that is
// missing is answered with -1 before the ledger is touched, so no incomplete report is ever
// written down.
void HttpCall::requestData(const ValueMap& parameters) {
    if (row_->manner & kSilent || isInFlight()) return;
    // Copied into the member because `prepare` adds to it and makeRequest() reads it later.
    values_ = parameters;
    std::string ignored;
    // The order matters: `prepare` adds names that the patterns then ask for, such as {report} or
    // {record}. The two fills are a trial run, made only for their result; the text is built anew
    // in makeRequest().
    if ((row_->prepare && !row_->prepare(*this, values_)) || !fill(ignored, row_->path, values_) ||
        !fill(ignored, row_->body, values_))
        return answer(-1);
    // Fetched only after the checks have passed, as all that follows changes the ledger or sends
    // the call.
    Ledger& ledger = *Ledger::getInstance();
    // Done on asking, before the request leaves, and not when the reply arrives.
    if (row_->kind == Request::GetUserInfoData) ledger.forgetSpentRubies();
    // A report is written down before depart(), so the ledger knows of it by the time anything can
    // be sent.
    if (row_->manner & kReport) {
        entry_.id = id();
        entry_.kind = row_->kind;
        entry_.values = values_;
        // The goods are written down with the report so that a repeat, which has no caller to set
        // them, can still grant them.
        entry_.brings = goods_;
        // A report that stays() does not travel with this call: its entry starts as Waiting, and
        // the destructor leaves it alone.
        carriesEntry_ = !stays();
        entry_.state =
            carriesEntry_ ? Ledger::Entry::State::UnderWay : Ledger::Entry::State::Waiting;
        // An entry already known under this id is not written a second time.
        if (!ledger.find(id())) ledger.write(entry_);
    }
    depart();
}

// Sends a written report again. Id, goods and values come from the entry and `prepare` is not run,
// so the amounts are those of the first attempt and not what has been earned since. The session's
// key is not among the values: {K} is filled when the request is made, so a report from an earlier
// session goes out under the present key.
void HttpCall::repeat(Ledger::Entry& entry) {
    setId(entry.id);
    setGoods(entry.brings, false);
    values_ = entry.values;
    // Marked before the call gets in line, and matched by carriesEntry_ below: if the call is
    // dropped while it waits, the destructor turns the entry back to Waiting.
    entry.state = Ledger::Entry::State::UnderWay;
    carriesEntry_ = true;
    waitInLine();
}

HttpCall::~HttpCall() {
    // Dropped on its way.
    Ledger::Entry* entry = carriesEntry_ ? Ledger::getInstance()->find(id()) : nullptr;
    // Only an entry still UnderWay goes back to Waiting, so that it can be sent again. One that
    // onFinished() has moved to SetAside keeps that state, and one that is no longer found needs
    // nothing.
    if (entry && entry->state == Ledger::Entry::State::UnderWay)
        entry->state = Ledger::Entry::State::Waiting;
}

// Says which reports have to go ahead of this call. Beginning a play asks for all of them. Other
// reports and the request for the player's data ask for Reports, so that the data is not fetched
// ahead of changes still on their way. Everything else leaves without regard to the ledger.
HttpData::After HttpCall::after() const {
    if (row_->kind == Request::BeginUserPlay || row_->kind == Request::BeginUserDailyDungeon)
        return After::AllReports;
    // & binds tighter than ||, and || tighter than ?:, so this reads as: a report or
    // GetUserInfoData gives Reports, anything else Nothing.
    return row_->manner & kReport || row_->kind == Request::GetUserInfoData ? After::Reports
                                                                            : After::Nothing;
}

// Turns row and values into the request. With key "abc" and player 7, the path
// "UserService.asmx/LoginUser?{K}" becomes "UserService.asmx/LoginUser?userKey=abc&userID=7"
// before address() completes it.
engine::HttpRequest* HttpCall::makeRequest() {
    std::string path, body;
    // The result is not looked at: requestData() has already tried the same pattern with the same
    // values, and those of a repeated report passed that trial when it was first made.
    fill(path, row_->path, values_);
    fill(body, row_->body, values_);
    auto* request = engine::HttpRequest::create();
    request->method = row_->method;
    request->tag = row_->name;
    request->url = address(path);
    // Comes after address(), since this manner covers the address as a whole. It is for rows whose
    // plain {name} values go into the query as they are.
    if (row_->manner & kEscaped) request->url = urlEncode(request->url);
    // Rows of this manner have no {K} in their patterns, so the header alone tells the server who
    // is asking. The token is empty until a WebToken reply has been read.
    if (row_->manner & kBearer)
        request->headers.push_back("Authorization: Bearer " +
                                   HttpSession::getInstance()->getWebToken());
    // Tests the row's pattern and not the filled text, so a row with a body pattern sends its body
    // and header whatever the values were.
    if (*row_->body) {
        // Only the header differs here; that the text really is JSON is up to the row's `prepare`,
        // which supplies it as {json}.
        request->headers.push_back(row_->manner & kJson
                                       ? "Content-Type: application/json; charset=utf-8"
                                       : "Content-Type: application/x-www-form-urlencoded");
        // `body` is not used again, so it is moved.
        request->body = std::move(body);
    }
    return request;
}

// Runs before the request goes out. A report hands `go` to the ledger's save(), so that the saving
// comes first and a report the server may have heard is not lost from the record if the game ends
// in between. Other calls have nothing to save and go on at once.
void HttpCall::beforeLeaving(std::function<void()> go) {
    if (row_->manner & kReport)
        Ledger::getInstance()->save(std::move(go));
    else
        go();
}

// Closes a report in one of three ways: settled when the server took or refused it, Waiting when
// it could not be reached, SetAside when it has trouble with the report or too many attempts went
// unheard.
void HttpCall::onFinished(const Answer& answer) {
    if (!(row_->manner & kReport)) return;
    Ledger& ledger = *Ledger::getInstance();
    Ledger::Entry* entry = ledger.find(id());
    // Nothing is written down under this id, so there is nothing to settle and nothing is granted.
    if (!entry) return;
    if (isAnswered(answer.serverCode)) {
        // Codes 0 to 9 count as taken, the remaining answers as refused: 2 is taken, 10 and 1008
        // are refused. Either way the entry is settled and not sent again, but only a taken one
        // grants its goods.
        const bool wasTaken = answer.serverCode < 10;
        ledger.settle(id(), wasTaken);
        // A refused report brings nothing, and a caller that grants its goods itself must not have
        // them granted twice.
        if (wasTaken && !callerGrants_) grant(goods_);
        return;
    }
    // A server that can't be reached has to hear it before anything that came later; one that has
    // trouble with it holds up nobody.
    using State = Ledger::Entry::State;
    // The count goes up only when no answer came, because && stops before ++ otherwise. Attempts
    // one to four leave the entry Waiting; the fifth makes the count 5, which is not below
    // kMostFailures, and sets it aside. An answer with code 5002 sets it aside at once and leaves
    // the count alone.
    const bool isUnheard = !answer.isHere && ++entry->failures < kMostFailures;
    entry->state = isUnheard ? State::Waiting : State::SetAside;
}

// Copies a pattern and replaces each {name}. It changes nothing but `out`, which is why
// requestData() can use it as a trial. Session values are read on the spot, so the same pattern
// can give another text after a new login.
bool HttpCall::fill(std::string& out, const char* pattern, const ValueMap& values) const {
    const HttpSession& session = *HttpSession::getInstance();
    // `at` moves by one character for plain text and is set to the closing brace for a name.
    for (const char* at = pattern; *at; ++at) {
        // Bodies of JSON come as one value, so a brace always opens a name.
        if (*at != '{') {
            out += *at;
            continue;
        }
        // Each opening brace in a pattern needs its closing one, since the name is taken from
        // between the two without a further check.
        const char* end = std::strchr(at, '}');
        std::string name(at + 1, end);
        // Left on the closing brace; the loop's own step then goes past it, also when one of the
        // branches below continues.
        at = end;
        // K and U are taken by the session, so no parameter can go by either of these names.
        if (name == "K") {
            out += "userKey=" + session.getAuthSession() +
                   "&userID=" + std::to_string(session.getUserPID());
            continue;
        }
        // For rows that name the player without the key, such as the rank events with "{U}" in
        // their path.
        if (name == "U") {
            out += std::to_string(session.getUserPID());
            continue;
        }
        // The first character decides the form and is cut off below, so the value is looked up
        // under the bare name: "#page:1" becomes "page:1", and "%nickname" becomes "nickname".
        const char form = name[0] == '#' || name[0] == '%' ? name[0] : '\0';
        if (form) name.erase(0, 1);
        // Stays unset when the name has no colon. That differs from an empty default: {indexes}
        // would be required, {indexes:} may be left out and gives an empty text.
        std::optional<std::string> otherwise;
        // Splits at the first colon: "page:1" gives the name "page" and the default "1". A dot is
        // no separator, so "part.id" is looked up as it stands.
        if (const auto colon = name.find(':'); colon != std::string::npos) {
            // Taken before the name is cut, as resize() below removes the part it comes from.
            otherwise = name.substr(colon + 1);
            name.resize(colon);
        }
        // Only a plain or # name without a default can be missing. A % name is not checked: when
        // the player's text is absent, it goes out empty.
        if (!otherwise && form != '%' && !values.contains(name)) {
            engine::log::warning("%s: \"%s\" is missing", row_->name, name.c_str());
            return false;
        }
        // Typed text is encoded on its own here, so that an & or = in it can't be read as part of
        // the query. The other two forms put their values in unencoded.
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
    // Also the result for an empty pattern, so a row without a body passes the check.
    return true;
}

// Needs are checked first, then the row's function, then the table; the first that applies gives
// the result. With NotEmpty, [] gives -1 and neither function nor table hears of it. With
// Anything, the same [] is passed on.
int HttpCall::take(const Reader& reader, const JsonValue& value, bool isRightKind) {
    if (reader.needs == Reader::Object && !isRightKind) return -1;
    // Needs only a look at the size, so it serves objects and lists alike.
    if (reader.needs == Reader::NotEmpty && value.size() == 0) return -1;
    if (reader.read) return reader.read(*this, value);
    // `table` is meaningful here, as sync() sets it together with `operation`.
    if (reader.operation)
        return DB::table(static_cast<UnitData::Type>(reader.table))
            ->syncData(reader.operation, value);
    // The reader asks for nothing more, so a part that met its needs is accepted unread.
    return 0;
}

// --- values that come from elsewhere ---

std::string decimal(int64_t number) {
    // 64-bit ids go into the values as text and so keep all their digits on the way to the address
    // and into the ledger entry.
    return std::to_string(number);
}

// Shared by rows that use one or both of the values. fill() looks up only what a pattern names, so
// the one not needed does no harm.
bool addDevice(HttpCall&, ValueMap& values) {
    values["device"] = DeviceInfo::getUUID();
    values["language"] = HttpData::getLanguageID();
    return true;
}

// Adds the present login. Only GetUserAuthList and InsertUserAuth are held back with -1 when there
// is no id; UpdateUserAuth and SwapUserInfoByAuth use the same function and leave with an empty
// one. GetUserAuthList puts no login into its address, but readLogins() looks for the id in the
// reply.
bool addLogin(HttpCall& call, ValueMap& values) {
    const std::string id = AuthController::getInstance()->getUserID();
    values["service"] = AuthController::getInstance()->getAuthType();
    values["id"] = id;
    // These speak for a login, and there is none.
    const Request::Type kind = call.row().kind;
    return !id.empty() || (kind != Request::GetUserAuthList && kind != Request::InsertUserAuth);
}

// An empty key id still counts as present to fill(), so the call leaves with "keyID=" in that
// case.
bool addKeyId(HttpCall&, ValueMap& values) {
    values["keyId"] = HttpSession::getInstance()->getUserKeyID();
    return true;
}

// What was earned since the last report goes along, and what the levels cost.
bool addPlayCoin(HttpCall& call, ValueMap& values) {
    // The coins are read once into the entry, and the text for the server is made from that entry,
    // so what is written down and what is sent are the same figure. requestData() writes the entry
    // after `prepare`, so it has to be complete here.
    const Ledger& ledger = *Ledger::getInstance();
    call.entry().coin = ledger.earned(property::kCoin);
    call.entry().coinSpent = ledger.spent(property::kCoin);
    values["coins"] = call.entry().coin.to_string();
    return true;
}

// Adds nothing to the request. It only notes in the entry, before that is written, the stones that
// belong to this report.
bool addSpentStones(HttpCall& call, ValueMap&) {
    call.entry().stoneSpent = Ledger::getInstance()->spent(property::kBuildStone);
    return true;
}

bool addHeroState(HttpCall&, ValueMap& values) {
    // A state below 1 is raised, so 0 is sent as 1 and 3 stays 3. Without the parameter nothing is
    // added, and since {#Active} has no default the call ends in -1.
    if (const auto state = values.find("Active"); state != values.end())
        state->second = std::max(1, state->second.asInt());
    return true;
}

// Sends the state of all the heroes in the table at once, as a JSON array in a form field. It
// takes nothing from the caller; what counts is the table at the moment of the request.
bool addHeroStates(HttpCall&, ValueMap& values) {
    const int64_t user = HttpSession::getInstance()->getUserPID();
    JsonWriter json;
    json.beginArray();
    // ID and Id are two different fields of the record, and both are sent. The state is kept at 1
    // or above, as in addHeroState().
    for (const DB::THeroData* hero : tables::heroes()) {
        json.beginObject()
            .add("ID", hero->ID)
            .add("UserID", user)
            .add("HeroID", hero->Id)
            .add("ActiveState", std::max<int>(1, hero->ActiveState))
            .add("PositionID", static_cast<int>(hero->PositionId))
            .end();
    }
    json.end();
    // The array goes in as a finished text under the name that the row's body asks for.
    values["heroes"] = json.text();
    return true;
}

// Puts one id field of the attached record into {record}. The field is a template argument so that
// each use is a plain function that fits `prepare`. With TUserMessageData::ID being 42,
// DeleteUserMessage asks for "messageID=42". Without a record the call ends in -1.
template <class Record, auto Field>
bool addRecordId(HttpCall& call, ValueMap& values) {
    const auto* record = call.data<Record>();
    if (record) values["record"] = decimal(record->*Field);
    return record != nullptr;
}

// Takes item and way of buying from the attached shop item, not from the caller's parameters;
// without an item nothing is bought and the answer is -1.
bool addPurchase(HttpCall& call, ValueMap& values) {
    const auto* item = call.data<DB::TShopItemData>();
    if (!item) return false;
    values["record"] = item->Id;
    values["buyType"] = static_cast<int>(item->BuyType);
    // Written once for a purchase that is asked for. A repeat from the ledger does not come
    // through here and leaves no such line.
    FileLogger::getInstance()->writeLog(">> HttpDoUserBuy::requestData(); ItemID: %d, BuyType: %d",
                                        item->Id, item->BuyType);
    return true;
}

// The attached achievement gives both values, and nothing is sent without it.
bool addAchievement(HttpCall& call, ValueMap& values) {
    const auto* achievement = call.data<DB::TQuestAchievementData>();
    if (!achievement) return false;
    values["record"] = achievement->Id;
    // A difficulty of 0 is sent as 1, so the server never gets less than the first.
    values["difficulty"] = std::max(1, achievement->Difficulty);
    return true;
}

bool addLogoff(HttpCall&, ValueMap& values) {
    // The time that readSession() stored; it is not asked of the caller.
    values["logoff"] = HttpSession::getInstance()->getLogoffTime();
    // The amount has to come from the caller. Without it the call ends here, before fill() would
    // log a warning about it.
    return values.contains("rewardCoin");
}

// Builds the JSON body from the caller's parameters. The id in the path is not handled here, so
// the caller has to give it as well.
bool addGraph(HttpCall&, ValueMap& values) {
    JsonWriter json;
    json.beginObject();
    // Member names as sent on the left, the caller's parameter names on the right; a new member
    // needs only a new pair.
    constexpr const char* kMembers[][2] = {{"Name", "name"},
                                           {"Email", "email"},
                                           {"Gender", "gender"},
                                           {"Birthday", "birthday"},
                                           {"Location", "location"}};
    for (const auto& [member, parameter] : kMembers)
        json.add(member, ValueHelper::toStr(values, parameter));
    json.end();
    values["json"] = json.text();
    return true;
}

// Serves both patterns of its row: the content id goes into the path, the heroes into the body.
bool addFormation(HttpCall& call, ValueMap& values) {
    const auto* formation = call.data<DB::TFormationData>();
    if (!formation) return false;
    JsonWriter json;
    json.beginArray();
    // Sent in the order of the formation and with the values unchanged; ActiveState is not raised
    // to 1 as it is for the other hero calls.
    for (const DB::TFormationHeroData& hero : formation->Formation)
        json.beginObject()
            .add("HeroID", hero.HeroID)
            .add("ActiveState", hero.ActiveState)
            .add("PositionID", hero.PositionID)
            .add("SkillSlotNum", hero.SkillSlotNum)
            .end();
    json.end();
    values["json"] = json.text();
    values["content"] = formation->ContentID;
    return true;
}

// --- plays ---

enum PlayType { kStages = 1, kTreasure = 2, kBoss = 3, kDaily = 4 };

// Shared by both rows that begin a play. It reads the attached play, which readPlay() later
// completes from the reply, so the same record has to stay attached until then.
bool addPlayBegin(HttpCall& call, ValueMap& values) {
    const auto* play = call.data<DB::TUserPlayData>();
    // Without a play, or with a type outside 1 to 4, nothing is sent.
    if (!play || play->PlayType < kStages || play->PlayType > kDaily) return false;
    // A daily play has a row of its own, whose reply goes to another table, and must not start
    // through this one.
    if (call.row().kind == Request::BeginUserPlay && play->PlayType == kDaily) return false;
    values["type"] = static_cast<int>(play->PlayType);
    values["target"] = decimal(play->PlayTarget);
    values["begin"] = play->BeginValue;
    // A boss play begins and ends at the same value: with BeginValue 12 and EndValue 20 the server
    // gets 12 for both. The daily row uses neither, as its body has 1 for each.
    values["end"] = play->PlayType == kBoss ? play->BeginValue : play->EndValue;
    return true;
}

// What a play has to report: how many fell, and what was gained.
std::string playReport(HttpCall& call, const DB::TUserPlayData& play) {
    // Builds the JSON text and, on the way, notes coins and keys in the ledger entry. It therefore
    // has to run inside `prepare`, before requestData() writes the entry.
    PlayDataManager& record = *PlayDataManager::getInstance();
    const bool isBoss = play.PlayType == kBoss;
    // Starting values for what a type does not set: a boss play, for instance, reports its own
    // StageCount with 0 normal mobs, 0 keys and "0" coins.
    int stages = play.StageCount, normal = 0, elite = 0, boss = 0, key = 0;
    std::string coin = "0", damage = "0";
    if (play.PlayType == kStages) {
        // Counts both ends: begun at 11 and now at 15 makes 5 stages. If the recent stage is 9,
        // the sum is -1 and 0 is reported.
        stages = std::max(0, record.getRecentStageNum() - play.BeginValue + 1);
        normal = record.getMonsterScore(0x10);
        elite = record.getMonsterScore(0x20);
        boss = record.getMonsterScore(0x40);
        // As in addPlayCoin(), the text sent is made from the entry, so both hold the same amount.
        call.entry().coin = Ledger::getInstance()->earned(property::kCoin);
        call.entry().key = Ledger::getInstance()->earned(property::kDungeonKey);
        coin = call.entry().coin.to_string();
        // Sent as a whole number, while the entry keeps the amount in its own form.
        key = call.entry().key.to_number();
        damage = record.getMaxDamage().to_currency();
    } else if (isBoss) {
        // The boss mode keeps scores of its own, and its bosses stand under 0x80 where the stages
        // use 0x40.
        elite = record.getBossModeMonsterScore(0x20);
        boss = record.getBossModeMonsterScore(0x80);
    } else if (play.PlayType == kTreasure) {
        // The link may be unset; the report then says 0 keys.
        if (const auto& gains = Links::get().dungeonGains) key = gains();
        // As the player got them, so doubled when nothing was left standing. A failed run is paid
        // nothing, and what was gained before it waits for the next report.
        if (play.PlayResult != 0)
            call.entry().coin = Ledger::getInstance()->earned(property::kCoin);
        coin = call.entry().coin.to_string();
    } else {
        // What is left is the daily play, which is always one stage and reports no kills, keys or
        // coins.
        stages = 1;
    }
    // All types send the same seven members, so the counts that don't apply are there as 0.
    JsonWriter json;
    json.beginObject()
        .add("StageCount", stages)
        .add("NormalMob", normal)
        .add("EliteMob", elite)
        .add("BossMob", boss)
        .add("Key", key)
        .add("Coin", coin)
        .add("MaxDamage", damage);
    // The one member that depends on the type.
    if (play.PlayType != kStages) json.add("PlayTime", static_cast<int>(play.PlayTime));
    // end() closes the object before its text is taken.
    return json.end().text();
}

// Gathers the end of a play for both rows that report one. Stages are read from the play record as
// it stands at this moment, the other types mostly from the attached play, so it has to be called
// before either is reset for the next play.
bool addPlayEnd(HttpCall& call, ValueMap& values) {
    const auto* play = call.data<DB::TUserPlayData>();
    if (!play || play->PlayType < kStages || play->PlayType > kDaily) return false;
    // The daily play ends through its own row, as it begins.
    if (call.row().kind == Request::EndUserPlaySimple && play->PlayType == kDaily) return false;
    const bool isStages = play->PlayType == kStages;
    PlayDataManager& record = *PlayDataManager::getInstance();
    // The id that readPlay() put into the record when the play began; this is how the server joins
    // the end to the beginning.
    values["play"] = decimal(play->UserPlayID);
    // Stages take their result from the play record, all other types from the attached play.
    values["result"] = isStages ? record.getPlayModeResult() : play->PlayResult;
    // The stage reached for stages, 1 for the daily play, and EndCount for treasure and boss.
    values["end"] = isStages                   ? record.getRecentStageNum()
                    : play->PlayType == kDaily ? 1
                                               : play->EndCount;
    // This call also fills the entry's coins and keys, so it is needed for more than its text.
    values["report"] = playReport(call, *play);
    // Once the report of its end is put together, the stage play no longer counts as open. The
    // report itself is kept by the ledger from here on.
    if (isStages) Ledger::getInstance()->setOpenPlay(0);
    return true;
}

// Stores what the server calls the play in the caller's record. UserPlayID is what addPlayEnd()
// sends back later, so a reply that can't be stored is a failure and not ignored.
int readPlay(HttpCall& call, const JsonValue& reply) {
    auto* play = call.data<DB::TUserPlayData>();
    if (!play || !reply.isObject()) return -1;
    play->UserPlayID = reply["ID"].integer64();
    play->ServerTarget = reply["PlayTarget"].integer64();
    play->PlayDataID = reply["PlayDataID"].integer64();
    return 0;
}

// The list that comes with a begun play goes to the table of its type: stages and boss have one
// each, and for other types it is accepted unread. The daily play has its own row and table for
// it.
int readPlayContent(HttpCall& call, const JsonValue& list) {
    const auto* play = call.data<DB::TUserPlayData>();
    if (!play) return -1;
    if (play->PlayType == kStages)
        return DB::table(UnitData::Type::StageModeData)->syncData("SyncStageRewardList", list);
    if (play->PlayType == kBoss)
        return DB::table(UnitData::Type::BossModeData)->syncData("SyncRewardData", list);
    return 0;
}

// Replaces begin and end of the attached play with the server's. BeginValue is what playReport()
// later counts the stages from, so it has to be the server's figure.
int readPlayZone(HttpCall& call, const JsonValue& reply) {
    auto* play = call.data<DB::TUserPlayData>();
    if (!play || !reply.isObject()) return -1;
    play->ServerTarget = reply["ZoneID"].integer64();
    play->BeginValue = reply["BeginStage"].integer();
    play->EndValue = reply["EndStage"].integer();
    return 0;
}

// Adds to the play's sections and does not clear them first; a caller who reuses a play has to
// empty them. The stage has to fit into 16 bits, the other two numbers into 8.
int readSections(HttpCall& call, const JsonValue& list) {
    auto* play = call.data<DB::TUserPlayData>();
    if (!play) return -1;
    for (const JsonValue& entry : list.items())
        play->Sections.push_back({static_cast<int16_t>(entry["Stage"].integer()),
                                  static_cast<int8_t>(entry["MobType"].integer()),
                                  static_cast<int8_t>(entry["KeyCount"].integer())});
    return 0;
}

// Two tables are involved: the stage table takes the list, then the content table is told to bring
// its state up to date. That comes second because the zones have to be in place first.
int readZones(HttpCall&, const JsonValue& list) {
    const int result = DB::table(UnitData::Type::StageModeData)->syncData("SyncUserZoneList", list);
    // Done whatever the zones gave; its own outcome is not reported, only that of the list.
    DB::table(UnitData::Type::GameContentData)
        ->setData("SyncContentState", static_cast<void*>(nullptr));
    return result;
}

// --- the road in ---

int readVersion(HttpCall& call, const JsonValue& record) {
    // The caller attaches a function instead of a record. Both a missing pointer and an empty
    // function give -1, because a version that nobody reads can't count as checked.
    const auto* reader = call.data<VersionReader>();
    if (!reader || !*reader) return -1;
    (*reader)(record);
    return 0;
}

// [id, key, time of the last log-off]; empty for a device that the server does not know.
int readSession(HttpCall&, const JsonValue& entries) {
    HttpSession& session = *HttpSession::getInstance();
    // An unknown device is no failure: id and key are cleared and 0 is returned, so callers
    // recognize it by getUserPID() being 0. The log-off time is left as it was.
    if (entries.size() == 0) {
        session.setUserPID(0);
        session.setAuthSession("");
        return 0;
    }
    // The entries are told apart by position alone. Fewer than three is a failure that leaves the
    // session unchanged; more are accepted and ignored.
    if (!entries.isArray() || entries.size() < 3) return -1;
    // From here on {K} and {U} name this player in every pattern that is filled.
    session.setUserPID(entries[0].integer64());
    session.setAuthSession(entries[1].text());
    session.setLogoffTime(entries[2].text());
    return 0;
}

int readLogin(HttpCall&, const JsonValue& reply) {
    // The one member that is read. A reply that lacks it is not turned into a failure here, since
    // the function returns 0 in any case.
    const auto agreed = static_cast<int16_t>(reply["TermsAgreed"].integer());
    HttpSession::getInstance()->setUserTerms(agreed);
    HttpSession::getInstance()->setNickNameChanged(agreed);
    return 0;
}

// Keeps the token that makeRequest() puts into the header of kBearer rows. An empty one is a
// failure and leaves an earlier token in place.
int readWebToken(HttpCall&, const JsonValue& token) {
    if (token.text().empty()) return -1;
    HttpSession::getInstance()->setWebToken(token.text());
    return 0;
}

// The result is a state and not only success. An empty list gives 2, the entry of the present
// login gives its AuthState, and a list without that login gives 0. As results other than 0
// replace the reply's code, the caller sees the state there.
int readLogins(HttpCall&, const JsonValue& list) {
    if (list.size() == 0) return 2;
    const std::string id = AuthController::getInstance()->getUserID();
    // The first entry with this id decides. An id that is not text is passed over and not
    // compared.
    for (const JsonValue& entry : list.items())
        if (entry["AuthID"].isText() && entry["AuthID"].view() == id)
            return entry["AuthState"].integer();
    return 0;
}

// The swap counts only if one of the returned accounts now names this very device. An empty list,
// or one with other devices only, gives -1.
int readSwap(HttpCall&, const JsonValue& list) {
    const std::string device = DeviceInfo::getUUID();
    for (const JsonValue& entry : list.items())
        if (const JsonValue id = entry["UserInfo"]["DeviceID"]; id.isText() && id.view() == device)
            return 0;
    return -1;
}

// Returns the state of the player as the reply's code. Entries without a UserInfo object are
// passed over, and of several the last one counts: states 0 and 3 give 3, while 3 and 0 give 0.
// None at all gives 0.
int readSuspension(HttpCall&, const JsonValue& list) {
    int state = 0;
    for (const JsonValue& entry : list.items())
        if (const JsonValue user = entry["UserInfo"]; user.isObject())
            state = user["UserState"].integer();
    return state;
}

// --- goods, letters and notices ---

int readItem(HttpCall& call, const JsonValue& reply, const char* id) {
    // Unlike the missing record below, a reply that is no object is a failure, because these calls
    // build up or upgrade an item and its new values are expected.
    if (!reply.isObject()) {
        FileLogger::getInstance()->writeLog(">> %s value is NULL", call.row().name);
        return -1;
    }
    // A caller that attached no item is not interested in the values, so the call still succeeds.
    auto* item = call.data<DB::TItemData>();
    if (!item) return 0;
    // `id` is the name of the member, which differs between weapons and artifacts; the rest of the
    // reply is the same for both.
    item->Id = reply[id].integer();
    item->Quantity = static_cast<int16_t>(reply["Quantity"].integer());
    item->Grade = static_cast<int16_t>(reply["Grade"].integer());
    item->BuildUp = static_cast<int16_t>(reply["BuildUp"].integer());
    return 0;
}

// Reads the common part first and adds the one member that only weapons have.
int readWeapon(HttpCall& call, const JsonValue& reply) {
    const int result = readItem(call, reply, "WeaponID");
    // The result is checked so that WeaponNum is read only from a reply that readItem() has
    // accepted.
    if (auto* item = call.data<DB::TItemData>(); item && result == 0)
        item->WeaponNum = static_cast<int8_t>(reply["WeaponNum"].integer());
    return result;
}

// Needed because a Reader takes a function of call and value only, with no place for the member's
// name.
int readArtifact(HttpCall& call, const JsonValue& reply) {
    return readItem(call, reply, "ArtifactID");
}

// Marks the attached letter as the server now has it. A reply without an object, or no letter at
// all, gives 0 and changes nothing: -1 would replace the code of a call that the server has in
// fact carried out.
int readReceipt(HttpCall& call, const JsonValue& reply) {
    auto* letter = call.data<DB::TUserMessageData>();
    if (!letter || !reply.isObject() || reply.size() == 0) return 0;
    letter->M_State = static_cast<int8_t>(reply["M_State"].integer());
    // Any number but 0 means received.
    letter->M_Receive = reply["M_Receive"].integer() != 0;
    return 0;
}

// Takes the letter's contents; the items that come with it arrive as a list and have their own
// reader in the row. A reply without contents is accepted.
int readLetter(HttpCall&, const JsonValue& reply) {
    if (!reply.isObject()) return 0;
    return DB::table(UnitData::Type::UserMessageData)->syncData("SyncUserMessageContents", reply);
}

// Adds the notices to the caller's list in the order of the reply, behind any that are there
// already. Without a list they are ignored and the call succeeds.
int readNotices(HttpCall& call, const JsonValue& list) {
    auto* notices = call.data<std::vector<DB::TNoticeData>>();
    if (!notices) return 0;
    for (const JsonValue& entry : list.items())
        notices->push_back(
            {entry["ID"].integer(), entry["NoticeTitle"].text(), entry["NoticeText"].text()});
    return 0;
}

// The table's own result is not passed on, so trouble with formations never turns the call into a
// failure.
int readFormations(HttpCall&, const JsonValue& list) {
    DB::table(UnitData::Type::HeroData)->syncData("FormationList", list);
    return 0;
}

// One reader for the two rows that claim a quest reward; the kind of call picks the operation. It
// would treat any further row as an achievement, so a third kind needs a case of its own here.
int readQuestReward(HttpCall& call, const JsonValue& reply) {
    if (!reply.isObject()) return 0;
    return DB::table(UnitData::Type::QuestData)
        ->syncData(call.row().kind == Request::DoUserQuestDaily ? "SyncQuestReward"
                                                                : "SyncAchievementReward",
                   reply);
}

// --- the rows ---

#define USER "UserService.asmx/"
// A macro because only literals join into one: PLAY "BeginUserPlay" becomes
// "PlayService.asmx/BeginUserPlay". It is undefined again behind the table.
#define PLAY "PlayService.asmx/"
#define RESOURCE "Resource.asmx/"

// Short names for the table's third column. They hide nothing outside this unnamed namespace.
constexpr auto Get = Method::Get, Post = Method::Post, Put = Method::Put;
// Also used in bare readers, {kNotEmpty, -1, nullptr, nullptr}, which refuse an empty list and
// read nothing of a full one.
constexpr auto kNotEmpty = Reader::NotEmpty;
using Type = UnitData::Type;

// The table of all calls, built when first asked for. It is static and const because
// registerRequests() and the calls keep references to its rows, which must not move. The columns
// follow the members of Row, and those left out at the end take their defaults: no manner, no
// body, no `prepare`.
const std::vector<Row>& rows() {
    static const std::vector<Row> all = {
        // The road in.
        {Request::ConnectionCheck, "ConnectionCheck", Get, USER "ConnectionCheck", {}, {}},
        {Request::GetServerTime,
         "HttpGetServerTime",
         Get,
         RESOURCE "GetServerTime?targetCode=2",
         {},
         {}},
        {Request::GetAppVersionData,
         "HttpGetAppVersionData",
         Get,
         RESOURCE "GetAppVersionDataByPlatformLatest?platformInfoID=2",
         with(readVersion, Reader::Object),
         {}},
        {Request::CreateUserInfo,
         "HttpCreateUserInfo",
         Post,
         USER "CreateUserInfo",
         {},
         {},
         0,
         "userKey={key}&platformInfoID=2&deviceID={device}&languageID={language}",
         [](HttpCall& call, ValueMap& values) {
             values["key"] = HttpSession::getInstance()->getAuthSession();
             return addDevice(call, values);
         }},
        {Request::LoadAccountData, "HttpLoadAccountData", Get, "", {}, {}, kSilent},
        {Request::LoginUser, "HttpLoginUser", Get, USER "LoginUser?{K}", with(readLogin), {}},
        {Request::GetUserSession,
         "HttpGetUserSession",
         Get,
         USER "GetUserSession?platformInfoID=2&deviceID={device}",
         with(readSession),
         {},
         0,
         "",
         addDevice},
        {Request::GetUserAuthList,
         "HttpGetUserAuthList",
         Get,
         USER "GetUserAuthListByUser?{K}",
         {},
         with(readLogins),
         0,
         "",
         addLogin},
        {Request::DoUserTermsAgreed,
         "HttpDoUserTermsAgreed",
         Get,
         USER "DoUserTermsAgreed?{K}",
         {},
         {}},
        {Request::WebToken, "HttpWebToken", Get, "v1/api/webtoken?{K}", with(readWebToken), {}},

        // Logins of an account.
        {Request::InsertUserAuth,
         "HttpInsertUserAuth",
         Get,
         USER "InsertUserAuth?{K}&authServiceID={service}&authID={id}&authToken={id}&nickname="
              "&profileURL=none",
         {},
         {},
         kEscaped,
         "",
         addLogin},
        {Request::UpdateUserAuth,
         "HttpUpdateUserAuth",
         Get,
         USER "InsertUserAuth?{K}&authServiceID={service}&authID={id}&authToken={id}&nickname="
              "&profileURL=none",
         {},
         {},
         kEscaped,
         "",
         addLogin},
        {Request::DeleteUserAuth, "HttpDeleteUserAuth", Get, "", {}, {}, kSilent},
        {Request::SwapUserInfoByKey,
         "HttpSwapUserInfoByKey",
         Get,
         USER "SwapUserInfoBykey?{K}&keyID={keyId}",
         {},
         {},
         0,
         "",
         addKeyId},
        {Request::SwapUserInfoByAuth,
         "HttpSwapUserInfoByAuth",
         Get,
         USER "SwapUserInfoByAuth?{K}&authServiceID={service}&authID={id}",
         {},
         with(readSwap),
         0,
         "",
         addLogin},
        {Request::SuspendUserInfo,
         "HttpSuspendUserInfo",
         Get,
         USER "SuspendUserInfo?{K}",
         {},
         with(readSuspension)},

        // The player.
        {Request::ChangeUserNickname,
         "HttpChangeUserNickname",
         Get,
         USER "ChangeUserNickname?{K}&nickname={%nickname}",
         sync(Type::UserServiceData, "SyncUserNickname", Reader::Object),
         {},
         kEscaped},
        {Request::GetUserNicknameData,
         "HttpGetUserNicknameData",
         Get,
         USER "GetUserNicknameData?{K}",
         sync(Type::UserServiceData, "SyncUserNickname", Reader::Object),
         {},
         kEscaped},
        {Request::DoUserRequest,
         "HttpDoUserRequest",
         Get,
         USER "DoUserRequest?{K}&requestActionID={#requestActionID}",
         {},
         {},
         kEscaped},
        {Request::GetUserSystemBuff,
         "HttpGetUserSystemBuff",
         Get,
         USER "GetUserSystemBuff?{K}",
         {},
         {}},
        {Request::GetUserInfoData,
         "HttpGetUserInfoData",
         Get,
         USER "GetUserInfoData?{K}",
         sync(Type::UserServiceData, "SyncUserInfoData"),
         {}},
        {Request::ChangeLanguageUserInfo,
         "HttpChangeLanguageUserInfo",
         Get,
         USER "ChangeLanguageUserInfo?{K}&languageID={language}",
         kObjectOnly,
         {},
         kEscaped,
         "",
         addDevice},
        {Request::UseCouponByUser,
         "HttpUseCouponByUser",
         Get,
         USER "DoUseCouponByUser?{K}&couponCode={%coupon}",
         {},
         {}},
        {Request::EventBuff,
         "HttpEventBuff",
         Get,
         "v1/api/events/buff",
         {},
         sync(Type::BuffData, "SyncSystemData"),
         kBearer},
        {Request::GetFacebookGraph,
         "HttpGetFacebookGraph",
         Get,
         "v1/api/users/facebook/graph/{id}",
         {},
         {},
         kBearer},
        {Request::SetFacebookGraph,
         "HttpSetFacebookGraph",
         Post,
         "v1/api/users/facebook/graph/{id}",
         {},
         {},
         kBearer | kJson,
         "{json}",
         addGraph},

        // Heroes.
        {Request::GetUserHeroList,
         "HttpGetUserHeroList",
         Get,
         USER "GetUserHeroListByUser?{K}",
         {},
         sync(Type::HeroData, "SyncUserHero")},
        {Request::BuildUpUserHero,
         "HttpBuildUpUserHero",
         Get,
         USER "BuildUpUserHero?{K}&heroID={#Id}&upCount={#Buildup}",
         {},
         {},
         kReport,
         "",
         addSpentStones},
        {Request::BuildDownUserHero,
         "HttpBuildDownUserHero",
         Get,
         USER "BuildDownUserHero?{K}&heroID={#Id}",
         {},
         {}},
        {Request::LevelUpUserHero,
         "HttpLevelUpUserHero",
         Get,
         USER "LevelUpUserHero?{K}&heroID={#Id}&upCount={#Lv}",
         {},
         {}},
        {Request::LevelUpUserHeroByCoin,
         "HttpLevelUpUserHeroByCoin",
         Get,
         USER "LevelUpUserHeroByCoin?{K}&heroID={#Id}&upCount={#Lv}&rentCoin={coins}",
         {},
         {},
         kReport,
         "",
         addPlayCoin},
        {Request::ChangeStateUserHero,
         "HttpChangeStateUserHero",
         Get,
         USER "ChangeStateUserHero?{K}&heroID={#Id}&activeState={#Active}&positionID={#PositionId}",
         {},
         {},
         0,
         "",
         addHeroState},
        {Request::ChangeUserHeroStatesAll,
         "HttpChangeUserHeroStatesAll",
         Post,
         USER "ChangeStateUserHeroAll",
         {},
         {},
         0,
         "{K}&userHeroStatesList={heroes}",
         addHeroStates},
        {Request::ChangeUserHeroSkillSlotNum,
         "HttpChangeUserHeroSkillSlotNum",
         Post,
         USER "ChangeUserHeroSkillSlotNum",
         {},
         {},
         0,
         "{K}&heroID={#Id}&skillSlotNum={#SkillSlotNum}"},
        {Request::ChangeUserHeroSkinNum,
         "HttpChangeUserHeroSkinNum",
         Post,
         USER "ChangeUserHeroSkinNum",
         {},
         {},
         0,
         "{K}&heroID={#HeroID}&skinNum={#SkinNum}"},
        {Request::GetUserHeroSkinList,
         "HttpGetUserHeroSkinList",
         Get,
         USER "GetUserHeroSkinListByUser?{K}",
         {},
         sync(Type::ItemSkinData, "SyncUserHeroSkinList", kNotEmpty)},
        {Request::GetFormation,
         "HttpGetFormation",
         Get,
         "v1/api/users/formations/{#ContentID}",
         {},
         {},
         kBearer},
        {Request::GetFormationList,
         "HttpGetFormationList",
         Get,
         "v1/api/users/formations",
         {},
         with(readFormations),
         kBearer},
        {Request::SetFormation,
         "HttpSetFormation",
         Post,
         "v1/api/users/formations/{content}",
         {},
         {},
         kBearer | kJson,
         "{json}",
         addFormation},

        // Weapons, artifacts and passives.
        {Request::GetUserWeaponList,
         "HttpGetUserWeaponList",
         Get,
         USER "GetUserWeaponListByUser?{K}",
         {},
         sync(Type::WeaponData, "SyncUserWeaponList", kNotEmpty)},
        {Request::BuildUpUserWeapon,
         "HttpBuildUpUserWeapon",
         Get,
         USER "BuildUpUserWeapon?{K}&weaponID={#Id}&buildUpCount={#Buildup}",
         with(readWeapon),
         {}},
        {Request::UpgradeUserWeapon,
         "HttpUpgradeUserWeapon",
         Get,
         USER "UpgradeUserWeapon?{K}&weaponID={#Id}",
         with(readWeapon),
         {}},
        {Request::GetUserArtifactList,
         "HttpGetUserArtifactList",
         Get,
         USER "GetUserArtifactListByUser?{K}",
         {},
         sync(Type::ArtifactData, "SyncUserData")},
        {Request::BuildUpUserArtifact,
         "HttpBuildUpUserArtifact",
         Get,
         USER "BuildUpUserArtifact?{K}&artifactID={#Id}&buildUpCount={#Buildup}",
         with(readArtifact),
         {}},
        {Request::UpgradeUserArtifact,
         "HttpUpgradeUserArtifact",
         Get,
         USER "UpgradeUserArtifact?{K}&artifactID={#Id}",
         with(readArtifact),
         {}},
        {Request::GetUserItemPassiveByUser,
         "HttpGetUserItemPassiveByUser",
         Get,
         USER "GetUserItemPassiveByUser?{K}",
         {},
         sync(Type::PassiveItemData, "SyncUserData")},
        {Request::BuildUpUserPassive,
         "HttpBuildUpUserPassive",
         Get,
         USER "BuildUpUserPassive?{K}&passiveID={#Id}",
         {},
         {}},

        // Plays.
        {Request::BeginUserPlay, "HttpBeginUserPlay", Get,
         PLAY "BeginUserPlay?{K}&playType={type}&playTarget={target}&beginValue={begin}"
              "&endValue={end}",
         with(readPlay), with(readPlayContent), 0, "", addPlayBegin},
        {Request::EndUserPlay,
         "HttpEndUserPlay",
         Get,
         PLAY "EndUserPlay?{K}&userPlayID=&playResult=&endValue=&playData=",
         {},
         {}},
        {Request::EndUserPlaySimple,
         "HttpEndUserPlaySimple",
         Post,
         PLAY "EndUserPlaySimple",
         {},
         {},
         kReport,
         "{K}&userPlayID={play}&playResult={result}&endValue={end}&playData={report}",
         addPlayEnd},
        {Request::GetUserZoneListByUser,
         "HttpGetUserZoneListByUser",
         Get,
         USER "GetUserZoneListByUser?{K}",
         {},
         with(readZones, kNotEmpty)},
        {Request::GetUserPlayZoneData, "HttpGetUserPlayZoneData", Get,
         PLAY "GetUserPlayZoneData?{K}&targetID={record}", with(readPlayZone), with(readSections),
         0, "", addRecordId<DB::TUserPlayData, &DB::TUserPlayData::PlayDataID>},
        {Request::GetUserPlayZoneDataByPlay, "HttpGetUserPlayZoneDataByPlay", Get,
         PLAY "GetUserPlayZoneDataByPlay?{K}&userPlayID={record}", with(readPlayZone),
         with(readSections), 0, "", addRecordId<DB::TUserPlayData, &DB::TUserPlayData::UserPlayID>},
        {Request::GetUserBossList,
         "HttpGetUserBossList",
         Get,
         USER "GetUserBossListByUser?{K}",
         {},
         sync(Type::BossModeData, "SyncBossBattleList")},
        {Request::GetDungeonLevelList,
         "HttpGetDungeonLevelList",
         Get,
         RESOURCE "GetDungeonLevelList?{K}",
         {},
         sync(Type::DungeonData, "SyncDungeonLevelList")},
        {Request::GetUserDungeonList,
         "HttpGetUserDungeonList",
         Get,
         USER "GetUserDungeonListByUser?{K}",
         {},
         sync(Type::DungeonData, "SyncPlayData")},
        {Request::GetUserDailyDungeon,
         "HttpGetUserDailyDungeon",
         Get,
         "v1/api/users/dungeon/daily",
         sync(Type::DailyDungeonData, "SyncDailyDungeon"),
         {},
         kBearer},
        {Request::BeginUserDailyDungeon, "HttpBeginUserDailyDungeon", Post,
         "v1/api/users/beginplay", with(readPlay), sync(Type::DailyDungeonData, "SyncRewardData"),
         kBearer, "playType=4&playTarget={target}&beginValue=1&endValue=1", addPlayBegin},
        {Request::EndUserDailyDungeon,
         "HttpEndUserDailyDungeon",
         Post,
         "v1/api/users/endplay",
         sync(Type::DailyDungeonData, "SyncDailyDungeon"),
         {},
         kBearer | kReport,
         "userPlayID={play}&playResult={result}&endValue={end}&playData={report}",
         addPlayEnd},
        {Request::GetJourney, "HttpGetJourney", Get, "v1/api/users/journeys",
         sync(Type::JourneyData, "UserData"), sync(Type::JourneyData, "UserPlayDataList"), kBearer},
        {Request::CreateJourney,
         "HttpCreateJourney",
         Post,
         "v1/api/users/journeys/{#journey_level_id}/heroes/{#hero_id}",
         sync(Type::JourneyData, "UserPlayData"),
         {},
         kBearer},
        {Request::EndPlayJourney,
         "HttpEndPlayJourney",
         Put,
         "v1/api/users/journeys/{#play_id}/coin/{coin}",
         sync(Type::JourneyData, "UserPlayData"),
         {},
         kBearer},
        {Request::IcmpEndPlayJourney,
         "HttpIcmpEndPlayJourney",
         Put,
         "v1/api/users/journeys/icmp/{#play_id}/coin/{coin}",
         sync(Type::JourneyData, "UserPlayData"),
         {},
         kBearer},

        // Time away.
        {Request::GetOffRewardList,
         "HttpGetOffRewardList",
         Get,
         RESOURCE "GetOffRewardList?{K}",
         {},
         sync(Type::UserServiceData, "SyncOffRewardDefaultData")},
        {Request::GetUserOffTime,
         "HttpGetUserOffTime",
         Get,
         USER "GetUserOffTime?{K}",
         sync(Type::UserServiceData, "SyncUserOffTime", kNotEmpty),
         {},
         kEscaped},
        {Request::DoUserOffReward,
         "HttpDoUserOffReward",
         Post,
         USER "DoUserOffReward",
         sync(Type::RewardItemData, "SyncOfflineReward", Reader::Object),
         {},
         0,
         "{K}&logoff={logoff}&rewardCoin={rewardCoin}",
         addLogoff},
        {Request::DoUserOffRewardAdvertise,
         "HttpDoUserOffRewardAdvertise",
         Get,
         USER "DoUserOffRewardAdvertise?{K}",
         kObjectOnly,
         {},
         kEscaped},

        // Quests, tutorial and function items.
        {Request::GetUserAchieveList,
         "HttpGetUserAchieveList",
         Get,
         USER "GetUserAchieveListByUser?{K}",
         {},
         sync(Type::QuestData, "SyncUserAchieveList"),
         kEscaped},
        {Request::DoUserQuestDaily,
         "HttpDoUserQuestDaily",
         Get,
         USER "DoUserQuestDaily?{K}&questDailyID={record}",
         with(readQuestReward),
         {},
         kEscaped | kReport,
         "",
         addRecordId<DB::TQuestDailyData, &DB::TQuestDailyData::Id>},
        {Request::GetUserQuestDailyListAtNow,
         "HttpGetUserQuestDailyListAtNow",
         Get,
         USER "GetUserQuestDailyListAtNow?{K}",
         {},
         sync(Type::QuestData, "SyncQuestAtNow"),
         kEscaped},
        {Request::GetUserAchieveLevelList,
         "HttpGetUserAchieveLevelList",
         Get,
         USER "GetUserAchieveLevelListByUser?{K}",
         {},
         sync(Type::QuestData, "SyncUserAchieveLevelList"),
         kEscaped},
        {Request::DoUserAchieveLevel,
         "HttpDoUserAchieveLevel",
         Get,
         USER "DoUserAchieveLevelToAchieve?{K}&achieveID={record}&difficulty={difficulty}",
         with(readQuestReward),
         {},
         kEscaped | kReport,
         "",
         addAchievement},
        {Request::DoUserTutorial,
         "HttpDoUserTutorial",
         Get,
         USER "DoUserTutorial?{K}&tutorialNum={#tutorialNum}",
         {},
         {}},
        {Request::DoUserTutorialSkip,
         "HttpDoUserTutorialSkip",
         Get,
         USER "DoUserTutorialSkip?{K}",
         sync(Type::TutorialData, "SyncUserHero", Reader::Object),
         {}},
        {Request::GetUserTutorialList,
         "HttpGetUserTutorialList",
         Get,
         USER "GetUserTutorialListByUser?{K}",
         {},
         sync(Type::TutorialData, "SyncUserTutorial", kNotEmpty)},
        {Request::GetUserFunctionList,
         "HttpGetUserFunctionList",
         Get,
         USER "GetUserFunctionListByUser?{K}",
         {},
         sync(Type::FunctionItemData, "SyncUserData")},
        {Request::ChangeUserFunctionState,
         "HttpChangeUserFunctionState",
         Get,
         USER "ChangeUserFunctionState?{K}&functionType={#FunctionType}"
              "&functionState={#FunctionState}",
         {},
         {}},

        // Daily gifts, rankings and rewards.
        {Request::AttendanceData, "HttpAttendanceData", Get, "", {}, {}, kSilent},
        {Request::GetUserDailyGiftInfo,
         "HttpGetUserDailyGiftInfo",
         Get,
         USER "GetUserDailyGiftInfo?{K}",
         sync(Type::DailyGiftData, "SyncUserDailyGiftInfo"),
         {}},
        {Request::ChangeUserDailyGift,
         "HttpChangeUserDailyGift",
         Get,
         USER "ChangeUserDailyGift?{K}&partID={#part.id:0}",
         sync(Type::DailyGiftData, "SyncUserDailyGiftInfo"),
         {},
         kEscaped},
        {Request::DoUserDailyGift,
         "HttpDoUserDailyGift",
         Get,
         USER "DoUserDailyGift?{K}",
         {},
         {},
         kEscaped},
        {Request::GetRankEvents, "HttpGetRankEvents", Get, "v2/api/Resource/RankEvents/",
         kObjectOnly, sync(Type::RankingData, "RankEvents", kNotEmpty)},
        {Request::GetRankRewards, "HttpGetRankRewards", Get, "v2/api/Resource/RankRewards/",
         kObjectOnly, sync(Type::RankingData, "SyncRewardList", kNotEmpty)},
        {Request::GetRankEventDatas, "HttpGetRankEventDatas", Get,
         "v2/api/Resource/RankEventDatas/{#rank_event_id}/{#group_id}", kObjectOnly,
         sync(Type::RankingData, "RankEventDataList", kNotEmpty)},
        {Request::GetUserRankEvents, "HttpGetUserRankEvents", Get, "v2/api/User/RankEvents/{U}",
         kObjectOnly, sync(Type::RankingData, "UserRankEventList", kNotEmpty)},
        {Request::PostUserRankReward,
         "HttpPostUserRankReward",
         Post,
         "v2/api/User/RankReward",
         kObjectOnly,
         {kNotEmpty, -1, nullptr, nullptr}},
        {Request::PostUserRankEventsJoin, "HttpPostUserRankEventsJoin", Post,
         "v2/api/User/RankEvents/join/{U}/{#rank_event_id}", kObjectOnly,
         sync(Type::RankingData, "SyncUserRankEventJoin", kNotEmpty)},
        {Request::GetRewardAction,
         "HttpGetRewardAction",
         Get,
         "v1/api/users/rewards/actions/{#reward_action_id}",
         {},
         {},
         kBearer},
        {Request::GetRewardActionList,
         "HttpGetRewardActionList",
         Get,
         "v1/api/users/rewards/actions",
         {},
         sync(Type::RewardItemData, "RewardAction"),
         kBearer},
        {Request::SetRewardAction,
         "HttpSetRewardAction",
         Post,
         "v1/api/users/rewards/actions/{#reward_action_id}",
         {},
         {},
         kBearer | kReport},

        // Letters and notices.
        {Request::GetUserMessageList,
         "HttpGetUserMessageList",
         Get,
         USER "GetUserMessageListByUser?{K}&pageNum={#page:1}",
         {},
         sync(Type::UserMessageData, "SyncUserMessageList")},
        {Request::ReadUserMessage, "HttpReadUserMessage", Get,
         USER "ReadUserMessage?{K}&messageID={record}", with(readLetter),
         sync(Type::UserMessageData, "SyncUserMessageItemList", kNotEmpty), 0, "",
         addRecordId<DB::TUserMessageData, &DB::TUserMessageData::ID>},
        {Request::ReceiveUserMessage,
         "HttpReceiveUserMessage",
         Get,
         USER "ReceiveUserMessage?{K}&messageID={record}",
         with(readReceipt),
         {},
         kReport,
         "",
         addRecordId<DB::TUserMessageData, &DB::TUserMessageData::ID>},
        {Request::DeleteUserMessage,
         "HttpDeleteUserMessage",
         Get,
         USER "DeleteUserMessage?{K}&messageID={record}",
         {},
         {},
         0,
         "",
         addRecordId<DB::TUserMessageData, &DB::TUserMessageData::ID>},
        {Request::DeleteUserMessageList,
         "HttpDeleteUserMessageList",
         Get,
         USER "DeleteUserMessageSelect?{K}&messageID=0&messageIDList={indexes:}",
         {},
         {}},
        {Request::DeleteUserMessageAll,
         "HttpDeleteUserMessageAll",
         Get,
         USER "DeleteUserMessageAll?{K}",
         {},
         {}},
        {Request::NoticeList,
         "HttpNoticeList",
         Get,
         RESOURCE "GetNoticeInfoListAtNowByUser?userID={U}",
         {},
         with(readNotices)},
        {Request::GetEmergencyNoticeInfoList,
         "HttpGetEmergencyNoticeInfoList",
         Get,
         RESOURCE "GetNoticeInfoListAtNowByUserEmergency?{K}",
         {},
         sync(Type::NoticeInfoData, "SyncEmergencyNoticeData")},

        // The shop, factories and videos.
        {Request::GetShopNormalList, "HttpGetShopNormalList", Get, RESOURCE "GetShopNormalList",
         kObjectOnly, sync(Type::ShopData, "SyncShopNormalList", kNotEmpty)},
        {Request::GetShopBoxList, "HttpGetShopBoxList", Get, RESOURCE "GetShopBoxList", kObjectOnly,
         sync(Type::ShopData, "SyncShopBoxList", kNotEmpty)},
        {Request::GetUserShopBoxList, "HttpGetUserShopBoxList", Get,
         USER "GetUserShopBoxListByUser?{K}", kObjectOnly,
         sync(Type::ShopData, "SyncUserShopBoxList")},
        {Request::SelectUserShopBox,
         "HttpSelectUserShopBox",
         Get,
         USER "SelectUserShopBox?{K}&boxID={#BoxID}&advertiseBuy={#AdvertiseBuy}",
         {},
         sync(Type::ShopData, "SyncDoUserBuyReward", kNotEmpty),
         kReport},
        {Request::DoUserBuy,
         "HttpDoUserBuy",
         Get,
         USER "DoUserBuy?{K}&buyType={buyType}&shopID={record}",
         {},
         sync(Type::ShopData, "SyncDoUserBuyReward", kNotEmpty),
         kEscaped | kReport,
         "",
         addPurchase},
        {Request::GetShopSpecialList, "HttpGetShopSpecialList", Get,
         USER "GetShopSpecialListByUser?{K}", kObjectOnly,
         sync(Type::ShopData, "SyncShopSpecialList")},
        {Request::GetUserShopSpecialList, "HttpGetUserShopSpecialList", Get,
         USER "GetUserSpecialListByUser?{K}", kObjectOnly,
         sync(Type::ShopData, "SyncUserShopSpecialList", kNotEmpty)},
        {Request::GetShopDailyListByUser,
         "HttpGetShopDailyListByUser",
         Get,
         RESOURCE "GetShopDailyListByUser?{K}",
         {},
         sync(Type::ShopData, "SyncDailyItems")},
        {Request::GetUserShopDailyListByUser,
         "HttpGetUserShopDailyListByUser",
         Get,
         USER "GetUserShopDailyListByUser?{K}",
         {},
         sync(Type::ShopData, "SyncUserDailyRecord")},
        {Request::GetUserFactoryList,
         "HttpGetUserFactoryList",
         Get,
         USER "GetUserFactoryListByUser?{K}",
         {},
         sync(Type::ResFactoryData, "SyncUserFactoryList")},
        {Request::CollectUserFactory,
         "HttpCollectUserFactory",
         Get,
         USER "CollectUserFactoryByCategory?{K}&itemCategory={#ItemCategory}",
         {},
         {},
         kReport},
        {Request::GetAdvertiseRewardList, "HttpGetAdvertiseRewardList", Get,
         RESOURCE "GetAdvertiseRewardList", kObjectOnly,
         sync(Type::AdvertiseData, "SyncGetAdvertiseDataList", kNotEmpty)},
        {Request::GetUserAdvertiseRewardByUser,
         "HttpGetUserAdvertiseRewardByUser",
         Get,
         USER "GetUserAdvertiseRewardByUser?{K}",
         sync(Type::AdvertiseData, "SyncGetUserAdvertiseRewardData", Reader::Object),
         {kNotEmpty, -1, nullptr, nullptr}},
        {Request::RecordUserAdvertise,
         "HttpRecordUserAdvertise",
         Post,
         USER "RecordUserAdvertise",
         {},
         {},
         kEscaped,
         "{K}&advertiseID={#play.type}"},
    };
    return all;
}

#undef USER
#undef PLAY
#undef RESOURCE

}  // namespace

// Has to run before the factory is asked for one of these calls, including the reports that
// repeat() brings back from the ledger.
void registerRequests() {
    // The loop variable is a reference into the static table, so what the maker captures is the
    // row itself and stays valid after the loop.
    for (const Row& row : rows())
        HttpFactory::registerMaker(row.kind, [&row] { return HttpCall::create(row); });
}

// Brings a written report back as a call and puts it in line. The kind in the entry selects the
// row, so the numbers of Request::Type must keep their meaning for as long as entries are kept.
// The caller gets the call, or null.
HttpData* repeat(Ledger::Entry& entry) {
    // The cast gives null when the factory has made nothing or a call of another class. Such an
    // entry is left in the state it had, and null is returned.
    auto* call =
        dynamic_cast<HttpCall*>(HttpFactory::create(static_cast<Request::Type>(entry.kind)));
    if (call) call->repeat(entry);
    return call;
}

// The first entry with a readable UnixTime decides, and -1 means there was none. The time arrives
// as text and is read without regard to the device's locale.
int64_t getTime(const JsonValue& list) {
    for (const JsonValue& entry : list.items()) {
        const std::string_view text = entry["UnixTime"].view();
        int64_t time = 0;
        // Reading stops at the first character that is no digit, so "120.5" gives 120. An empty
        // text, one that starts with a letter, and a number too large for 64 bits all give an
        // error, and the next entry is tried.
        if (std::from_chars(text.data(), text.data() + text.size(), time).ec == std::errc())
            return time;
    }
    return -1;
}

}  // namespace GameServer
