/*
 * Runs the HTTP client against a real server on a free loopback port, which listens on a second
 * thread. Http::send starts an exchange and returns; its callback runs later, when Http::deliver
 * is called by waitUntilQuiet or when Driver::frame runs. Callbacks write into locals of the test,
 * so a test has to wait, cancel or shut down before it returns.
 */
#include "engine/http/http.h"

#include "engine/app/driver.h"
#include "engine/clock.h"

#include <atomic>
#include <chrono>
#include <gtest/gtest.h>
#include <httplib.h>
#include <thread>

// A server on the loopback address that answers well, late, endlessly or not at all.
class HttpTest : public testing::Test {
protected:
    httplib::Server server;
    std::thread thread;
    std::string address;
    // Written by the test's thread and read by the server's, hence atomic. It lets /late give up
    // before its full five seconds, 100 waits of 50 ms.
    std::atomic<bool> ending = false;

    void SetUp() override {
        server.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
            response.set_header("ETag", "\"7\"");
            response.set_content(request.get_header_value("X-Who") + request.body, "text/plain");
        });
        server.Get("/late", [this](const httplib::Request&, httplib::Response&) {
            for (int i = 0; i < 100 && !ending; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(50));
        });
        server.Get("/long", [](const httplib::Request&, httplib::Response& response) {
            response.set_content(std::string(1 << 20, 'x'), "text/plain");
        });
        // Binding comes before the thread starts, so the port is known when the address is put
        // together.
        const int port = server.bind_to_any_port("127.0.0.1");
        address = "http://127.0.0.1:" + std::to_string(port);
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield(); // or a stop before it would go unheard
    }

    void TearDown() override {
        // The client goes first, so no callback can reach a test that is over. Then ending frees a
        // waiting /late handler, without which the join could last seconds.
        Http::shutDown();
        ending = true;
        server.stop();
        thread.join();
    }

    void waitUntilQuiet() {
        while (Http::busy()) {
            Http::deliver();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
};

TEST_F(HttpTest, AnAnswerComesOnceWithStatusHeadersAndBody) {
    int answers = 0;
    // The body has a null byte inside and is three bytes long; the server puts the header's "me"
    // before it, which makes the five bytes expected below.
    HttpRequest request{.url = address + "/echo", .body = std::string("a\0b", 3), .headers = {"X-Who: me"}};
    Http::send(request, [&](const HttpReply& reply) {
        ++answers;
        EXPECT_EQ(reply.status, 200);
        EXPECT_EQ(reply.reason, "OK");
        EXPECT_EQ(reply.body, std::string("mea\0b", 5));
        EXPECT_EQ(reply.header("etag"), "\"7\"");
        // Header names match without regard to case, but as a whole: the first letters of one find
        // nothing.
        EXPECT_EQ(reply.header("eta"), "");
    });
    EXPECT_EQ(answers, 0) << "answers come with the next frames";
    waitUntilQuiet();
    EXPECT_EQ(answers, 1);
}

TEST_F(HttpTest, FailuresAreToldApart) {
    HttpReply missing, refused, late, tooLong, strange;
    // Makes a callback that copies the answer into the given variable. It holds a reference, so
    // the variable has to outlive the exchange.
    const auto into = [](HttpReply& reply) { return [&reply](const HttpReply& came) { reply = came; }; };
    Http::send({.url = address + "/nowhere"}, into(missing));
    Http::send({.url = "http://127.0.0.1:1/"}, into(refused));
    Http::send({.url = address + "/late", .timeOut = 0.1}, into(late));
    Http::send({.url = address + "/long", .limit = 1000}, into(tooLong));
    Http::send({.url = "file:///etc/hostname"}, into(strange));
    waitUntilQuiet();
    // A 404 is an answer and keeps its status, while 0 stands for an exchange that brought none.
    EXPECT_EQ(missing.status, 404);
    EXPECT_EQ(refused.status, 0);
    EXPECT_FALSE(refused.timedOut);
    EXPECT_TRUE(late.timedOut);
    EXPECT_EQ(tooLong.reason, "the answer is too long");
    EXPECT_EQ(strange.status, 0);
}

TEST_F(HttpTest, ACancelledExchangeIsNeverHeardOf) {
    HttpCall call = Http::send({.url = address + "/late"}, [](const HttpReply&) { FAIL(); });
    call.cancel();
    // Cancelling takes effect at once, without a deliver in between.
    EXPECT_FALSE(Http::busy());
    Http::send({.url = address + "/late"}, [](const HttpReply&) { FAIL() << "the game has ended"; });
    Http::shutDown();
    Http::deliver();
}

TEST_F(HttpTest, DrivenTimeWaitsForAnswers) {
    double answeredAt = -1;
    Http::send({.url = address + "/echo", .body = "a"}, [&](const HttpReply&) { answeredAt = Clock::sinceStart(); });
    // Read before the frame, so equality means that the answer came within one Driver::frame and
    // that the clock had not moved on by then. Had no answer come, the -1 would remain.
    const double sentAt = Clock::sinceStart();
    Driver::frame();
    EXPECT_EQ(answeredAt, sentAt) << "however slow the server is";
}

TEST_F(HttpTest, ThisMachineIsReachedWithoutProxyAndOnlyItInPlainHttp) {
    // A proxy at which nothing is expected to listen: the exchange below can succeed only by going
    // round it. The variable holds for the whole process, so it is unset again for the tests that
    // follow.
    setenv("http_proxy", "http://127.0.0.1:1", 1);
    HttpReply own, other;
    Http::send({.url = address + "/echo", .body = "here"}, [&](const HttpReply& reply) { own = reply; });
    Http::send({.url = "http://192.0.2.1/echo"}, [&](const HttpReply& reply) { other = reply; });
    waitUntilQuiet();
    unsetenv("http_proxy");
    EXPECT_EQ(own.body, "here");
    EXPECT_NE(other.reason.find("protocol"), std::string::npos) << other.reason;

    for (const char* local : {"127.0.0.1:8620", "localhost", "http://127.9.9.9/a", "https://[::1]:4/"})
        EXPECT_TRUE(Http::isLoopback(local)) << local;
    for (const char* far : {"", "127.0.0.1.example.org", "http://127.0.0.1@example.org/", "example.org/127.0.0.1"})
        EXPECT_FALSE(Http::isLoopback(far)) << far;
}
