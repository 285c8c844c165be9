#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "app/Ledger.h"
#include "data/JsonReader.h"
#include "engine/base/Value.h"
#include "engine/net/HttpClient.h"
#include "net/Request.h"

namespace GameServer {

class HttpData;

// A request that failed: code 1 when nothing arrived or the server was away (502 to 504), else the
// HTTP status. Lives only during its event.
struct HttpError {
    int code = 0;
    HttpData* request = nullptr;
};

// One call to the game server. It is built from parameters, sent, and its reply checked and
// unpacked; at the end the callback gets one number: the server's result code, what the parser puts
// in its place, or -1 when no usable reply came.
//
// The reply: {"ResultCode", "EventState", "ResultReference", "RequestMethod", "ResponseObject",
// "ResponseList"}. Codes below 10 pass; from 10 on the payload is not read. The event state (111 an
// announcement, 222 the server closes) changes no code: it only has its own effect.
//
// What a call tells the server is taken when it is made; the session, when it leaves. So it can be
// sent again (`retry`) and tells the same. It has at most one transfer under way: a retry meanwhile
// does nothing, so nothing runs twice on the server by itself.
//
// Calls of the game wait in a line (ServerManager). Others, made by the factory alone, leave at
// once, and each failure is told.
class HttpData : public engine::Object {
public:
    using Callback = std::function<void(int code)>;

    HttpData();
    ~HttpData() override;
    virtual bool init() { return true; }

    // Builds and sends.
    void requestData() { requestData({}); }
    virtual void requestData(const engine::ValueMap& parameters) = 0;
    virtual int onParseResponseList(const JsonValue& list) = 0;
    virtual int onParseResponseObject(const JsonValue& object) = 0;
    // When set, the reply's event state does not count.
    virtual bool getExceptionEventState() const { return ignoresEventState_; }
    virtual void setExceptionEventState(bool ignores) { ignoresEventState_ = ignores; }

    // What the kind reads or fills; kept as long as a retry may need it.
    void setData(std::shared_ptr<void> data) { data_ = std::move(data); }
    void setResponseCallback(Callback callback) { callback_ = std::move(callback); }
    // What the player gets when the server takes the call, and who grants it.
    void setGoods(std::vector<Ledger::Goods> goods, bool callerGrants) {
        goods_ = std::move(goods);
        callerGrants_ = callerGrants;
    }
    void retry() { leave(); }
    bool isInFlight() const { return state_ == State::UnderWay; }

    // --- in the line ---
    void waitInLine() { state_ = State::Waiting; }
    void stay() { state_ = State::WrittenDown; }
    // Which reports leave before this one: none, those that the server may not know yet, or also
    // those that it had trouble with. `Answers`: and it doesn't leave without theirs.
    enum class After { Nothing, Reports, AllReports, Answers };
    virtual After after() const { return After::Nothing; }
    void leave();
    void giveUp() { finish({}); }

    static std::string urlEncode(std::string_view text);  // spaces and what is not ASCII
    static std::string percentEncode(
        std::string_view text);  // everything with a meaning in an address
    static int getLanguageID();
    static int getOperatingSystemPlatformID() { return 2; }
    static int getAuthenticationPlatformID() { return 2; }

protected:
    // Its life:
    //
    //   New ------------> UnderWay -------> Answered
    //    |                 ^  | ^              |
    //    +--> Waiting -----+  | +--- retry ----+
    //    |       ^            |
    //    |       +------------+  no answer, and the player is asked to try again
    //    +--> WrittenDown        another call will tell it
    enum class State { New, Waiting, WrittenDown, UnderWay, Answered };
    State state() const { return state_; }
    struct Answer {
        bool isHere = false;  // the server was reached
        int serverCode = -1;
        int code = -1;  // the parser may have put another in its place
        int eventState = 0;
    };
    // Built: it leaves, now or in its turn.
    void depart();
    // What leaves; a null request, and nothing does.
    virtual engine::HttpRequest* makeRequest() { return nullptr; }
    // Calls `go` when it may leave.
    virtual void beforeLeaving(std::function<void()> go) { go(); }
    // "<region's address>/<service>/<rest>"
    std::string address(std::string_view rest) const;
    // Answers without sending, in a later frame.
    void answer(int code);
    // The same with each retry, so that the server does the work once.
    const std::string& id();
    void setId(const std::string& id) { id_ = id; }
    // Before the callback hears of it.
    virtual void onFinished(const Answer& answer) { (void)answer; }

    std::shared_ptr<void> data_;
    std::vector<Ledger::Goods> goods_;
    bool callerGrants_ = false;

private:
    void transfer();
    void onHttpRequestCompleted(const engine::HttpResponse& response);
    Answer parse(const engine::HttpResponse& response);
    void finish(const Answer& answer);
    void tell(int code, int eventState);
    void inspectionEventState(int eventState);
    bool inspectionResultCode(int code);

    int region_ = 0;
    std::string id_;
    Callback callback_;
    State state_ = State::New;
    bool ignoresEventState_ = false;
};

// Makes the request object of a kind; a number without one gives the shared null request, which
// sends nothing and never answers.
class HttpFactory {
public:
    using Maker = std::function<HttpData*()>;
    static HttpData* create(Request::Type kind);
    static void registerMaker(Request::Type kind, Maker maker);
};

}  // namespace GameServer
