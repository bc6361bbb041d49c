// The transport against a real server on this machine.
#include "engine/net/web.h"

#include <httplib.h>

#include <thread>

#include "tests/engine/object/world.h"

namespace {

// Starts an HTTP server on its own thread and lets the test thread play the game, whose frames
// move the requests along.
class WebTest : public WorldTest {
protected:
    WebTest() {
        // Connections a client keeps open would otherwise hold up the end of a test for longer.
        server.set_keep_alive_timeout(1);
        server.Put("/echo", [](const httplib::Request& request, httplib::Response& reply) {
            // An unusual status shows that the reply passes through as sent, not as a success or
            // an error of the transport.
            reply.status = 418;
            reply.set_header("X-Seen", request.get_header_value("X-Sent"));
            reply.set_content(request.body, "text/plain");
        });
        server.Put("/weigh", [](const httplib::Request& request, httplib::Response& reply) {
            reply.set_content(std::to_string(request.body.size()), "text/plain");
        });
        server.Get("/silent", [this](const httplib::Request&, httplib::Response&) {
            while (!isOver) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        });
        // Binding before the thread starts makes the chosen free port known here.
        here = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    ~WebTest() override {
        // The flag comes first: a handler still waiting in "/silent" would keep the server from
        // ending, and join would wait for it.
        isOver = true;
        server.stop();
        thread.join();
    }

    // Sends a request and runs frames until its reply is there. A path alone means the server of
    // this test; a longer pause between frames imitates a slow game.
    WebReply Ask(WebRequest request, int millisecondsAFrame = 1) {
        if (request.url.starts_with('/')) request.url = here + request.url;
        Task<WebReply> asked = Web::Send(request);
        WebReply answer;
        // The coroutine gets the task and the place for the result as parameters, and the loop
        // below keeps that place alive until it is done.
        auto take = [](Task<WebReply> task, WebReply& result) -> Task<> { result = co_await task; };
        Task<> taken = take(asked, answer);
        while (!taken.IsDone()) {
            Frames(1);
            ++frames;
            std::this_thread::sleep_for(std::chrono::milliseconds(millisecondsAFrame));
        }
        return answer;
    }

    httplib::Server server;
    std::thread thread;
    // Written by the test thread and read by the server's threads.
    std::atomic<bool> isOver = false;
    std::string here;
    int frames = 0;
};

TEST_F(WebTest, GivesTheWholeReplyWhateverItsStatus) {
    std::string body(3000, 'x');
    // A zero byte inside the body would cut it short if it were handled as a C string.
    body[100] = '\0';
    WebReply reply = Ask({.method = "PUT", .url = "/echo", .headers = {{"X-Sent", "yes"}}, .body = body});
    EXPECT_EQ(reply.status, 418);
    EXPECT_EQ(reply.error, "");
    // Header names are found whatever their case.
    EXPECT_EQ(reply.Header("x-seen"), "yes");
    EXPECT_EQ(reply.body, body);
}

TEST_F(WebTest, EndsWithAnErrorWhenNobodyAnswers) {
    WebReply silent = Ask({.url = "/silent", .timeoutSeconds = 1});
    EXPECT_EQ(silent.status, 0);
    EXPECT_NE(silent.error, "");
    isOver = true;
    server.stop();
    WebReply refused = Ask({.url = "/echo"});
    EXPECT_EQ(refused.status, 0);
    EXPECT_NE(refused.error, "");
}

// The server here is the proxy, too.
TEST_F(WebTest, AsksThroughAProxyWhoeverIsElsewhere) {
    for (const char* variable : {"http_proxy", "ALL_PROXY"}) {
        // Nothing useful listens there, so a 404 proves that requests to this machine went past
        // the proxy, straight to the server.
        setenv(variable, "socks5://127.0.0.1:1", 1);
        EXPECT_EQ(Ask({.url = "/missing"}).status, 404) << variable;
        setenv(variable, here.c_str(), 1);
        // Names under .invalid never resolve, so any status at all must have come through the
        // proxy.
        EXPECT_GT(Ask({.url = "http://elsewhere.invalid/"}).status, 0) << variable;
        unsetenv(variable);
    }
}

// A server waits two seconds for all of it, also where the game draws ten frames in that time.
TEST_F(WebTest, SendsLargeBodiesInFewFrames) {
    const std::string film(size_t(3) << 20, 'x');
    const WebReply reply =
        Ask({.method = "PUT", .url = "/weigh", .headers = {{"Content-Type", "video/mp4"}}, .body = film}, 200);
    EXPECT_EQ(reply.body, std::to_string(film.size()));
    // At 200 ms a frame, fewer than ten frames keep the 3 MiB under two seconds. Sending one small
    // piece a frame would take far longer.
    EXPECT_LT(frames, 10);
}

TEST_F(WebTest, StillSendsWhatIsOnItsWayWhenTheGameEnds) {
    Task<WebReply> last = Web::Send({.method = "PUT", .url = here + "/echo", .body = "save"});
    // No frame runs here, so Finish has to carry the request to its end by itself.
    Web::Finish(3);
    EXPECT_TRUE(last.IsDone());
}

// Escaping works on the bytes of UTF-8, so ü becomes two codes, and a space becomes %20 rather
// than a plus.
TEST(WebAddresses, AreEscaped) { EXPECT_EQ(Web::Escape("a b/ü?&=~"), "a%20b%2F%C3%BC%3F%26%3D~"); }

}  // namespace
