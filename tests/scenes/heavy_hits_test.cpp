// What the player feels of a hit, on the screen of a real battle.
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/parallax_resolution_scaler.h"
#include "field/battlefield/screen_feel.h"
#include "tests/scenes/game_scene.h"
#include "ui/feel_controller.h"
#include "ui/pause_menu_controller.h"

namespace {

using Impact = FeelController::FeelImpact;

class HeavyHits : public PlayerTest {
protected:
    // How far the picture lies beside the sight, as a share of its height, at most in so many frames.
    float Shaken(int frames = 4) {
        float farthest = 0;
        for (int i = 0; i < frames; ++i) {
            Frames(1, 1 / 60.);
            const Rect shown = Camera::Main()->shownPart;
            EXPECT_TRUE(shown.x >= 0 && shown.y >= 0 && shown.Max().x <= 1 && shown.Max().y <= 1) << "beyond the edges";
            farthest = std::max(farthest, (shown.Centre() - Vec2(0.5f, 0.5f)).Length());
        }
        return farthest;
    }
    float Hit(Impact impact) {
        FeelController::Instance()->PlayImpactFeedback(impact);
        const float shaken = Shaken();
        game.PlayFor(0.6);
        EXPECT_EQ(Shaken(), 0) << "it goes on";
        return shaken;
    }

    GameScene game;
};

TEST_F(HeavyHits, ShakeTheMoreTheHeavierTheyAre) {
    const float small = Hit(Impact::Small), medium = Hit(Impact::Medium), big = Hit(Impact::Big);
    EXPECT_GT(small, 0.001f);
    EXPECT_GT(medium, 1.5f * small);
    EXPECT_GT(big, 1.5f * medium);

    PauseMenuController::Instance()->ToggleVibration(false);
    EXPECT_LT(Hit(Impact::Big), big / 2);
    PauseMenuController::Instance()->ToggleVibration(true);
    CameraController::Instance()->isPlayerAiming = true;
    EXPECT_EQ(Hit(Impact::Big), 0) << "nobody can aim like this";
}

TEST_F(HeavyHits, HoldTheWorldForAMoment) {
    const Image calm = Seen();
    const double begin = Time::Now(), real = Time::UnscaledNow();
    FeelController::Instance()->PlayImpactFeedback(Impact::Big);
    const Image lit = Seen();
    KeepShot("heavy_hit");
    for (int i = 0; i < 30; ++i) {
        Frames(1, 1 / 60.);
        EXPECT_EQ(Time::Scale(), 1) << "others take the world for stopped";
    }
    const double lost = Time::UnscaledNow() - real - (Time::Now() - begin);
    EXPECT_GT(lost, 0.04);
    EXPECT_LT(lost, 0.1);
    // Light floods the sky above the mountains, and the right side stays up.
    EXPECT_GT(lit.At(1200, 300).r, calm.At(1200, 300).r + 10);
    EXPECT_GT(lit.At(1200, 100).b, lit.At(1200, 780).b);
}

TEST_F(HeavyHits, CostLittleWhereThePlayerSavesPower) {
    auto settings = PauseMenuController::Instance();
    EXPECT_FLOAT_EQ(ParallaxResolutionScaler::resolutionScale, 0.55f);
    const float usual = Hit(Impact::Big);
    settings->TogglePerformance(true);
    EXPECT_FLOAT_EQ(ParallaxResolutionScaler::resolutionScale, 0.35f);
    FeelController::Instance()->PlayImpactFeedback(Impact::Big);
    EXPECT_LT(Shaken(), usual / 2);
    EXPECT_FALSE(SceneObject::Find<ScreenFeel>()->glassCamera->IsEnabled());

    game.EnterMenu();
    EXPECT_FLOAT_EQ(ParallaxResolutionScaler::resolutionScale, 0.35f) << "forgotten by the next start";
    settings = PauseMenuController::Instance();
    settings->TogglePerformance(false);
    EXPECT_FLOAT_EQ(ParallaxResolutionScaler::resolutionScale, 0.55f);
}

}  // namespace
