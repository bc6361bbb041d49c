#include "field/combat/shots/ice_projectile.h"

#include "engine/draw/renderers.h"
#include "engine/math/angle.h"
#include "field/battlefield/map_controller.h"
#include "field/castle/castle_bottom.h"
#include "field/combat/shots/ice_block.h"
#include "player/catalogue/helper_item_so.h"

void IceProjectile::Dress(Ref<SpriteRenderer> picture) {
    iceBlockPrefab = SceneObject::Create("IceBlock", Object()->Parent());
    iceBlockPrefab->Add<IceBlock>();
    auto block = SceneObject::Create("Picture", iceBlockPrefab)->Add<SpriteRenderer>();
    block->SetSprite(Sprite::Find("projectiles/ice_block"));
    block->order = picture->order - 2;
    block->Place().SetLocalPosition({0, 0.6f});  // it stands on the ground
}

void IceProjectile::OnProjectileHit(bool hasHitcastle, bool isPortal) {
    if (!destroyed) PoisonCloud::Leave(iceBlockPrefab, *this, playingSide, hasHitcastle);
    Projectile::OnProjectileHit(hasHitcastle, isPortal);
}

// On its way to the left it is turned upside down.
void IceProjectile::MirrorVisual() {
    constexpr float toTheGround = 1.7f;
    if (!projectileVisual || playingSide == PlayingSide::Enemy) return;
    Transform& visual = projectileVisual->transform;
    visual.SetLocalScale(visual.LocalScale() * Vec3(1, -1, 1));
    visual.SetLocalPosition(visual.LocalPosition() - Vec3(0, toTheGround));
}

void IceProjectile::OnFrame() {
    if (!projectileData) return;
    if (isSlidingOnGround)
        Slide();
    else
        StayAboveGround();
    Projectile::OnFrame();
}

void IceProjectile::TriggerHit() {
    const bool isGround = std::ranges::any_of(hits, [](auto& hit) { return hit && hit->Object()->tag == "Terrain"; });
    if (!isGround || detectedHit) return;
    rb->SetVelocity({});
    rb->SetGravityScale(0);
    isSlidingOnGround = detectedHit = true;
    if (projectileVisual && projectileVisual->Parent()) projectileVisual->Parent()->transform.SetRotation({});
}

void IceProjectile::StayAboveGround() {
    auto map = MapController::Instance();
    const Vec3 at = Place().Position();
    float ground = 0;
    if (!map || !map->TryGetTerrainYAtX(at.x, ground) || at.y >= ground) return;
    Place().SetPosition({at.x, ground + groundYOffset});
    if (rb->Velocity().y < 0) rb->SetVelocity({rb->Velocity().x, 0});
}

void IceProjectile::Slide() {
    if (destroyed) return;
    if (!std::exchange(slideInit, true)) {
        slideElapsed = 0;
        slideDir = playingSide == PlayingSide::Player ? -1 : 1;
        rb->SetType(RigidBody::Type::Kinematic);
        rb->SetVelocity({});
        rb->SetGravityScale(0);
    }
    if (SlidesIntoCastle()) return;
    slideElapsed += Time::Delta();
    const bool isOnGround = FollowGround();
    if (isOnGround && slideElapsed < slideMaxDuration && slideSpeed > 0.05f) return;
    isSlidingOnGround = false;
    OnProjectileHit(true, false);
}

// A castle's foot hangs over the ground, as high as its wheels are.
bool IceProjectile::SlidesIntoCastle() {
    constexpr float ahead = 0.175f, highestFoot = 3;
    const Vec2 front = Place().Position().XY() + Vec2(slideDir * ahead, 0);
    for (const Physics::Hit& hit : Physics::RayAll(front, {0, 1}, highestFoot)) {
        auto bottom =
            hit.collider->Object()->tag == "CastleBottomPart" ? hit.collider->GetInParents<CastleBottom>() : nullptr;
        if (!bottom || bottom->playingSide != playingSide) continue;
        OnCastleBottomHit(hit.collider, OpponentOf(playingSide), false, 1);
        if (helperItemSO) bottom->SetSlowed(helperItemSO->baseStat + helperItemSO->statIncreasePerLevel * float(level));
        isSlidingOnGround = false;
        OnProjectileHit(true, false);
        return true;
    }
    return false;
}

bool IceProjectile::FollowGround() {
    const Vec2 at = Place().Position().XY();
    const Vec2 above(at.x + slideSpeed * Time::Delta() * slideDir, at.y + probeDown / 2);
    for (const Physics::Hit& hit : Physics::RayAll(above, {0, -1}, probeDown)) {
        if (hit.collider->Object()->tag != "Terrain") continue;
        Place().SetPosition(hit.point + Vec2(0, groundYOffset));
        if (alignToSlope) Place().SetAngle(ToDegrees(std::atan2(-slideDir * hit.normal.x, slideDir * hit.normal.y)));
        slideSpeed = std::max(slideSpeed - slideFriction * Time::Delta(), 0.f);
        return true;
    }
    return false;
}
