// What the real battle shows while special shots fly, and what there is to win in it.
#include "battle/units_controller.h"
#include "battle/units_holder.h"
#include "combat/agent.h"
#include "combat/laser_man_timer.h"
#include "combat/power_up_controller.h"
#include "combat/power_ups_controller.h"
#include "combat/projectile_controller.h"
#include "combat/spike_trigger_show_panel.h"
#include "tests/scenes/game_scene.h"
#include "ui/panel_controller.h"

namespace {

class SpecialShotsInBattle : public PlayerTest {
protected:
    // The chosen soldier fires like another one.
    static void Fire(const char* unit, Vec2 direction, float force) {
        auto aim = ProjectileController::Instance();
        aim->tempAgent->unitData = UnitsHolder::Instance()->GetUnitDataById(unit);
        aim->projectileData = aim->tempAgent->unitData->projectileData;
        aim->shootDir = direction.Normalized();
        aim->shootForce = force;
        aim->enoughForceToFire = true;
        ASSERT_TRUE(aim->PlayerShoot());
    }
};

TEST_F(SpecialShotsInBattle, TellWhatToDo) {
    GameScene game([](SaveController& save) { save.Save("CurrentArenaIndex", false, 5); });
    game.battle->alwaysStartPlayerSide = true;
    game.menu->PlayGame();
    ASSERT_TRUE(game.PlayUntil(40, [&] { return game.IsPlayersTurn(); }));
    Fire("Spike", {1, 1.2f}, 20);
    game.PlayFor(0.7);
    KeepShot("battle_spike_hint");
    EXPECT_TRUE(PanelController::Instance()->GetPanel<SpikeTriggerShowPanel>()->isOpen);

    // The next turns bring something to win sooner or later.
    PowerUpsController::instance->hardcodedPowerup = 0;
    ASSERT_TRUE(game.PlayUntil(40, [&] { return bool(PowerUpsController::instance->activePowerUp); }));
    EXPECT_FALSE(PanelController::Instance()->GetPanel<SpikeTriggerShowPanel>()->isOpen);
    game.PlayFor(1.8);
    KeepShot("battle_power_up");

    ASSERT_TRUE(game.PlayUntil(90, [&] { return game.IsPlayersTurn(); }));
    game.PlayFor(1);
    Fire("LaserMan", {1, 0.9f}, 18);
    auto clock = LaserManTimer::Instance;
    ASSERT_TRUE(game.PlayUntil(10, [&] { return clock->initialized; }));
    game.PlayFor(1);
    KeepShot("battle_drone_clock");
    EXPECT_NEAR(clock->timeTargetFactor, 3, 0.1f);
    ASSERT_TRUE(game.PlayUntil(20, [&] { return !game.battle->shotInProgress; }));
    EXPECT_FALSE(clock->initialized);
}

}  // namespace
