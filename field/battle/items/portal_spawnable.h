#pragma once
#include <memory>
#include <vector>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "field/combat/boost_effect.h"

class HelperPortal;
struct ProjectileData;

// A shot that a portal has swallowed.
struct ProjectileReflectionData {
    Vec3 direction, startPosition;
    float force = 0;
    std::shared_ptr<ProjectileData> projectileData;
    int level = 0, playingSide = 0;
    BoostEffect boostEffect{};
};
struct LaserReflectionData {
    Vec3 direction;
    std::shared_ptr<ProjectileData> projectileData;
    int level = 0, playingSideIndex = 0;
};

// Stands in front of a castle during the opponent's turn and swallows what flies into it. When its own side fires, all
// of that comes out again.
class PortalSpawnable : public Component {
public:
    // Set in the template.
    Ref<SceneObject> sr, spawnPosition;
    bool enableFloating = true;
    float floatAmplitude = 0.5f, floatSpeed = 2;

    PlayingSide playingSide = PlayingSide::None;
    int level = 1;
    Ref<HelperPortal> helperShield;
    std::vector<ProjectileReflectionData> projectileReflectionData;
    std::vector<LaserReflectionData> laserReflectionData;
    bool portalDestroyTriggered = false;
    Vec3 initialPosition;
    bool stopFloating = false;
    float floatTimer = 0;
    int activeLaserAbsorptions = 0, activeReflectedLasers = 0;
    RoutineHandle reflectSequenceCoroutine;

    void Init(PlayingSide _playingSide, int _level, Ref<HelperPortal> _helperPortal);
    void AddProjectileReflectionData(Vec3 direction, Vec3 startPosition, float force, int projectileLevel,
                                     PlayingSide side, std::shared_ptr<ProjectileData> projectileData,
                                     BoostEffect boostEffect);
    void AddLaserReflectionData(Vec3 direction, std::shared_ptr<ProjectileData> projectileData, int projectileLevel,
                                int playingSideIndex);
    void BeginLaserAbsorption();
    void EndLaserAbsorption();
    void OnShootStart();
    void HandleTurnEnd(PlayingSide side);
    void DestroyPortal();

    void OnEnabled() override;
    void OnFrame() override;

private:
    bool IsEmpty() const;
    void OnLaserShootingStarted() { stopFloating = true; }
    void OnLaserShootingEnded();
    void TryStartReflecting();
    Routine Reflect();
    Routine CloseLater();
    void SpawnReflectedLaser(const LaserReflectionData& data);
    Routine CountWhileItShines(Ref<SceneObject> laser);
};
