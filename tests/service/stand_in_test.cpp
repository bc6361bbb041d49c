// The local service against those who ask it in other ways than the game does.
#include "service/stand_in.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/fsuid.h>
#include <sys/socket.h>

#include <atomic>

#include "engine/codec/gzip.h"
#include "engine/data/json.h"
#include "engine/data/paths.h"
#include "engine/net/web.h"
#include "service/kept.h"
#include "service/payments.h"
#include "tests/sdk/service.h"

namespace fs = std::filesystem;

namespace {

class Service : public ServiceTest {
protected:
    WebReply Ask(std::string method, const std::string& path, std::string body = "",
                 std::vector<std::pair<std::string, std::string>> headers = {}) {
        return Await(
            Web::Send({std::move(method), Mistvale::Endpoints::Base() + path, std::move(headers), std::move(body)}));
    }
};

int ConnectTo(int port) {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    const int connection = socket(AF_INET, SOCK_STREAM, 0);
    EXPECT_EQ(connect(connection, reinterpret_cast<sockaddr*>(&address), sizeof(address)), 0);
    return connection;
}

TEST_F(Service, HasItsPortAlone) {
    StandIn first{folder / "first"}, second{folder / "second"};
    const int port = first.Start();
    EXPECT_GT(port, 0);
    EXPECT_EQ(second.Start(port), 0);
}

TEST_F(Service, RefusesBodiesThatGrow) {
    const std::string large(size_t(20) << 20, 'x');
    EXPECT_EQ(Ask("PUT", "/storage/app/player/Key", large).status, 413);
    EXPECT_EQ(Ask("PUT", "/storage/app/player/Key", Gzip(large), {{"Content-Encoding", "gzip"}}).status, 413);
    EXPECT_EQ(Ask("PUT", "/storage/app/player/Key", large, {{"Transfer-Encoding", "chunked"}}).status, 413);
    EXPECT_EQ(Ask("GET", "/storage/app/player/Key").status, 404);
}

TEST_F(Service, HearsTheGameWhileOthersTrickle) {
    StandIn asked{folder / "asked"};
    const int port = asked.Start();
    std::vector<int> others(70);
    for (int& other : others) other = ConnectTo(port);
    std::atomic<bool> isOver = false;
    std::thread trickle([&] {
        for (; !isOver; std::this_thread::sleep_for(std::chrono::milliseconds(100)))
            for (int other : others) send(other, "x", 1, MSG_NOSIGNAL);
    });
    const WebReply reply =
        Await(Web::Send({.url = "http://127.0.0.1:" + std::to_string(port) + "/test", .timeoutSeconds = 20}));
    EXPECT_EQ(reply.status, 200);
    isOver = true;
    trickle.join();
    for (int other : others) close(other);
}

TEST_F(Service, AnswersTheGameAlone) {
    EXPECT_EQ(Ask("GET", "/test?hello=1", "", {{"Host", "evil.example"}}).status, 403);
    EXPECT_EQ(Ask("GET", "/test?hello=1", "", {{"Origin", "http://127.0.0.1"}}).status, 403);
    EXPECT_EQ(Ask("GET", "/test?hello=1").status, 200);
}

// Who has once learnt the player's id could lock them out of their save.
TEST_F(Service, TurnsOtherUsersAway) {
    if (geteuid() != 0) GTEST_SKIP() << "Only root can pass for somebody else";
    StandIn own{folder / "own"};
    own.KeepToThisUser();
    const int port = own.Start();
    const auto askAs = [&](uid_t user, const std::string& address) {
        setfsuid(user);
        const std::string url = "http://" + address + ":" + std::to_string(port) + "/storage/app/Save";
        const WebReply reply = Await(Web::Send({"GET", url, {{"Connection", "close"}, {"Host", "127.0.0.1"}}}));
        setfsuid(0);
        return reply.status;
    };
    EXPECT_EQ(askAs(12345, "127.0.0.1"), 403);
    EXPECT_EQ(askAs(12345, "[::ffff:127.0.0.1]"), 403) << "which the system lists elsewhere";

    const std::string save = "PUT /storage/app/Save HTTP/1.1\r\nHost: localhost\r\nContent-Length: 1\r\n\r\nx";
    for (int i = 0; i < 20; ++i) {
        setfsuid(12345);
        const int hasty = ConnectTo(port);
        setfsuid(0);
        const linger none{.l_onoff = 1, .l_linger = 0};  // the system forgets the connection at once
        setsockopt(hasty, SOL_SOCKET, SO_LINGER, &none, sizeof(none));
        send(hasty, save.data(), save.size(), MSG_NOSIGNAL);
        close(hasty);
    }
    EXPECT_EQ(askAs(0, "127.0.0.1"), 404) << "Somebody has saved, and was gone before the service looked";
}

TEST_F(Service, TellsNobodyWhereItsFilesLie) {
    const WebReply nonsense = Ask("POST", "/game/RedeemCode/newApi/gift", "{");
    EXPECT_EQ(nonsense.status, 400);
    EXPECT_EQ(nonsense.Header("exception_what"), "");
}

// Timers stand on its date, and players set their clocks as they like.
TEST_F(Service, TellsADateThatNobodyMoves) {
    const auto told = [this] {
        StandIn another{folder / "clocks"};
        const std::string base = "http://127.0.0.1:" + std::to_string(another.Start());
        const auto ask = [&] { return Await(Web::Send({"GET", base + "/test"})).Header("date").substr(5, 11); };
        const std::string date = ask();
        DeviceClock::StandAt(DeviceClock::UtcNow() - TimeSpan::FromDays(300));
        EXPECT_EQ(ask(), date);
        DeviceClock::StandAt(DeviceClock::UtcNow() + TimeSpan::FromDays(300));
        return date;
    };
    DeviceClock::StandAt(DateTime(2030, 5, 10, 12));
    EXPECT_EQ(told(), "10 May 2030");
    DeviceClock::StandAt(DateTime(2026, 5, 8, 12));
    EXPECT_EQ(told(), "10 May 2030") << "never back";
    DeviceClock::StandAt(DateTime(2026, 5, 9, 12));
    EXPECT_EQ(told(), "11 May 2030") << "but on, also while it is off";
    DeviceClock::StandAt(DateTime(2030, 5, 12, 12));
    EXPECT_EQ(told(), "12 May 2030") << "together again";
}

// One bit of it would else accuse the player of having changed their save.
TEST_F(Service, TellsWhatTheDiskHasSpoilt) {
    const std::string save = R"({"data":"250 coins","signature":"x"})", path = "/storage/app/player/Save";
    for (const char* before : {"{}", save.c_str()}) EXPECT_EQ(Ask("PUT", path, before).status, 200);
    EXPECT_EQ(Ask("GET", path).body, save);
    for (const auto& entry : fs::recursive_directory_iterator(folder / "service"))
        if (ReadFile(entry.path()) == save) WriteFile(entry.path(), R"({"data":"350 coins","signature":"x"})");
    const Json answer = Json::Parse(Ask("GET", path).body);
    EXPECT_EQ(*answer.Find("errMsg"), Json("damaged"));
    EXPECT_EQ(Ask("PUT", path, save).status, 200);
    EXPECT_EQ(Ask("GET", path).body, save);
}

TEST_F(Service, RemembersWhatWasPaidForWhenAFileIsSpoilt) {
    const fs::path orders = folder / "shop/orders.json";
    Payments shop(orders.parent_path());
    const auto order = [&] {
        const Json answer =
            shop.Answer("prepay", Json::Object{{"productId", "ravelok.first"}, {"appId", "game"}, {"openId", "Ann"}});
        return answer.Find("data")->Find("prepayId")->As<std::string>();
    };
    const auto countPaid = [&] {
        const Json answer = shop.Answer("rewardIssuance", Json::Object{{"gameAppId", "game"}, {"openId", "Ann"}});
        return answer.Find("data")->As<Json::Array>().size();
    };
    shop.Answer("test", Json::Object{{"orderId", order()}, {"gameAppId", "game"}});
    const std::string sound = ReadFile(orders).value();
    for (size_t length : {size_t(0), sound.size() / 2}) {
        WriteFile(orders, sound.substr(0, length));
        EXPECT_EQ(countPaid(), 1u);
        EXPECT_EQ(TakeErrors().size(), 1u);
    }
    for (const fs::path& file : Kept::BothOf(orders)) WriteFile(file, "");
    EXPECT_NE(order(), "") << "whatever is lost, the shop goes on selling";
    EXPECT_EQ(TakeErrors().size(), 2u);
}

// Whatever somebody has stored under the names of its folders.
TEST_F(Service, AlwaysHasRoomForASave) {
    EXPECT_EQ(Ask("PUT", "/storage//", "x").status, 400);
    EXPECT_EQ(Ask("PUT", "/storage/app", "x").status, 200);
    EXPECT_EQ(Ask("PUT", "/storage/app/player/Key", "save").status, 200);
    EXPECT_EQ(Ask("GET", "/storage/app/player/Key").body, "save");
}

TEST_F(Service, ShowsItsOwnNewsUntilThereAreOthers) {
    EXPECT_THAT(Ask("GET", "/game/notice/api/latest").body, testing::HasSubstr("\"data\":null"));
    fs::create_directories(folder / "news");
    for (const char* name : {"news_b.png", "news_a.png"}) WriteFile(folder / "news" / name, name);
    service.ShowNews(folder / "news");
    const std::string base = Mistvale::Endpoints::Base();
    EXPECT_THAT(Ask("GET", "/game/notice/api/latest").body,
                testing::HasSubstr("[\"" + base + "/news/news_a.png\",\"" + base + "/news/news_b.png\"]"));
    EXPECT_EQ(Ask("GET", "/news/news_a.png").body, "news_a.png");
    EXPECT_EQ(Ask("GET", "/news/../secrets.json").status, 404);
    Ask("PUT", "/storage/news", "{\"images\":[]}");
    EXPECT_THAT(Ask("GET", "/game/notice/api/latest").body, testing::HasSubstr("\"images\":[]"));
}

TEST_F(Service, RanksEverybodyByTheirTrophies) {
    const auto standings = [this](const std::string& who, int trophies) {
        const std::string body = Json(Json::Object{{"openId", who}, {"name", who}, {"trophies", trophies}}).Text();
        return Json::Parse(Ask("POST", "/game/leaderboard/api/standings", body).body);
    };
    const auto rank = [](const Json& answer) { return answer.Find("data")->Find("rank")->As<int64_t>(); };
    const int64_t before = rank(standings("Ann", 3000));
    EXPECT_GT(before, 100);
    standings("Bob", 3001);
    const Json answer = standings("Ann", 3000);
    EXPECT_EQ(rank(answer), before + 1);
    const auto& around = answer.Find("data")->Find("around")->As<Json::Array>();
    EXPECT_EQ(around.size(), 100u);
    EXPECT_TRUE(around[50].Find("isYou")->As<bool>());
    EXPECT_EQ(rank(standings("Ann", 1'000'000)), 1);
    EXPECT_EQ(standings("", 5).Find("errCode")->As<int64_t>(), 400);
}

}  // namespace
