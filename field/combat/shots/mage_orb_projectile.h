#pragma once
#include <memory>

#include "core/global_events.h"
#include "engine/object/component.h"
#include "engine/physics/layers.h"

struct ProjectileData;

// Hangs in the air where a mage's star passed, until all of them burst.
class MageOrbProjectile : public Component {
public:
    bool inited = false;
    PlayingSide playingSide = PlayingSide::Player;
    LayerMask castleMask = 0;
    int level = 0;
    std::shared_ptr<ProjectileData> projectileData;
    float explosionDistance = 0, damageProjectile = 0, checkerDistance = 1;

    void Init(std::shared_ptr<ProjectileData> projectileData, int level, PlayingSide playingSide);
    void Explode();

    void OnDestroyed() override;

private:
    void LeaveBattle();
};
