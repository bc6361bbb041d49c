#pragma once
#include <memory>
#include <vector>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "field/combat/power_ups/ground_power_up.h"
#include "field/combat/power_ups/power_up_types.h"

struct ProjectileData;
struct Sprite;

// Brings what there is to win on the battlefield, and everything that comes after a shot and is not the shot itself:
// rains of bombs and meteors, the pirates' ship, ice, lasers from the sky.
class PowerUpsController : public Component {
public:
    static inline Ref<PowerUpsController> instance;

    struct PowerUpPrefabsHolder {
        MiddlePowerUpType type = MiddlePowerUpType::None;
        Ref<SceneObject> prefab;
    };
    // What may be won on the ground together with what in the middle.
    struct PowerUpSpawnableRules {
        GroundPowerUpType groundPowerUpType = GroundPowerUpType::None;
        std::vector<MiddlePowerUpType> canSpawnWithTheseMiddlePUps;
    };

    // Set by the scene.
    std::vector<PowerUpPrefabsHolder> powerUpPrefabs;
    std::vector<Ref<SceneObject>> groundPowerUps;
    std::vector<Ref<SceneObject>> towerPowerUps;  // on the floors of the middle tower
    std::vector<PowerUpSpawnableRules> powerUpSpawnableRules;
    int hardcodedPowerup = -1;  // always this template
    std::shared_ptr<ProjectileData> meteorProjectile, airStrikeProjectile, airStrikeUnitProjectile, airLaserProjectile,
        spikeHelperProjectile, mageProjectile;
    Ref<SceneObject> pirateShip, freezeHexGO, mageOrb;
    std::vector<std::shared_ptr<const Sprite>> toySprites;

    Ref<SceneObject> activePowerUp;
    MiddlePowerUpType activePowerUpType = MiddlePowerUpType::None;
    Ref<SceneObject> activePlayerGroundPowerUp, activeEnemyGroundPowerUp;
    std::vector<Ref<SceneObject>> mageOrbs;  // laid in this shot
    bool triggeredMageOrbsEnd = false;
    int previousToyIndex = -1;

    // Between the castles.
    void SpawnRandomPowerUp();
    void SpawnPowerUpWithMovementType(PowerUpMovementType type);
    void AssignCustomPowerUp(Ref<SceneObject> powerUp) { activePowerUp = powerUp; }
    void PowerUpDestroyed();
    std::vector<MiddlePowerUpType> GetPossibleMiddlePowerUpsToSpawn(GroundPowerUpType type) const;

    // Before both castles. Gives the player's.
    Ref<GroundPowerUp> SpawnRandomGroundPowerUp();
    GroundPowerUpType GetPossibleGroundPowerUp(MiddlePowerUpType type) const;
    void RevealGroundPowerUps();
    void RemoveGroundPowerUp(int index);  // 0: the player's, 1: the enemy's

    // Strikes.
    void TriggerSpike(int level, Vec2 projPos, PlayingSide playingSide);
    void TriggerFreeze(int level, Vec2 projPos, PlayingSide playingSide, Ref<SceneObject> projGO, float minDistance);
    void TriggerPirateShip(int level, Vec2 projPos, PlayingSide playingSide);
    void TriggerAirLaser(int level, Vec2 projPos, PlayingSide playingSide);
    void TriggerAirStrikeFromUnit(int level, Vec2 projPos, PlayingSide playingSide);
    void TriggerAirStrike(int level, Vec2 projPos, PlayingSide playingSide);
    void TriggerMeteorStrike(int level, PlayingSide playingSide);
    Routine SpawnMeteorStrike(int level, PlayingSide playingSide);
    void SpawnMageOrb(int level, Vec2 projPos, PlayingSide playingSide);
    void TriggerMageOrbs();
    // Gives the picture, which the caller takes away again.
    Ref<SceneObject> ShowToyExplosion(Vec2 spawnPosition, float size);

    void OnWoken() override;
    void OnStarted() override;

private:
    size_t ChooseMiddlePowerUp() const;
    Ref<SceneObject> ChooseGroundPowerUp() const;
    Ref<GroundPowerUp> LayStrip(Ref<SceneObject> strip, float x, PlayingSide side);
    Routine DropBombs(int count, std::shared_ptr<ProjectileData> bomb, int level, float x, PlayingSide side);
    Routine ExplodeMageOrbs();
};
