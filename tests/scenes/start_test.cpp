#include "scenes/scenes.h"

#include <thread>

#include "core/boot/bootstrap.h"
#include "core/save/game_data_manager.h"
#include "engine/base/class_state.h"
#include "engine/data/paths.h"
#include "scenes/sound_settings.h"
#include "sdk/endpoints.h"
#include "service/stand_in.h"
#include "tests/scenes/player.h"

namespace {

// The game from its first picture, with the service beside it.
class StartScreen : public PlayerTest {
protected:
    explicit StartScreen(Vec2 size = {1600, 800}) : PlayerTest(size) {
        Mistvale::Endpoints::SetBase("http://127.0.0.1:" + std::to_string(service.Start()));
        DefineScenes();
        Scene::Load("BootScene");
        Play(0.1);
    }
    ~StartScreen() override { RestartProcess(); }

    // Until the condition holds, or it takes too long.
    template <class Condition>
    static bool PlayUntil(Condition condition) {
        for (int i = 0; i < 3000 && !condition(); ++i) {
            Application::RunFrames(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }
    static bool PlayToMenu() {
        return PlayUntil([] { return bool(SceneObject::Find<SoundSettings>()); });
    }

    StandIn service{Paths::UserData() / "service"};
};

TEST_F(StartScreen, LeadsToTheMenu) {
    KeepShot("start");
    ASSERT_TRUE(PlayToMenu());
    EXPECT_TRUE(Mistvale::GameDataManager::Instance()->IsInit());
    Play(0.1);
    KeepShot("menu");
}

TEST_F(StartScreen, OffersAnotherTryWhenTheCloudFails) {
    service.SetFault(StandIn::Fault::ServerError);
    Ref<Bootstrap> boot = SceneObject::Find<Bootstrap>();
    ASSERT_TRUE(PlayUntil([&] { return boot->bootButton->IsActive(); }));
    KeepShot("start_failed");
    service.SetFault(StandIn::Fault::None);
    Tap({0, 0});
    EXPECT_TRUE(PlayToMenu());
}

TEST_F(StartScreen, RemembersWhatThePlayerSwitchesOff) {
    ASSERT_TRUE(PlayToMenu());
    Ref<SoundSettings> settings = SceneObject::Find<SoundSettings>();
    Play(0.1);
    Tap({976, 436});
    EXPECT_TRUE(settings->panel->IsActiveInHierarchy());
    KeepShot("settings");
    Tap({272, 82});
    EXPECT_FALSE(settings->music->IsOn());
    EXPECT_TRUE(settings->sounds->IsOn());
    KeepShot("settings_music_off");
    Tap({0, -196});
    EXPECT_FALSE(settings->panel->IsActiveInHierarchy());

    Scene::Load("MainScene");
    Play(0.1);
    settings = SceneObject::Find<SoundSettings>();
    EXPECT_FALSE(settings->music->IsOn());
    EXPECT_TRUE(settings->sounds->IsOn());
}

struct Shape {
    const char* name;
    Vec2 size;
};

class EveryShape : public StartScreen, public testing::WithParamInterface<Shape> {
protected:
    EveryShape() : StartScreen(GetParam().size) {}
};

TEST_P(EveryShape, ShowsTheWholePanelAndEveryButton) {
    Vec2 size = GetParam().size;
    KeepShot(std::string("start_") + GetParam().name);
    ASSERT_TRUE(PlayToMenu());
    Play(0.1);
    SceneObject::Find<SoundSettings>()->Open();
    Play(0.2);
    KeepShot(std::string("settings_") + GetParam().name);

    auto buttons = SceneObject::FindAll<Button>();
    ASSERT_EQ(buttons.size(), 2u);
    for (Ref<Button> button : buttons)
        for (Vec3 corner : button->Get<UiRect>()->WorldCorners())
            EXPECT_TRUE(corner.x >= 0 && corner.x <= size.x && corner.y >= 0 && corner.y <= size.y);
    // The picture behind leaves no gap.
    Image seen = Gpu::Capture();
    for (int x : {0, seen.width - 1})
        for (int y : {0, seen.height - 1}) EXPECT_NE(seen.At(x, y), Color32(0, 0, 0));
}

INSTANTIATE_TEST_SUITE_P(Screens, EveryShape,
                         testing::Values(Shape{"4_3", {1200, 900}}, Shape{"2_1", {1600, 800}}, Shape{"21_9", {1680, 720}}),
                         [](const auto& info) { return std::string("Of") + info.param.name; });

}  // namespace
