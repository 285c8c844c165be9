/*
 * Sends real requests to a small server in the test and checks what reaches the completion.
 * request() ties a request to an Outcome, and get() sends it and runs frames until the answer is
 * in, since completions come with a frame and not inside send. The tests of the fixture run twice,
 * on the real clock and on a stepped one, and must give the same results on both. The client is
 * one shared instance, so timeouts and the online switch are set on it before sending.
 */
#include "engine/net/HttpClient.h"

#include <gtest/gtest.h>

#include <atomic>
#include <functional>
#include <mutex>

#include "engine/base/Log.h"
#include "support/Frames.h"
#include "support/RawServer.h"

using namespace engine;

namespace {

// What came of one transfer.
struct Outcome {
    bool arrived = false;
    bool succeeded = false;
    int status = 0;
    std::string body, error;
    double after = 0;  // seconds on the clock
};

// The completion keeps a reference to the outcome, which must therefore live until the answer has
// come. The time is taken here, when the request is made, so "after" includes any wait before the
// transfer.
Ref<HttpRequest> request(const std::string& url, Outcome& outcome) {
    Ref<HttpRequest> request = HttpRequest::create();
    request->url = url;
    request->completion = [&outcome, start = clock::monotonicSeconds()](const HttpResponse& got) {
        outcome = {true,     got.succeeded, got.status,
                   got.body, got.error,     clock::monotonicSeconds() - start};
    };
    return request;
}

// The outcome is a local that the completion writes to, so frames have to run until it has arrived
// before this returns.
Outcome get(const std::string& url) {
    Outcome outcome;
    HttpClient::instance().send(request(url, outcome));
    EXPECT_FALSE(outcome.arrived) << "the answer came inside the call";
    EXPECT_TRUE(frames::until([&] { return outcome.arrived; }));
    return outcome;
}

class HttpClientTest : public testing::TestWithParam<bool> {
protected:
    void SetUp() override {
        if (GetParam()) clock::startStepped(1'700'000'000);
        // One second keeps the tests of silent and slow servers short. It is set for each test
        // because the flood test raises the second value on the shared client.
        HttpClient::instance().setTimeouts(1, 1);
    }
    log::Capture log_;
};
// The parameter becomes the end of the test's name, as in AFloodIsCutOff/Stepped, so that a
// failure tells which clock it ran on.
INSTANTIATE_TEST_SUITE_P(, HttpClientTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Stepped" : "RealTime"; });

}  // namespace

TEST_P(HttpClientTest, CarriesBytesAndHeadersBothWays) {
    std::string seen;
    RawServer server([&](const std::string& request) {
        seen = request;
        return reply(std::string("a\0b", 3));
    });
    Outcome outcome;
    // The line break in the address must arrive as %0D%0A. Sent as it is, it would end the request
    // line, and "X: y" would become a header of its own.
    auto post = request(server.url("/set?name=two words\r\nX: y"), outcome);
    post->method = HttpRequest::Method::Post;
    post->headers = {"X-Key: 1"};
    post->body = std::string("c\0d", 3);
    HttpClient::instance().send(post);
    frames::until([&] { return outcome.arrived; });

    EXPECT_TRUE(outcome.succeeded);
    EXPECT_EQ(outcome.body, std::string("a\0b", 3));
    EXPECT_EQ(seen.substr(0, seen.find("\r\n")), "POST /set?name=two%20words%0D%0AX:%20y HTTP/1.1");
    EXPECT_NE(seen.find("X-Key: 1\r\n"), std::string::npos);
    // The body comes last in a request, so its three bytes, with the zero in the middle, are the
    // end of what the server saw.
    EXPECT_EQ(seen.substr(seen.size() - 3), std::string("c\0d", 3));
}

TEST_P(HttpClientTest, AnyStatusIsAnAnswerButRubbishIsNone) {
    const struct {
        const char* name;
        std::string reply;
        bool succeeded;
        int status;
    } cases[] = {
        {"an error page", "HTTP/1.1 500 Oops\r\nContent-Length: 2\r\n\r\nno", true, 500},
        {"an empty answer", "HTTP/1.1 204 No Content\r\n\r\n", true, 204},
        {"half an answer", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf", false, 0},
        {"rubbish", "\x01\x02 what?\r\n\r\n", false, 0},
        {"nothing", "", false, 0},
    };
    for (const auto& each : cases) {
        RawServer server([&](const std::string&) { return each.reply; });
        const Outcome outcome = get(server.url());
        EXPECT_EQ(outcome.succeeded, each.succeeded) << each.name;
        EXPECT_EQ(outcome.status, each.status) << each.name;
        EXPECT_EQ(outcome.error.empty(), each.succeeded) << each.name;
    }
}

TEST_P(HttpClientTest, AFloodIsCutOff) {
    // A longer second timeout, so that the size and not the time ends the transfer.
    HttpClient::instance().setTimeouts(1, 10);
    // 100 << 20 is 104857600 bytes. What had come in before the cut must not be handed over
    // either.
    RawServer server([](const std::string&) { return reply(std::string(100 << 20, 'x')); });
    const Outcome outcome = get(server.url());
    EXPECT_FALSE(outcome.succeeded);
    EXPECT_EQ(outcome.body.size(), 0u);
    EXPECT_EQ(outcome.error, "the answer is too large");
}

TEST_P(HttpClientTest, ASilentServerEndsAtTheReadTimeout) {
    // Shared with the server's handler, hence atomic, and declared before the server so that it
    // outlives it.
    std::atomic<bool> over{false};
    RawServer server([&](const std::string&) {
        while (!over) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return "";
    });
    const Outcome outcome = get(server.url());
    // Lets the handler's loop end; without this it would go on sleeping.
    over = true;
    EXPECT_FALSE(outcome.succeeded);
    EXPECT_GE(outcome.after, 0.9);
}

TEST_P(HttpClientTest, ASlowServerIsSlowOnTheGamesClock) {
    RawServer slow([](const std::string&) { return reply("late", "X-Reply-After: 0.5\r\n"); });
    const Outcome late = get(slow.url());
    EXPECT_EQ(late.body, "late");
    EXPECT_GE(late.after, 0.45);

    RawServer tooSlow([](const std::string&) { return reply("never", "X-Reply-After: 30\r\n"); });
    const Outcome never = get(tooSlow.url());
    EXPECT_FALSE(never.succeeded);
    EXPECT_EQ(never.body, "");
    EXPECT_GE(never.after, 0.9);
    // Far below the 30 seconds asked for: the timeout must end the transfer, not the late reply.
    EXPECT_LT(never.after, 15);
}

TEST_P(HttpClientTest, QueuedOnesWaitForEachOtherAndImmediateOnesDoNot) {
    RawServer server([](const std::string& request) {
        const bool slow = request.find("/slow") != std::string::npos;
        return reply("", slow ? "X-Reply-After: 0.3\r\n" : "");
    });
    std::string order;
    auto send = [&](const std::string& name, bool queued) {
        Ref<HttpRequest> request = HttpRequest::create();
        request->url = server.url("/" + name);
        // The name is copied because send's parameter is gone by the time the completion runs.
        request->completion = [&order, name](const HttpResponse&) { order += name + " "; };
        queued ? HttpClient::instance().send(request)
               : HttpClient::instance().sendImmediately(request);
    };
    send("slow1", true);
    send("next", true);
    send("beside", false);
    EXPECT_EQ(HttpClient::instance().pending(), 3);
    frames::until([] { return HttpClient::instance().pending() == 0; });
    // "next" would be answered at once but has to wait out the 0.3 seconds of "slow1" ahead of it
    // in the queue. "beside" skips the queue and overtakes both.
    EXPECT_EQ(order, "beside slow1 next ");
}

TEST_P(HttpClientTest, NothingLeavesADeviceThatIsOffline) {
    RawServer server([](const std::string&) {
        ADD_FAILURE() << "a request got through";
        return reply("");
    });
    HttpClient::instance().setOnline(false);
    // get() also checks that the failure comes with a later frame, like any other answer.
    EXPECT_FALSE(get(server.url()).succeeded);
}

TEST(HttpRequestLife, EndsWithTheCompletion) {
    clock::startStepped(1'700'000'000);
    log::Capture log;
    HttpClient::instance().setOnline(false);
    Weak<HttpRequest> request = HttpRequest::create();
    Weak<Object> screen = HttpRequest::create();  // any object
    bool wholeInside = false;
    request->target = screen.get();
    request->completion = [&](const HttpResponse&) { wholeInside = request && screen; };
    HttpClient::instance().send(request.get());
    // Gives up what the pool still holds, so from here on just the client keeps the request alive,
    // and the request its target.
    pool::drain();
    EXPECT_TRUE(request && screen);
    frames::one();
    // Once the completion has run nobody should hold either object, so this drain must leave both
    // weak references empty.
    pool::drain();
    EXPECT_TRUE(wholeInside);
    EXPECT_FALSE(request);
    EXPECT_FALSE(screen);
}
