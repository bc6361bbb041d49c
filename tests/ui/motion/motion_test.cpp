#include <gmock/gmock.h>

#include "engine/data/paths.h"
#include "tests/engine/data/player_folder.h"
#include "tests/scenes/player.h"
#include "ui/motion/infinite_pulse.h"
#include "ui/motion/infinite_rotate_background.h"
#include "ui/motion/infinite_rotate_image.h"
#include "ui/motion/manual_pulse.h"
#include "ui/motion/ping_pong_movement.h"
#include "ui/motion/play_audio.h"
#include "ui/motion/pulling_hand.h"
#include "ui/motion/reset_particles_on_disable.h"
#include "ui/motion/tween_helpers.h"
#include "ui/motion/ui_path_slider.h"

namespace {

class Motions : public WorldTest {
protected:
    Ref<SceneObject> Make(Ref<SceneObject> parent = nullptr) {
        auto object = SceneObject::Create("Element", parent);
        object->Add<UiRect>();
        return object;
    }
    static float ScaleOf(Ref<SceneObject> object) { return object->transform.LocalScale().x; }
};

TEST_F(Motions, PathsBendThroughTheirPoints) {
    auto slider = Make()->Add<UIPathSlider>();
    for (Vec2 at : {Vec2{0, 0}, Vec2{100, 0}, Vec2{100, 100}}) {
        auto point = Make();
        point->transform.SetPosition(at);
        slider->pathPoints.push_back(point->Get<UiRect>());
    }
    auto handle = Make(slider->Object());
    handle->Add<CastleHandleTag>();
    slider->Rebuild();
    EXPECT_EQ(slider->Points().size(), 25u);
    EXPECT_NEAR(slider->Length(), 203.98, 0.01);
    Vec2 quarter = slider->GetPositionOnThePath(0.25f);
    EXPECT_NEAR(quarter.x, 50.59, 0.01);
    EXPECT_NEAR(quarter.y, -6.30, 0.01);

    slider->SetValue(1.5f);
    EXPECT_EQ(slider->value, 1);
    EXPECT_LT(Distance(handle->transform.LocalPosition().XY(), {100, 100}), 0.01f);
    slider->SetValue(-1);
    EXPECT_EQ(handle->transform.LocalPosition().XY(), (Vec2{0, 0}));
}

TEST_F(Motions, APulseWaitsForItsObjectAndRestsWithItsButton) {
    auto object = SceneObject::CreateTemplate("Call");
    object->Add<UiRect>();
    object->Add<PopInOnEnable>();
    object->Add<InfinitePulse>()->button = object->Add<Selectable>();
    object = Instantiate(object);
    auto pulse = object->Get<InfinitePulse>();
    Frames(20, 0.01);
    EXPECT_FALSE(pulse->IsRunning());
    Frames(40, 0.01);
    EXPECT_TRUE(pulse->IsRunning());

    object->Get<Selectable>()->isInteractable = false;
    Frames(2, 0.01);
    EXPECT_FALSE(pulse->IsRunning());
    // Usable again, it waits for the next time it is shown.
    object->Get<Selectable>()->isInteractable = true;
    Frames(60, 0.01);
    EXPECT_FALSE(pulse->IsRunning());
    object->SetActive(false);
    object->SetActive(true);
    Frames(60, 0.01);
    EXPECT_TRUE(pulse->IsRunning());
}

TEST_F(Motions, APulseThatIsAskedForEveryFrameIsOne) {
    auto object = Make();
    auto pulse = object->Add<ManualPulse>();
    for (int i = 0; i < 50; ++i) {
        pulse->SetPulsing(true);
        Frames(1, 0.01);
    }
    EXPECT_NEAR(ScaleOf(object), 1.2, 0.01);
    pulse->SetPulsing(false);
    EXPECT_EQ(ScaleOf(object), 1);
}

TEST_F(Motions, AHandThatPullsFadesInWhereItBegins) {
    auto lesson = Make(), hand = Make(lesson);
    lesson->SetActive(false);
    auto pulling = lesson->Add<PullingHand>();
    pulling->hand = hand->Get<UiRect>();
    pulling->group = lesson->Add<CanvasGroup>();
    for (const char* time : {"first", "second"}) {
        lesson->SetActive(true);
        EXPECT_LT(pulling->group->opacity, 0.2f) << time;
        EXPECT_EQ(pulling->hand->AnchoredPosition().x, 0) << time;
        Frames(64);
        EXPECT_EQ(pulling->group->opacity, 1) << time;
        lesson->SetActive(false);
    }
}

TEST_F(Motions, SpinsGoOnWhileTheGameStandsStill) {
    auto object = Make();
    auto spin = object->Add<InfiniteRotateImage>();
    spin->rotationMode = InfiniteRotateImage::RotationMode::Spin;
    spin->StartRotation();
    Time::SetScale(0);
    Frames(300, 0.01);
    EXPECT_NEAR(object->transform.LocalAngle(), 30, 0.3);
    spin->StopRotation(0);
    Frames(10, 0.01);
    EXPECT_EQ(object->transform.LocalAngle(), 0);
    Time::SetScale(1);
}

TEST_F(Motions, PingPongFollowsTheClock) {
    auto object = Make();
    object->Add<PingPongMovement>();
    Frames(250, 0.01);
    EXPECT_NEAR(object->transform.Position().x, 0, 0.05);
    Frames(250, 0.01);
    EXPECT_NEAR(object->transform.Position().x, 5, 0.05);
}

TEST_F(Motions, WindowsSlideOutOfTheirRightEdge) {
    auto parent = Make(), window = Make(parent);
    parent->Get<UiRect>()->SetSize({500, 200});
    auto rect = window->Get<UiRect>();
    rect->Stretch(30, 0, 20, 0);
    UIAnimHelpers::CollapseWidthThenOpen(rect, 0.3f, Ease::OutCubic, 10);
    EXPECT_EQ(rect->OffsetMin().x, 490);
    EXPECT_EQ(rect->OffsetMax().x, -10);
    Frames(40, 0.01);
    EXPECT_NEAR(rect->OffsetMin().x, 30, 0.01);
    EXPECT_NEAR(rect->OffsetMax().x, -20, 0.01);
}

TEST_F(Motions, WindowsAreAsWideAsEverAfterAHurriedReturn) {
    auto parent = Make(), window = Make(parent);
    parent->Get<UiRect>()->SetSize({500, 200});
    auto rect = window->Get<UiRect>();
    rect->Stretch(30, 0, 20, 0);
    for (int frames : {1, 10, 40}) {
        UIAnimHelpers::CollapseWidthThenOpen(rect, 0.3f);
        Frames(frames, 0.01);
    }
    EXPECT_NEAR(rect->Size().x, 450, 0.01);
}

TEST_F(Motions, SparksAreGoneWithTheirScreen) {
    auto screen = Make(), place = Make(screen);
    auto sparks = place->Add<UiParticles>();
    place->Add<ResetParticlesOnDisable>();
    Frames(1);
    sparks->Play();
    Frames(2, 0.1);
    ASSERT_TRUE(sparks->IsFlying());
    screen->SetActive(false);
    screen->SetActive(true);
    EXPECT_FALSE(sparks->IsFlying());
    EXPECT_TRUE(sparks->Shape().vertices.empty());
}

TEST_F(Motions, SomeThingsAreHeardAsTheyAppear) {
    PlayerFolder folder;
    for (bool isSoundOn : {true, false}) {
        Preferences::Device().SetInt(SoundSwitches::SoundKey, isSoundOn);
        auto horn = Make();
        horn->Add<SoundSource>()->voice.SetClip(SoundClip::Load(Paths::Built() / "sound/effects/achievement.wav"));
        horn->Add<PlayAudio>();
        Frames(1);
        EXPECT_EQ(horn->Get<SoundSource>()->voice.IsPlaying(), isSoundOn);
    }
    Preferences::CloseDevice();
}

}  // namespace
