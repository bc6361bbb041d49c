#include "devtools/heal_castle_controller.h"

#include "engine/destructible/destructible_sprite.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"

void HealCastleController::Heal(Vec2 at) {
    const auto hit = Physics::At(at, Layers::Mask({Layers::PlayerCastle, Layers::EnemyCastle}));
    if (auto walls = hit ? hit->GetInParents<DestructibleSprite>() : nullptr)
        walls->Press(desShape, at, {distance, distance}, Random::Range(0.f, 360.f), DestructibleSprite::Mode::Heal);
}
