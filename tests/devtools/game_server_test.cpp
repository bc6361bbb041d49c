// Players who meet on the match server, and what they are told when it isn't there.
#include <gmock/gmock.h>

#include "devtools/game_server/game_server_web_test.h"
#include "engine/data/preferences.h"
#include "service/match_server.h"
#include "tests/sdk/service.h"

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

class GameServer : public ServiceTest {
protected:
    struct Player {
        Ref<GameServerWebTest> test;
        std::vector<std::string> news;
    };

    void Begin(Player& player, const std::string& key = "quiet-harbour") {
        player.test = SceneObject::Create("Player")->Add<GameServerWebTest>();
        player.test->serverIp = "127.0.0.1:" + std::to_string(port);
        player.test->serverKey = key;
        player.test->onNews = [&player](const std::string& news) { player.news.push_back(news); };
        Frames(1);
    }
    template <class Condition>
    static bool PlayUntil(Condition condition) {
        for (int i = 0; i < 3000 && !condition(); ++i) {
            Frames(1, 0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
    static void Finish(Task<> step) {
        EXPECT_TRUE(PlayUntil([&] { return step.IsDone(); }));
    }
    static bool Hears(const Player& player, const char* begin) {
        return PlayUntil([&] {
            return std::ranges::any_of(player.news, [&](const auto& news) { return news.starts_with(begin); });
        });
    }
    void Enter(Player& player) {
        Begin(player);
        Finish(player.test->Authenticate());
        Finish(player.test->Connect());
        Finish(player.test->CreateMatch());
    }

    MatchServer server{"quiet-harbour"};
    const int port = server.Start(0);
    Player one, other;
};

TEST_F(GameServer, LetsPlayersHearEachOther) {
    Enter(one);
    EXPECT_TRUE(Hears(one, "Received match presence"));
    one.news.clear();
    Enter(other);
    EXPECT_TRUE(Hears(one, "Received match presence") && Hears(other, "Received match presence"));
    Finish(other.test->SendMatchState());
    const std::string sent = other.news.back();
    EXPECT_THAT(sent, StartsWith("Message sent: Random number: "));
    ASSERT_TRUE(Hears(one, "Received match state"));
    EXPECT_THAT(one.news.back(), EndsWith(" 1001 " + sent.substr(std::string("Message sent: ").size())));
    EXPECT_THAT(other.news.back(), sent) << "nobody hears themselves";

    one.news.clear();
    Destroy(Ref<SceneObject>(other.test->Object()));
    EXPECT_TRUE(Hears(one, "Received match presence")) << "that the other has left";
}

TEST_F(GameServer, KnowsADeviceAgain) {
    Begin(one);
    Finish(one.test->Authenticate());
    const std::string id = Preferences::Device().GetString("GAME_SERVER_UID");
    EXPECT_EQ(id.size(), 36u);
    Begin(other);
    Finish(other.test->Authenticate());
    EXPECT_EQ(Preferences::Device().GetString("GAME_SERVER_UID"), id);
}

TEST_F(GameServer, RefusesStepsOutOfTurnAndStrangers) {
    Begin(one);
    Finish(one.test->SendMatchState());
    Finish(one.test->Connect());
    Begin(other, "wrong-harbour");
    Finish(other.test->Authenticate());
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no match yet"), HasSubstr("signed in"), HasSubstr("401")));
    EXPECT_THAT(one.news, ElementsAre());
    EXPECT_THAT(other.news, ElementsAre());
}

TEST_F(GameServer, TellsWhenTheServerIsGone) {
    Enter(one);
    server.Stop();
    EXPECT_TRUE(Hears(one, "Socket closed"));
    Finish(one.test->SendMatchState());
    Finish(one.test->Connect());
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no connection"), HasSubstr("No connection")));
}

TEST_F(GameServer, HasItsPortAlone) { EXPECT_EQ(MatchServer("any").Start(port), 0); }

}  // namespace
