#include "devtools/heal_castle_controller.h"

#include "engine/destructible/destructible_sprite.h"
#include "engine/draw/camera.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"

void HealCastleController::OnFrame() {
    const auto camera = Camera::Main();
    if (!camera || !Input::IsPressed(Key('H'))) return;
    const Vec2 at = camera->ScreenToWorld(Input::Pointer());
    const auto hit = Physics::At(at, Layers::Mask({Layers::PlayerCastle, Layers::EnemyCastle}));
    if (auto walls = hit ? hit->GetInParents<DestructibleSprite>() : nullptr)
        walls->Press(desShape, at, {distance, distance}, Random::Range(0.f, 360.f), DestructibleSprite::Mode::Heal);
}
