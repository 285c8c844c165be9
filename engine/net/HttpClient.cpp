#include "engine/net/HttpClient.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"

namespace engine {

namespace {

// One transfer on its way. The worker only touches plain data; the request and its completion stay
// with the main thread.
struct Transfer {
    Ref<HttpRequest> request;
    bool queued = false;  // waits for the queued ones before it
    int64_t number = 0;
    bool inTurn = false;  // sent in a stepped run

    std::string url;
    HttpRequest::Method method = HttpRequest::Method::Get;
    std::string body;
    curl_slist* headers = nullptr;
    double connectTimeout = 0, readTimeout = 0;  // seconds
    int64_t started = 0;                         // monotonic microseconds

    CURL* handle = nullptr;
    HttpResponse response;
    double heldBack = 0;  // seconds after the start at which the server wants to be heard
    bool tooLarge = false;
    bool done = false;        // the worker's own
    bool handedOver = false;  // guarded by the client's lock; a stepped run waits for it

    ~Transfer() {
        if (handle) curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
    }
};
using TransferPointer = std::shared_ptr<Transfer>;

// Addresses are built from players' names and the like: what may not stand in one is escaped, so
// that it can neither break the address nor add lines to the request.
std::string escaped(const std::string& url) {
    std::string safe;
    safe.reserve(url.size());
    for (const char letter : url) {
        const auto code = static_cast<unsigned char>(letter);
        if (code <= 0x20 || code >= 0x7f || letter == '"' || letter == '<' || letter == '>')
            safe += format("%%%02X", code);
        else
            safe += letter;
    }
    return safe;
}

std::size_t takeBody(char* bytes, std::size_t, std::size_t count, void* user) {
    auto& transfer = *static_cast<Transfer*>(user);
    if (transfer.response.body.size() + count > HttpClient::kLargestBody) {
        transfer.tooLarge = true;
        return 0;
    }
    transfer.response.body.append(bytes, count);
    return count;
}

// A server that plays a slow one says so, instead of making us wait in real time.
std::size_t takeHeader(char* bytes, std::size_t, std::size_t count, void* user) {
    constexpr std::string_view kName = "x-reply-after:";
    const std::string_view line(bytes, count);
    if (line.size() > kName.size() &&
        std::equal(kName.begin(), kName.end(), line.begin(),
                   [](char a, char b) { return a == (b >= 'A' && b <= 'Z' ? b + 32 : b); }))
        static_cast<Transfer*>(user)->heldBack =
            Value(std::string(line.substr(kName.size()))).asDouble();
    return count;
}

void prepare(Transfer& transfer) {
    CURL* handle = transfer.handle = curl_easy_init();
    curl_easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
    curl_easy_setopt(handle, CURLOPT_URL, transfer.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    // A desk's proxy doesn't know what runs on the desk itself.
    if (transfer.url.starts_with("http://127.0.0.1:") ||
        transfer.url.starts_with("http://localhost:"))
        curl_easy_setopt(handle, CURLOPT_NOPROXY, "*");
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    // What has rested longer may be dead, and nobody tells: it would cost the whole time-out.
    curl_easy_setopt(handle, CURLOPT_MAXAGE_CONN, 20L);
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS,
                     static_cast<long>(transfer.connectTimeout * 1000));
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(transfer.readTimeout * 1000));
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, takeBody);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, takeHeader);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, &transfer);
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.headers);
    using Method = HttpRequest::Method;
    if (transfer.method == Method::Post || transfer.method == Method::Put) {
        curl_easy_setopt(handle, CURLOPT_POST, 1L);
        curl_easy_setopt(handle, CURLOPT_POSTFIELDS, transfer.body.c_str());
        curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE,
                         static_cast<curl_off_t>(transfer.body.size()));
    }
    if (transfer.method == Method::Put) curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, "PUT");
    if (transfer.method == Method::Delete)
        curl_easy_setopt(handle, CURLOPT_CUSTOMREQUEST, "DELETE");
}

void fail(Transfer& transfer, const std::string& why) {
    transfer.response.succeeded = false;
    transfer.response.status = 0;
    transfer.response.body.clear();
    transfer.response.error = why;
}

// The transfer is over: fills in the response. A reply that the server holds back longer than we
// care to wait never arrives.
void conclude(Transfer& transfer, CURLcode result) {
    long status = 0;
    curl_easy_getinfo(transfer.handle, CURLINFO_RESPONSE_CODE, &status);
    if (result == CURLE_OK && status != 0) {
        transfer.response.succeeded = true;
        transfer.response.status = static_cast<int>(status);
    } else if (transfer.tooLarge) {
        fail(transfer, "the answer is too large");
    } else {
        fail(transfer, result == CURLE_OK ? "no HTTP answer" : curl_easy_strerror(result));
    }
    if (result == CURLE_OPERATION_TIMEDOUT && transfer.inTurn) {
        // We have waited in real time; the game's clock has yet to do it.
        curl_off_t connected = 0;
        curl_easy_getinfo(transfer.handle, CURLINFO_CONNECT_TIME_T, &connected);
        transfer.heldBack = connected > 0 ? transfer.readTimeout : transfer.connectTimeout;
    }
    if (transfer.heldBack >= transfer.readTimeout) {
        transfer.heldBack = transfer.readTimeout;
        fail(transfer, curl_easy_strerror(CURLE_OPERATION_TIMEDOUT));
    }
}

}  // namespace

// In real time one worker drives all transfers: the queued ones in their order, the others beside
// them. It hands each finished one to the next update.
//
// In a stepped run everything has to go the same way each time. So the main thread lets the worker
// do one transfer after another, in the order of their sending, at the next update, and waits for
// it; the clock stands still meanwhile. What the server holds back is delivered after that much
// game time.
struct HttpClient::State {
    std::mutex lock;
    std::condition_variable turnDone;
    std::deque<TransferPointer> ready;    // for the worker to begin
    std::deque<TransferPointer> waiting;  // for their turn in a stepped run
    bool turnAsked = false;
    bool queueHeld = false;  // a stepped run's queued transfer is being held back
    bool ending = false;
    int pending = 0;
    int outside = 0;
    int64_t lastNumber = 0;
    std::atomic<bool> online{true};
    std::atomic<int> connectTimeout{30};
    std::atomic<int> readTimeout{60};

    CURLM* multi = nullptr;
    std::thread worker;

    State() {
        Scheduler::instance();  // must outlive the worker
        curl_global_init(CURL_GLOBAL_DEFAULT);
        open();
    }

    void open() {
        ready.clear();
        waiting.clear();
        turnAsked = queueHeld = ending = false;
        pending = outside = 0;
        multi = curl_multi_init();
        worker = std::thread([this] { work(); });
    }

    ~State() { end(); }

    void end() {
        if (!worker.joinable()) return;
        {
            std::lock_guard guard(lock);
            ending = true;
            curl_multi_wakeup(multi);
        }
        worker.join();
        curl_multi_cleanup(multi);
        // Their callers are still there; at the end of the process they no longer are.
        std::exchange(ready, {}).clear();
        std::exchange(waiting, {}).clear();
    }

    void send(HttpRequest* request, bool queued) {
        if (!request) return;
        if (!worker.joinable()) open();
        auto transfer = std::make_shared<Transfer>();
        transfer->request = request;
        transfer->response.request = request;
        transfer->queued = queued;
        transfer->inTurn = clock::isStepped();
        transfer->url = escaped(request->url);
        transfer->method = request->method;
        transfer->body = request->body;
        for (const std::string& header : request->headers)
            if (header.find_first_of("\r\n") == std::string::npos)
                transfer->headers = curl_slist_append(transfer->headers, header.c_str());
        // A body is of no kind unless the request says so.
        const bool saysKind = std::ranges::any_of(request->headers, [](const std::string& header) {
            return header.rfind("Content-Type:", 0) == 0;
        });
        if (!saysKind) transfer->headers = curl_slist_append(transfer->headers, "Content-Type:");
        // Some servers never answer the question whether a body may come.
        transfer->headers = curl_slist_append(transfer->headers, "Expect:");
        transfer->connectTimeout = connectTimeout;
        transfer->readTimeout = readTimeout;

        bool askForTurn = false;
        {
            std::lock_guard guard(lock);
            transfer->number = ++lastNumber;
            ++pending;
            ++outside;
            if (transfer->inTurn) {
                waiting.push_back(std::move(transfer));
                askForTurn = !std::exchange(turnAsked, true);
            } else {
                ready.push_back(std::move(transfer));
                curl_multi_wakeup(multi);
            }
        }
        if (askForTurn) Scheduler::instance().post([this] { takeTurn(); });
    }

    // --- the worker ---

    void work() {
        std::vector<TransferPointer> running;  // also those done but held back
        while (true) {
            {
                std::lock_guard guard(lock);
                if (ending) break;
                for (auto next = ready.begin(); next != ready.end();) {
                    const bool mustWait =
                        (*next)->queued &&
                        std::any_of(running.begin(), running.end(),
                                    [](const TransferPointer& other) { return other->queued; });
                    if (mustWait) {
                        ++next;
                        continue;
                    }
                    running.push_back(std::move(*next));
                    next = ready.erase(next);
                    begin(*running.back());
                }
            }
            int active = 0;
            curl_multi_perform(multi, &active);
            collect();
            const int patience = deliver(running);
            if (patience > 0) curl_multi_poll(multi, nullptr, 0, patience, nullptr);
        }
        for (const TransferPointer& transfer : running)
            if (transfer->handle) curl_multi_remove_handle(multi, transfer->handle);
        // What the requests hold belongs to the main thread, which waits for this thread's end.
        std::lock_guard guard(lock);
        ready.insert(ready.end(), running.begin(), running.end());
    }

    void begin(Transfer& transfer) {
        transfer.started = clock::monotonicMicroseconds();
        if (!online) {
            fail(transfer, "the device is offline");
            transfer.done = true;
            return;
        }
        prepare(transfer);
        curl_multi_add_handle(multi, transfer.handle);
    }

    void collect() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            const CURLcode result = message->data.result;
            CURL* handle = message->easy_handle;
            Transfer* transfer = nullptr;
            curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
            conclude(*transfer, result);
            curl_multi_remove_handle(multi, handle);
            transfer->done = true;
        }
    }

    // Hands over what is done. Gives the milliseconds until something held back is due.
    int deliver(std::vector<TransferPointer>& running) {
        int patience = 3'600'000;  // whatever begins wakes it
        for (auto next = running.begin(); next != running.end();) {
            TransferPointer& transfer = *next;
            if (!transfer->done) {
                ++next;
                continue;
            }
            if (transfer->inTurn) {
                std::lock_guard guard(lock);
                transfer->handedOver = true;
                next = running.erase(next);
                turnDone.notify_all();
                patience = 0;
                continue;
            }
            const double left =
                transfer->heldBack -
                static_cast<double>(clock::monotonicMicroseconds() - transfer->started) * 1e-6;
            if (left > 0) {
                patience = std::min(patience, 1 + static_cast<int>(left * 1000));
                ++next;
                continue;
            }
            // The last reference goes with the posted function, on the main thread.
            Scheduler::instance().post([this, done = std::move(transfer)] { finish(*done); });
            next = running.erase(next);
            patience = 0;  // a queued one may begin
        }
        return patience;
    }

    // --- the main thread ---

    void finish(Transfer& transfer) {
        {
            std::lock_guard guard(lock);
            --pending;
            if (!transfer.inTurn) --outside;
        }
        if (!transfer.response.succeeded)
            log::warning("No answer from %s: %s", address(transfer.url).c_str(),
                         transfer.response.error.c_str());
        const Ref<HttpRequest> request = transfer.request;
        const auto completion = request->completion;  // the request may be sent again inside
        if (completion) completion(transfer.response);
    }

    // Without the part that may hold keys of the player.
    static std::string address(const std::string& url) { return url.substr(0, url.find('?')); }

    // A stepped run's turn of the transfers that were waiting when it began. While the loop stands
    // still their answers wait for it.
    void takeTurn(bool loopStands = false) {
        std::unique_lock guard(lock);
        if (!loopStands) turnAsked = false;
        const int64_t last = lastNumber;
        while (true) {
            const auto next = std::find_if(waiting.begin(), waiting.end(), [&](const auto& each) {
                return each->number <= last && !(each->queued && queueHeld);
            });
            if (next == waiting.end()) return;
            const TransferPointer transfer = std::move(*next);
            waiting.erase(next);
            ready.push_back(transfer);
            curl_multi_wakeup(multi);
            turnDone.wait(guard, [&] { return transfer->handedOver; });
            --outside;
            if (transfer->heldBack > 0) {
                if (transfer->queued) queueHeld = true;
                const double left = transfer->heldBack;
                guard.unlock();
                Scheduler::instance().postAfter(left, [this, transfer] { finishHeld(*transfer); });
            } else {
                guard.unlock();
                if (loopStands)
                    Scheduler::instance().post([this, transfer] { finish(*transfer); });
                else
                    finish(*transfer);
            }
            guard.lock();
        }
    }

    void finishHeld(Transfer& transfer) {
        bool askForTurn = false;
        if (transfer.queued) {
            std::lock_guard guard(lock);
            queueHeld = false;
            askForTurn = !waiting.empty() && !std::exchange(turnAsked, true);
        }
        if (askForTurn) Scheduler::instance().post([this] { takeTurn(); });
        finish(transfer);
    }
};

HttpClient& HttpClient::instance() {
    static HttpClient client;
    return client;
}

HttpClient::HttpClient() : state_(new State()) {}
HttpClient::~HttpClient() {
    delete state_;
}

void HttpClient::send(HttpRequest* request) {
    state_->send(request, true);
}
void HttpClient::sendImmediately(HttpRequest* request) {
    state_->send(request, false);
}

void HttpClient::sendWaiting() {
    state_->takeTurn(true);
}

void HttpClient::shutDown() {
    state_->end();
}

void HttpClient::setTimeouts(int connectSeconds, int readSeconds) {
    state_->connectTimeout = connectSeconds;
    state_->readTimeout = readSeconds;
}
int HttpClient::connectTimeout() const {
    return state_->connectTimeout;
}
int HttpClient::readTimeout() const {
    return state_->readTimeout;
}

void HttpClient::setOnline(bool online) {
    state_->online = online;
}
bool HttpClient::isOnline() const {
    return state_->online;
}

int HttpClient::pending() const {
    std::lock_guard guard(state_->lock);
    return state_->pending;
}
int HttpClient::outside() const {
    std::lock_guard guard(state_->lock);
    return state_->outside;
}

}  // namespace engine
