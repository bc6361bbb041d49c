#pragma once
#include <vector>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "field/combat/volley.h"

class HelperPortal;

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
    std::vector<Shot> projectileReflectionData, laserReflectionData;  // what it has swallowed, aimed back
    bool portalDestroyTriggered = false;
    Vec3 initialPosition;
    bool stopFloating = false;
    float floatTimer = 0;
    int activeLaserAbsorptions = 0, activeReflectedLasers = 0;
    RoutineHandle reflectSequenceCoroutine;

    void Init(PlayingSide _playingSide, int _level, Ref<HelperPortal> _helperPortal);
    void AddProjectileReflectionData(Shot shot);
    void AddLaserReflectionData(Shot laser);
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
    void SpawnReflectedLaser(const Shot& shot);
    Routine CountWhileItShines(Ref<SceneObject> laser);
};
