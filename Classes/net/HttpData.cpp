/*
 * Takes one call to the game server from departure to callback. depart puts it in the line or
 * sends it; leave marks it as under way and transfer hands it to the HTTP client. The reply goes
 * through parse, which checks it in steps and lets the subclass read the payload. If nothing
 * arrived and the ServerManager holds the call, it waits again; otherwise finish lets the subclass
 * settle its books, tells the callback and moves the line on. HttpFactory makes the call objects
 * from makers registered by kind.
 */
#include "net/HttpData.h"

#include <map>
#include <random>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/LanguageManager.h"
#include "app/ServerAddress.h"
#include "app/TransferScene.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "net/ServerManager.h"
#include "platform/LogManager.h"

namespace GameServer {

namespace {

// Goes out with the errorCode event only; the callback gets -1 for such a reply.
constexpr int kNotJson = 601;
constexpr int kEmergency = 111, kUnavailable = 222;
constexpr int kBadGateway = 502, kGatewayTimeout = 504;  // and 503: it isn't there for a moment
constexpr int kTakenOver = 10002, kBlocked = 10003, kWithheld = 3008;

void logEvent(const char* pattern, int code) {
    External::Firebase::Analytics::logEvent(engine::fill(pattern, code));
}

// The player has been told why the game stands still: calls that still waited have nothing to add.
bool isOver() {
    return GameController::getInstance()->getSceneType() == SceneType::Maintenance;
}

// Never the same again, on this device or another.
std::string newId() {
    // 24 hex digits drawn once per process, then a running number: the ids of one process end in
    // "-1", "-2" and so on.
    static const std::string process = [] {
        std::random_device chance;
        return engine::format("%08x%08x%08x", chance(), chance(), chance());
    }();
    static unsigned count = 0;
    return process + engine::format("-%u", ++count);
}

// 0xE9 becomes "%E9": the upper half 14 picks 'E', the lower half 9 picks '9'.
void encode(std::string& out, unsigned char byte) {
    static constexpr char kDigits[] = "0123456789ABCDEF";
    out += '%';
    out += kDigits[byte >> 4];
    out += kDigits[byte & 15];
}

}  // namespace

HttpData::HttpData() {
    engine::HttpClient::instance().setTimeouts(15, 20);
    // Kept from the start, so a retry goes to the same region even if the player's region has
    // changed since.
    region_ = GameController::getInstance()->getRegionIndex();
    events::post(events::requestStart);
}

HttpData::~HttpData() {
    // Start and end events frame the life of the object, not a transfer: a call kept for a retry
    // still counts as open.
    events::post(events::requestEnd);
}

int HttpData::getLanguageID() {
    return LanguageManager::getInstance()->getLanguage();
}

// For a whole address: "a b/c" becomes "a%20b/c". A '%' is left alone, so parts that are already
// encoded aren't encoded twice.
std::string HttpData::urlEncode(std::string_view text) {
    std::string out;
    out.reserve(text.size());
    for (const char c : text) {
        // Where char is signed, bytes from 0x80 on are negative and would fail the comparison
        // without this.
        const auto byte = static_cast<unsigned char>(c);
        if (byte == ' ' || byte >= 0x80)
            encode(out, byte);
        else
            out += c;
    }
    return out;
}

// For a single value within an address or form: "a/b&c" becomes "a%2Fb%26c", so it can't end its
// field early.
std::string HttpData::percentEncode(std::string_view text) {
    std::string out;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        const bool isPlain = (byte >= '0' && byte <= '9') || (byte >= 'A' && byte <= 'Z') ||
                             (byte >= 'a' && byte <= 'z') || byte == '-' || byte == '_' ||
                             byte == '.' || byte == '~';
        if (isPlain)
            out += c;
        else
            encode(out, byte);
    }
    return out;
}

// --- sending ---

std::string HttpData::address(std::string_view rest) const {
    return baseAddress(region_) + "/" + std::string(rest);
}

const std::string& HttpData::id() {
    // Made at first use and then kept; setId has to come before that to carry on an older id.
    if (id_.empty()) id_ = newId();
    return id_;
}

// Goes by the state set beforehand, so waitInLine or stay must be called before requestData.
void HttpData::depart() {
    if (state_ == State::WrittenDown) return;
    if (state_ == State::Waiting)
        ServerManager::getInstance()->join(this);
    else
        leave();
}

void HttpData::leave() {
    // The state changes before anything is sent, so a second leave finds UnderWay and does
    // nothing, even while beforeLeaving still holds the call back.
    if (std::exchange(state_, State::UnderWay) == State::UnderWay) return;
    // The reference keeps the object alive until the function has run, which may be later.
    beforeLeaving([self = engine::Ref<HttpData>(this)] { self->transfer(); });
}

void HttpData::transfer() {
    engine::HttpRequest* request = makeRequest();
    if (!request) {
        // Nothing left, so the call may be tried again; the callback hears nothing.
        state_ = State::New;
        return;
    }
    request->headers.push_back("X-Request-Id: " + id());
    request->target = this;  // the transfer keeps this object
    // A bare this is enough, since target holds the object for the length of the transfer.
    request->completion = [this](const engine::HttpResponse& response) {
        onHttpRequestCompleted(response);
    };
    engine::HttpClient::instance().send(request);
}

// The delay lets the caller's requestData return before its callback runs. Neither the state nor
// the line is touched, and onFinished isn't called.
void HttpData::answer(int code) {
    engine::Scheduler::instance().post(
        [self = engine::Ref<HttpData>(this), code] { self->tell(code, 0); });
}

// --- the reply ---

void HttpData::onHttpRequestCompleted(const engine::HttpResponse& response) {
    // The callback may drop the last outside reference, so the object holds itself until the end.
    const engine::Ref<HttpData> self(this);
    const Ledger::Together together;  // what the answer brings, and that it has come
    const Answer answer = parse(response);
    // A call that is held goes back to waiting without a word to its callback. One outside the
    // line is finished with -1.
    if (!answer.isHere && ServerManager::getInstance()->holds(this))
        state_ = State::Waiting;
    else
        finish(answer);
}

// Each early return says how far the reply got. Without isHere the server wasn't reached; with
// isHere and -1 it answered, but nothing usable; otherwise the codes come from the reply.
HttpData::Answer HttpData::parse(const engine::HttpResponse& response) {
    const std::string& tag = response.request->tag;
    // A gateway's 502 to 504 counts like a lost connection, so the line may keep the call. A 500
    // counts as an answer and finishes it.
    const bool isAway = response.status >= kBadGateway && response.status <= kGatewayTimeout;
    if (!response.succeeded || isAway) {
        engine::log::warning(
            "%s: no answer: %s", tag.c_str(),
            isAway ? std::to_string(response.status).c_str() : response.error.c_str());
        HttpError error{1, this};
        events::post(events::networkError, &error);
        // Who waits for a call that will be sent again goes on waiting.
        if (!ServerManager::getInstance()->holds(this)) events::post(events::closeIndicator);
        logEvent(isAway ? "sv_response_code_%d" : "sv_succeed_error", response.status);
        return {};
    }
    Answer answer{true};
    if (response.status != 200) {
        engine::log::warning("%s: HTTP status %d", tag.c_str(), response.status);
        HttpError error{response.status, this};
        events::post(events::serverError, &error);
        logEvent("sv_response_code_%d", response.status > 10005 ? -1 : response.status);
        return answer;
    }
    events::post(events::requestCompleted);

    const JsonDocument document(response.takeBody());
    if (!document.isValid()) {
        engine::log::warning("%s: the answer is no JSON", tag.c_str());
        events::post(events::errorCode, engine::Value(kNotJson));
        return answer;
    }
    const JsonValue reply = document.root();
    if (!reply["ResultCode"].isNumber()) {
        engine::log::warning("%s: the answer has no result code", tag.c_str());
        return answer;
    }
    answer.eventState = reply["EventState"].integer();
    // Both start equal. Only code may be replaced by a parser; serverCode stays what the server
    // said.
    answer.serverCode = answer.code = reply["ResultCode"].integer();
    if (answer.code >= 10) {
        engine::log::info("%s: result code %d", tag.c_str(), answer.code);
        logEvent("sv_result_code_%d", answer.code);
        return answer;
    }
    // Without this field the payload is skipped and the result code stands.
    if (!reply.has("ResultReference")) return answer;

    // A result code 0 with a parser that returns -1 gives the callback -1, while 0 from the parser
    // changes nothing.
    const auto take = [&answer](int parsed) {
        if (parsed != 0) answer.code = parsed;
    };
    // Any object value but null is passed on, so the reader has to check its kind; a list arrives
    // only as an array. The list is read last, so its non-zero result wins over the object's.
    if (const JsonValue object = reply["ResponseObject"]; !object.isNull())
        take(onParseResponseObject(object));
    if (const JsonValue list = reply["ResponseList"]; list.isArray())
        take(onParseResponseList(list));
    return answer;
}

void HttpData::finish(const Answer& answer) {
    const engine::Ref<HttpData> self(this);
    // Set before the callback runs: a retry from there would do nothing while the state is still
    // UnderWay.
    state_ = State::Answered;
    // Before the callback, so that a caller who looks at the ledger or the goods finds them
    // settled.
    onFinished(answer);
    const bool wasInLine = ServerManager::getInstance()->step(this);
    tell(answer.code, answer.eventState);
    // Whatever the caller did with the answer comes before the next one.
    if (wasInLine) ServerManager::getInstance()->goOn();
}

void HttpData::tell(int code, int eventState) {
    // A copy, because the callback may set another one on this object while it runs.
    const Callback callback = callback_;
    // Without a callback nothing below happens, not even the effect of the event state. A session
    // taken over or blocked ends here too, and the callback isn't told.
    if (!callback || !inspectionResultCode(code)) return;
    if (!getExceptionEventState()) inspectionEventState(eventState);
    // The ServerManager takes this code over in place of the callback.
    if (code == kWithheld) return ServerManager::getInstance()->onWithheld(code);
    callback(code);
}

// Other states do nothing, nor does any state once the maintenance scene is up. An announcement
// only posts its event; a closing server also ends the game's connection. In either case tell
// still calls the callback.
void HttpData::inspectionEventState(int eventState) {
    if ((eventState != kEmergency && eventState != kUnavailable) || isOver()) return;
    if (eventState == kEmergency) return events::post(events::emergencyNotice);
    ServerManager::getInstance()->showResultCode("", eventState);
    GameController::getInstance()->setConnectionState(connection::kServerOff);
    TransferScene::handOver(SceneType::Maintenance);
}

// False means that the callback must not be told, because the game is leaving for the maintenance
// scene or is there already.
bool HttpData::inspectionResultCode(int code) {
    if (code != kTakenOver && code != kBlocked) return true;
    if (isOver()) return false;
    GameController::getInstance()->setConnectionState(code == kTakenOver ? connection::kTakenOver
                                                                         : connection::kBlocked);
    TransferScene::handOver(SceneType::Maintenance);
    return false;
}

// --- the factory ---

namespace {

// Its makeRequest is the inherited one and returns null, so a retry sends nothing and puts it back
// to New.
class HttpNone : public HttpData {
public:
    // It stays for ever, and keeps nothing of a caller.
    void requestData(const engine::ValueMap&) override {
        // All callers share this object, so a callback kept here would hold on to whatever the
        // last caller had captured.
        setResponseCallback({});
        setData(nullptr);
    }
    int onParseResponseList(const JsonValue&) override { return 0; }
    int onParseResponseObject(const JsonValue&) override { return 0; }
};

std::map<int, HttpFactory::Maker>& makers() {
    // Built at first use, so a maker can be registered during static initialisation, whatever the
    // order of the files.
    static std::map<int, HttpFactory::Maker> byKind;
    return byKind;
}

}  // namespace

void HttpFactory::registerMaker(Request::Type kind, Maker maker) {
    // Registering a kind again replaces its maker.
    makers()[kind] = std::move(maker);
}

HttpData* HttpFactory::create(Request::Type kind) {
    const auto maker = makers().find(kind);
    if (maker != makers().end()) return maker->second();
    static auto* none = new HttpNone();
    return none;
}

}  // namespace GameServer
