#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "data/JsonReader.h"
#include "engine/base/Value.h"
#include "engine/net/HttpClient.h"
#include "net/Request.h"

namespace GameServer {

class HttpData;

// A request that failed: code 1 when nothing arrived, else the HTTP status. Lives only during its
// event.
struct HttpError {
    int code = 0;
    HttpData* request = nullptr;
};

// One call to the game server. It is built from parameters, sent, and its reply checked and
// unpacked; at the end the callback gets one number: the server's result code, what the parser puts
// in its place, or -1 when no usable reply came.
//
// The reply: {"ResultCode", "EventState", "ResultReference", "RequestMethod", "ResponseObject",
// "ResponseList"}. Codes below 10 pass; from 10 on the payload is not read.
//
// The same object can be sent again with its saved parameters (`retry`). It has at most one
// transfer under way: a retry meanwhile does nothing, so nothing runs twice on the server by
// itself.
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
    void retry();
    bool isInFlight() const { return inFlight_; }

    static std::string urlEncode(std::string_view text);  // spaces and what is not ASCII
    static std::string percentEncode(
        std::string_view text);  // everything with a meaning in an address
    static int getLanguageID();
    static int getOperatingSystemPlatformID() { return 2; }
    static int getAuthenticationPlatformID() { return 2; }

protected:
    enum class Road { Queued, Immediate };
    // Keeps the parameters for a retry.
    void save(const engine::ValueMap& parameters);
    // "<region's address>/<service>/<rest>"
    std::string address(std::string_view rest) const;
    void send(engine::HttpRequest* request, Road road = Road::Queued);
    // Answers without sending, in a later frame.
    void answer(int code);
    // The same with each retry, so that the server does the work once.
    const std::string& id();
    void setId(const std::string& id) { id_ = id; }
    // Before the callback hears of it.
    virtual void onFinished(int code) { (void)code; }

    std::shared_ptr<void> data_;
    engine::ValueMap parameters_;

private:
    void onHttpRequestCompleted(const engine::HttpResponse& response);
    int parse(const engine::HttpResponse& response, int& eventState);
    void finish(int code, int eventState);
    bool inspectionEventState(int eventState);
    bool inspectionResultCode(int code);

    int region_ = 0;
    std::string id_;
    Callback callback_;
    bool ignoresEventState_ = false;
    bool transferDone_ = false;
    bool inFlight_ = false;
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
