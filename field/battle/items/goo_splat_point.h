#pragma once
#include <memory>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/physics/layers.h"

class Image;

// A drop of goo on a castle. Whatever touches it sets it off, and its neighbours with it.
class GooSplatPoint : public Component {
public:
    // Set in the template.
    LayerMask playerCastleMask = Layers::Mask({Layers::PlayerCastle}),
              enemyCastleMask = Layers::Mask({Layers::EnemyCastle});
    LayerMask extraExplosionLayers = 0;
    float spawnCheckRadius = 0.05f;
    std::shared_ptr<const Image> desShape;
    float explosionDistance = 3, checkAdjecentDistance = 2;

    PlayingSide playingSide = PlayingSide::None;  // of the castle that it sticks to
    int level = 1;
    bool canInteractWithProjectile = false;
    LayerMask castleOnlyMask = 0, _castleMaskForExplosions = 0;
    bool _explosionStarted = false, isDestroyed = false;

    void Init(PlayingSide _playingSide, int _level);
    void OnHitByProjectile();
    bool IsOnCastle(LayerMask mask) const;
    void SpawnExplosion();
    // A piece of a castle was shot away by this side.
    void OnCastleChunkDestroy(PlayingSide sideOfTheProjectile);

private:
    Routine DeferredSpawnCheck(bool spawnParticles);
    void DestroyIfNotOnCastle(bool spawnParticles);
    void DestroyWithDelay(bool spawnParticles);
};
