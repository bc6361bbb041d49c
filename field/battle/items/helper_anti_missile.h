#pragma once
#include <vector>

#include "field/battle/items/helper_item.h"

class AntiMissileSpawnable;

// Launches interceptors at whatever the opponent has fired, and spreads them over all that is in the air.
class HelperAntiMissile : public HelperItem {
public:
    Ref<SceneObject> missilePrefab;  // set in the template
    float targetScanInterval = 0.2f;

    std::vector<Ref<SceneObject>> possibleTargets;
    double _nextTargetScanTime = 0;
    int activeMissiles = 0;  // still to come, or in flight
    bool missilesFired = false;
    std::vector<Ref<AntiMissileSpawnable>> spawnedMissiles;

    void Init(PlayingSide _playingSide, int _level) override;
    void DestroyHelperItem() override;
    void OnTurnStarted() override;
    void StartFiringProcess();
    void UpdatePossibleTargets();
    void RecalculateTargets();
    void FireAllMissiles();
    void RemoveMissile(Ref<AntiMissileSpawnable> missile);

    void OnLateFrame() override;
};
