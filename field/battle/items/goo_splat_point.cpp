#include "field/battle/items/goo_splat_point.h"

#include <algorithm>

#include "core/sound_players/sound_controller_secondary.h"
#include "engine/destructible/destructible_sprite.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "field/battlefield/hexa_array.h"
#include "field/battlefield/particles_controller.h"
#include "field/combat/blasts.h"

void GooSplatPoint::Init(PlayingSide _playingSide, int _level) {
    playingSide = _playingSide;
    level = _level;
    Object()->name += playingSide == PlayingSide::Player ? " Player" : " Enemy";
    castleOnlyMask = playingSide == PlayingSide::Player ? playerCastleMask : enemyCastleMask;
    _castleMaskForExplosions = castleOnlyMask | extraExplosionLayers;
    if (!IsOnCastle(castleOnlyMask)) Start(DeferredSpawnCheck(false));
    canInteractWithProjectile = true;
    GlobalEvents::onCastleChunkDestroyed.Add(this, &GooSplatPoint::OnCastleChunkDestroy);
}

// Only what can be seen holds goo: walls, and the castle's foot.
bool GooSplatPoint::IsOnCastle(LayerMask mask) const {
    return std::ranges::any_of(
        Physics::AllInCircle(Place().Position().XY(), spawnCheckRadius, mask), [](const auto& hit) {
            return hit->Object()->tag == "CastleBottomPart" || hit->template GetInParents<DestructibleSprite>();
        });
}

void GooSplatPoint::OnCastleChunkDestroy(PlayingSide sideOfTheProjectile) {
    if (sideOfTheProjectile != playingSide && !isDestroyed && Object()->IsActiveInHierarchy())
        Start(DeferredSpawnCheck(true));
}

// What it stuck to may be gone only a moment later.
Routine GooSplatPoint::DeferredSpawnCheck(bool spawnParticles) {
    co_await NextPhysicsStep();
    for (int i = 0; i < 3; ++i) {
        if (i > 0) co_await Seconds(0.5f);
        DestroyIfNotOnCastle(spawnParticles);
    }
}

void GooSplatPoint::DestroyIfNotOnCastle(bool spawnParticles) {
    if (!isDestroyed && !IsOnCastle(castleOnlyMask)) DestroyWithDelay(spawnParticles);
}

void GooSplatPoint::OnHitByProjectile() {
    if (!canInteractWithProjectile || _explosionStarted) return;
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::smallImpactExplosion, Place().Position());
    SoundControllerSecondary::Play(SoundTypeSecondary::explosionGoo, {.randomPitch = true});
    SpawnExplosion();
}

void GooSplatPoint::SpawnExplosion() {
    if (std::exchange(_explosionStarted, true)) return;
    const Vec2 at = Place().Position().XY();
    bool hasCut = false;
    for (const auto& hit : Physics::AllInCircle(at, explosionDistance, _castleMaskForExplosions))
        if (hit) hasCut |= Blasts::Cut(*hit, desShape, at, explosionDistance, Random::Range(0.f, 360.f));
    if (hasCut) Blasts::LeaveSoot(at, explosionDistance, OpponentOf(playingSide));
    for (const auto& near : Physics::AllInCircle(at, checkAdjecentDistance, Layers::Mask({Layers::GooSplat})))
        if (auto goo = near ? near->Get<GooSplatPoint>() : nullptr; goo && goo->playingSide == playingSide)
            goo->SpawnExplosion();
    DestroyWithDelay(true);
}

void GooSplatPoint::DestroyWithDelay(bool spawnParticles) {
    if (std::exchange(isDestroyed, true)) return;
    const bool isFrozen = Object()->layer == Layers::GooSplat && Object()->tag == "Freeze";
    if (auto ice = isFrozen ? GetInParents<HexaArray>() : nullptr)
        ice->Explode(Object(), false, 0, Place().Position().XY());
    canInteractWithProjectile = false;
    Object()->SetParent(nullptr);
    if (spawnParticles)
        if (auto particles = ParticlesController::Instance())
            particles->PlayParticle(ParticleEnums::splashGooEffect, Place().Position());
    DestroyAfter(Ref<SceneObject>(Object()), 1);
}
