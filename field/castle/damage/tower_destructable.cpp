/*
 * Lets a piece of the tower fall once it no longer reaches below the tower's foot. The whole tower
 * counts its pixels at the start; a piece that breaks off decides one frame later, and each change
 * to the sprite makes a standing piece decide again. A falling piece is pushed, may shatter, then
 * fades and is destroyed.
 */
#include "field/castle/damage/tower_destructable.h"

#include <algorithm>

#include "engine/destructible/destructible_renderer.h"
#include "engine/destructible/destructible_sprite.h"
#include "engine/math/random.h"
#include "engine/motion/tween.h"
#include "engine/physics/layers.h"
#include "engine/physics/rigid_body.h"
#include "field/castle/damage/tower_generator.h"

int TowerDestructable::GetPixelsCount() const { return Get<DestructibleSprite>()->SolidCount(); }

void TowerDestructable::OnWoken() { Get<DestructibleSprite>()->changed.Add(this, &TowerDestructable::Decide); }

void TowerDestructable::OnStarted() {
    if (isWhole)
        fullPixelCount = GetPixelsCount();
    else
        Start(DecideNextFrame());
    isWhole = false;
}

Routine TowerDestructable::DecideNextFrame() {
    co_await NextFrame();
    if (std::exchange(isFalling, false))
        Fall();  // a shard of a piece that fell
    else
        Decide();
}

void TowerDestructable::Decide(PixelRect) {
    if (!isFalling && !Stands()) Fall();
}

bool TowerDestructable::Stands() const {
    auto tower = GetInParents<TowerGenerator>();
    if (!tower || !Get<PolygonCollider>()) return false;
    const Transform& foot = tower->bottomPoint->transform;
    // Measures the lowest corner of the bounds along the foot's own up direction; below zero it
    // reaches under the foot and stands, while exactly level with it the piece falls.
    return Dot(foot.Up().XY(), Get<PolygonCollider>()->Bounds().Min() - foot.Position().XY()) < 0;
}

void TowerDestructable::Fall() {
    // Read before the type is set below: a body that is already dynamic came from a falling piece,
    // and must not shatter once more.
    const bool isShard = Get<RigidBody>()->GetType() == RigidBody::Type::Dynamic;
    isFalling = true;
    Object()->SetLayerOfTree(Layers::IgnoreRaycast);
    Get<RigidBody>()->SetType(RigidBody::Type::Dynamic);
    const Vec2 way = (Get<PolygonCollider>()->Bounds().Centre() - Place().Position().XY()).Normalized();
    Get<RigidBody>()->Push({way.x > 0 ? 0.4f : -0.4f, 2 * way.y});
    const int pixels = GetPixelsCount();
    // Only pieces of more than a twentieth of the tower shatter: of 10000 pixels, 501 are enough
    // and 500 are not.
    if (!isShard && pixels * 20 > fullPixelCount)
        Get<DestructibleSprite>()->Shatter(std::min(pixels / 5, 4), uint32_t(pixels));
    After(Random::ForTheEye().Range(1.5f, 2.f), [this] {
        Tweens::To(Get<DestructibleRenderer>(), &DestructibleRenderer::color, Color::Clear(), 0.5f);
        DestroyAfter(Object(), 0.5);
    });
}
