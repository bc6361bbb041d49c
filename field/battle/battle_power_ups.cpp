// When there is something to win on the battlefield.
#include "core/game_settings.h"
#include "core/sound_players/sound_controller.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/combat/power_ups/power_up_controller.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "player/arenas/arena_progression_controller.h"

namespace {

constexpr float usualSize = 9;  // half the height of the view

}  // namespace

Routine BattleController::ShowPlace(Vec2 place, float size) {
    constexpr float speed = 0.3f;
    if (auto camera = CameraController::Instance()) camera->SetCustomCameraData(place, size, speed);
    co_await Seconds(2);
}

Routine BattleController::BringPowerUps() {
    // Between two strips on the ground there is at least one turn without.
    const bool isStripDue = std::exchange(groundPowerUpIndex, groundPowerUpIndex + 1) > 0;
    auto powerUps = PowerUpsController::instance;
    const int arena = CurrentArena();
    if (!powerUps) co_return;

    const float chance = std::clamp(Remap(float(arena), 1, 15, 1.25f, 4), 1.25f, 4.f);
    const bool isGroundFree = !powerUps->activePlayerGroundPowerUp && !powerUps->activeEnemyGroundPowerUp;
    if (arena != 0 && isStripDue && isGroundFree && Ravelok::ArenaConfig::GetConfig()->extraPowerUps &&
        Random::Range(0.f, 10.f) < chance) {
        if (auto strip = powerUps->SpawnRandomGroundPowerUp()) {
            groundPowerUpIndex = 0;
            const Vec2 middle = strip->middlePoint.worldPosition;
            After(0.5, [] { SoundController::Play(SoundType::MilestoneUnlock); });
            co_await ShowPlace(middle, usualSize);
        }
    }

    const bool isWanted = powerUps->hardcodedPowerup != -1;
    const bool isPossible =
        arena != 0 && !powerUps->activePowerUp && !MapController::Instance()->isTowerLevel && !isFirstTime;
    if (!isWanted && !(isPossible && Random::Range(0, 2) == 0)) co_return;
    powerUps->SpawnRandomPowerUp();
    powerUps->hardcodedPowerup = -1;
    // Seen from the ground up, and below the bars above, however high it hangs.
    constexpr float belowGround = 2, withWords = 3.8f, clearOfBars = 0.72f;
    const Vec2 place = powerUps->activePowerUp->Get<PowerUpController>()->startPosition;
    float ground = 0;
    MapController::Instance()->TryGetTerrainYAtX(place.x, ground);
    const float lowest = ground - belowGround;
    const float size = std::max(usualSize, (place.y + withWords - lowest) / clearOfBars / 2);
    co_await ShowPlace({place.x, lowest + size}, size);
}
