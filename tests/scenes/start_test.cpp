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

TEST_F(StartScreen, FitsEveryShapeOfScreen) {
    struct Shape {
        const char* name;
        Vec2 size;
    };
    for (Shape shape : {Shape{"4_3", {1200, 900}}, Shape{"21_9", {1680, 720}}}) {
        Canvas::SetScreenSize(shape.size);
        Ref<UiRect> screen = SceneObject::Find<Canvas>()->Get<UiRect>();
        Vec3 low = screen->WorldCorners()[0], high = screen->WorldCorners()[2];
        EXPECT_NEAR(Distance(low, {0, 0}) + Distance(high, shape.size), 0, 0.1f) << shape.name;
        for (Ref<Graphic> graphic : SceneObject::FindAll<Button>()[0]->Object()->GetAllInChildren<Graphic>())
            for (Vec3 corner : graphic->Get<UiRect>()->WorldCorners()) {
                EXPECT_TRUE(corner.x >= 0 && corner.x <= shape.size.x && corner.y >= 0 && corner.y <= shape.size.y);
            }
    }
}

}  // namespace
