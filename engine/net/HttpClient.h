#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

class HttpResponse;

// One transfer to a server. The client keeps the request until its completion has run.
class HttpRequest : public Object {
public:
    enum class Method { Get = 0, Post = 1, Put = 2, Delete = 3 };
    using Completion = std::function<void(const HttpResponse& response)>;

    static HttpRequest* create() { return engine::create<HttpRequest>(); }
    bool init() { return true; }

    Method method = Method::Get;
    std::string url;
    std::vector<std::string> headers;  // "Name: value"
    std::string body;                  // any bytes; may be empty on POST and PUT too
    std::string tag;
    void* userData = nullptr;  // not owned
    Ref<Object> target;        // kept alive until the completion has run
    Completion completion;
};

// What came of it. `succeeded` = an HTTP answer arrived, whatever its status.
class HttpResponse {
public:
    Ref<HttpRequest> request;
    bool succeeded = false;
    int status = 0;
    mutable std::string body;  // may hold any byte
    // Hands the body over without a copy; for whoever reads it last.
    std::string takeBody() const { return std::move(body); }
    std::string error;  // what went wrong, when nothing arrived
};

// The one client. Completions come on the main thread in a later update, never inside the send.
// Time-outs are global and hold for transfers started later; in a stepped run they, and the time a
// server takes to answer, are game time.
class HttpClient {
public:
    static HttpClient& instance();

    void send(HttpRequest* request);             // one after another
    void sendImmediately(HttpRequest* request);  // beside all others
    void setTimeouts(int connectSeconds, int readSeconds);
    int connectTimeout() const;
    int readTimeout() const;
    static constexpr std::size_t kLargestBody = 32u << 20;  // more fails the transfer

    // The device's network, for plays: off = nothing reaches any server.
    void setOnline(bool online);
    bool isOnline() const;
    // Transfers whose answer has not been delivered.
    int pending() const;
    // A stepped run sends at the next update. When the application is put away there is none, but
    // what it has sent still goes out; the answers wait until it is back.
    void sendWaiting();
    // Closes all connections; nothing that is under way is answered any more. The host does so
    // before it stops its own server, which would wait for them. A later request begins anew.
    void shutDown();
    // Transfers for which the outside world is still at work in real time: a stepped loop waits.
    int outside() const;

private:
    HttpClient();
    ~HttpClient();
    struct State;
    State* state_;
};

}  // namespace engine
