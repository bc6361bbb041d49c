// Films that are made, sent over the web and seen.
#include <httplib.h>

#include <thread>

#include "engine/draw/texture.h"
#include "engine/video/film.h"
#include "engine/video/film_maker.h"
#include "engine/video/video_player.h"
#include "tests/engine/object/world.h"

namespace {

constexpr Color32 red{220, 30, 30, 255}, green{30, 200, 30, 255}, blue{30, 30, 220, 255};

// A second of each colour.
std::string ThreeColours() {
    FilmMaker maker(64, 32);
    for (int tenth = 0; tenth < 30; ++tenth)
        maker.Add(Image(128, 64, tenth < 10 ? red : tenth < 20 ? green : blue), tenth / 10.);
    return maker.Finish();
}

void ExpectColour(const Film& film, Color32 wanted) {
    const Color32 seen = film.Picture().At(32, 16);
    EXPECT_NEAR(seen.r, wanted.r, 8);
    EXPECT_NEAR(seen.g, wanted.g, 8);
    EXPECT_NEAR(seen.b, wanted.b, 8);
    EXPECT_EQ(seen.a, 255);
}

TEST(Film, ShowsThePictureOfEachMoment) {
    Film film(ThreeColours());
    EXPECT_NEAR(film.Seconds(), 3, 0.11);
    for (int round = 0; round < 2; ++round) {
        EXPECT_TRUE(film.Show(0));
        ExpectColour(film, red);
        EXPECT_FALSE(film.Show(0.05));
        EXPECT_TRUE(film.Show(1.5));
        ExpectColour(film, green);
        EXPECT_TRUE(film.Show(100));
        ExpectColour(film, blue);
        EXPECT_FALSE(film.Show(200));
        film.Rewind();
    }
}

TEST(Film, RefusesWhatIsNone) {
    const std::string whole = ThreeColours();
    for (const std::string& bytes :
         {std::string(), std::string("<html>Not found</html>"), whole.substr(0, 40), whole.substr(whole.size() / 2)})
        EXPECT_THROW(Film{bytes}, std::runtime_error);
}

class VideoPlayers : public WorldTest {
protected:
    VideoPlayers() {
        server.Get("/three.mp4",
                   [](const auto&, httplib::Response& reply) { reply.set_content(ThreeColours(), "video/mp4"); });
        server.set_keep_alive_timeout(1);
        address = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
        player->onPrepared.Add(player, [this] { ++prepared; });
        player->onError.Add(player, [this](const std::string&) { ++errors; });
    }
    ~VideoPlayers() override {
        server.stop();
        thread.join();
    }
    void Prepare(const std::string& path) {
        player->url = address + path;
        player->Prepare();
    }
    void WaitForNews() {
        for (int i = 0; i < 3000 && prepared + errors == 0; ++i) {
            Frames(1, 0.001);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    httplib::Server server;
    std::thread thread;
    std::string address;
    Ref<VideoPlayer> player = SceneObject::Create("Player")->Add<VideoPlayer>();
    int prepared = 0, errors = 0;
};

TEST_F(VideoPlayers, PlayOnceOrAgainAndAgain) {
    for (bool isLooping : {false, true}) {
        prepared = 0;
        player->isLooping = isLooping;
        Prepare("/three.mp4");
        WaitForNews();
        ASSERT_EQ(prepared, 1);
        EXPECT_EQ(player->Picture()->Size(), Vec2(64, 32));
        EXPECT_FALSE(player->IsPlaying());
        player->Play();
        Frames(35, 0.1);
        EXPECT_EQ(player->IsPlaying(), isLooping);
    }
}

TEST_F(VideoPlayers, TellWhatTheyCannotPlay) {
    Prepare("/four.mp4");
    WaitForNews();
    EXPECT_EQ(errors, 1);
    EXPECT_FALSE(player->Picture());
}

TEST_F(VideoPlayers, ForgetWhatNobodyWaitsForAnyMore) {
    Prepare("/four.mp4");
    Prepare("/three.mp4");
    WaitForNews();
    EXPECT_EQ(prepared, 1);
    prepared = 0;
    Prepare("/three.mp4");
    player->Stop();
    for (int i = 0; i < 100; ++i) {
        Frames(1, 0.001);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(prepared + errors, 0);
}

}  // namespace
