#include "field/battle/battle_controller.h"
#include "field/castle/damage/castle_health_controller.h"
#include "field/castle/damage/combine_child_sprite_renderers.h"
#include "tests/engine/object/world.h"

namespace {

class CastleHealth : public WorldTest {
protected:
    CastleHealth() {
        health->playerBottomPart = SceneObject::Create("Base")->Add<CombineChildSpriteRenderers>();
        health->Init();
    }
    Ref<CastleHealthController> health = SceneObject::Create("Health")->Add<CastleHealthController>();
};

TEST_F(CastleHealth, IsTheShareOfPixelsBeyondTheCrumbs) {
    struct Case {
        int whole, standing;
        float factor;
        bool isDestroyed;
    };
    for (const Case& c : {Case{8000, 8000, 1, false}, Case{8000, 4000, 0.4924f, false}, Case{8000, 160, 0.0051f, false},
                          Case{8000, 159, 0.0049f, true}, Case{10000, 150, 0, true}, Case{10000, 0, 0, true}}) {
        health->enemyCastleDestroyed = false;
        health->RefreshHealth(PlayingSide::Enemy, c.whole, c.standing);
        EXPECT_NEAR(health->enemyHealthFactor, c.factor, 1e-4f) << c.standing;
        EXPECT_EQ(health->enemyCastleDestroyed, c.isDestroyed) << c.standing;
    }
}

TEST_F(CastleHealth, IsUnknownUntilTheCastleIsBaked) {
    health->RefreshHealth(PlayingSide::Player, 0, 0);
    EXPECT_FALSE(health->playerCastleDestroyed);
    EXPECT_EQ(health->playerHealthFactor, 0);
}

TEST_F(CastleHealth, ShowsOnTheBase) {
    struct Case {
        float factor, cracks, brightness, wheelDamage;
    };
    for (const Case& c :
         {Case{1, 0.1f, 1, 0}, Case{0.5f, 0.2429f, 1, 0}, Case{0.25f, 0.4214f, 1, 0.1125f},
          Case{0.15f, 0.4929f, 0.8f, 0.15f}, Case{0.05f, 0.5643f, 0.6f, 0.875f}, Case{0, 0.6f, 0.5f, 1}}) {
        auto base = health->playerBottomPart;
        base->SetHealthFactor(c.factor);
        EXPECT_NEAR(base->targetFactorInc, c.cracks, 1e-4f) << c.factor;
        EXPECT_NEAR(base->targetDarknessInc, c.brightness, 1e-4f) << c.factor;
        EXPECT_NEAR(CombineChildSpriteRenderers::WheelDamage(1 - c.factor), c.wheelDamage, 1e-4f) << c.factor;
    }
    // A ruin stays a ruin.
    health->playerBottomPart->SetHealthFactor(1);
    EXPECT_NEAR(health->playerBottomPart->targetFactorInc, 0.6f, 1e-4f);
}

TEST_F(CastleHealth, TellsOnlyOfLosses) {
    std::vector<float> losses;
    CastleHealthController::OnCastleDamagedVisual.Add(
        health, std::function<void(PlayingSide, float, float)>(
                    [&](PlayingSide, float before, float after) { losses.push_back(before - after); }));
    for (int standing : {10000, 10000, 6060, 8030}) health->RefreshHealth(PlayingSide::Player, 10000, standing);
    ASSERT_EQ(losses.size(), 1u);
    EXPECT_NEAR(losses[0], 0.4f, 1e-4f);
}

}  // namespace
