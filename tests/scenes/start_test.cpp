#include "scenes/start_scene.h"

#include "scenes/sound_settings.h"
#include "tests/scenes/player.h"

namespace {

class StartScreen : public PlayerTest {
protected:
    StartScreen() {
        Scene::Define("Start", {BuildStartScene});
        Open();
    }
    static void Open() {
        Scene::Load("Start");
        Play(0.1);
        settings = SceneObject::Find<SoundSettings>();
    }
    static inline Ref<SoundSettings> settings;
};

TEST_F(StartScreen, FillsItsBarWhileItPrepares) {
    auto progress = SceneObject::Find<StartProgress>();
    Play(0.5);
    float half = progress->bar->Value();
    EXPECT_GT(half, 0.2f);
    KeepShot("start");
    Play(2);
    EXPECT_EQ(progress->bar->Value(), 1);
    EXPECT_EQ(progress->percent->Text(), "100%");
}

TEST_F(StartScreen, RemembersWhatThePlayerSwitchesOff) {
    Tap({976, 436});
    EXPECT_TRUE(settings->panel->IsActiveInHierarchy());
    KeepShot("settings");
    Tap({272, 82});
    EXPECT_FALSE(settings->music->IsOn());
    EXPECT_TRUE(settings->sounds->IsOn());
    KeepShot("settings_music_off");
    Tap({0, -196});
    EXPECT_FALSE(settings->panel->IsActiveInHierarchy());

    Preferences::CloseDevice();
    Open();
    EXPECT_FALSE(settings->music->IsOn());
    EXPECT_TRUE(settings->sounds->IsOn());
}

struct Shape {
    const char* name;
    Vec2 size;
};

class EveryShape : public PlayerTest, public testing::WithParamInterface<Shape> {
protected:
    EveryShape() : PlayerTest(GetParam().size) {}
};

TEST_P(EveryShape, ShowsTheWholePanelAndEveryButton) {
    Vec2 size = GetParam().size;
    Scene::Define("Start", {BuildStartScene});
    Scene::Load("Start");
    Play(0.5);
    KeepShot(std::string("start_") + GetParam().name);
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
