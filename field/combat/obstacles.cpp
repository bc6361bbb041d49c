#include "field/combat/obstacles.h"

#include <algorithm>

#include "engine/physics/physics.h"
#include "field/battle/items/goo_splat_point.h"
#include "field/battle/items/portal_spawnable.h"
#include "field/battle/items/shield_spawnable.h"
#include "field/battlefield/hexa_array.h"

bool Obstacles::StrikeShield(Vec2 at, float reach, PlayingSide shooter, float damage) {
    for (const auto& wall : Physics::AllInCircle(at, reach, Layers::Mask({Layers::Shield}))) {
        auto shield = wall->GetInParents<ShieldSpawnable>();
        if (!shield || shield->playingSide == shooter) continue;
        shield->ApplyDamage(damage);
        return true;
    }
    return false;
}

Ref<PortalSpawnable> Obstacles::FindPortal(Vec2 at, float reach, PlayingSide shooter) {
    for (const auto& ring : Physics::AllInCircle(at, reach, Layers::Mask({Layers::Portal})))
        if (auto portal = ring->GetInParents<PortalSpawnable>(); portal && portal->playingSide != shooter)
            return portal;
    return nullptr;
}

Obstacles::Burst Obstacles::BurstGoo(Vec2 at, float reach, const Burster& burster, bool onlyFirst) {
    Burst result = Burst::Nothing;
    for (const auto& hit : Physics::AllInCircle(at, reach, Layers::Mask({Layers::GooSplat}))) {
        if (!hit) continue;
        if (auto goo = hit->Get<GooSplatPoint>()) {
            if (goo->playingSide != burster.side) {
                goo->OnHitByProjectile();
                result = Burst::Goo;
            }
        } else if (auto ice = hit->GetInParents<HexaArray>(); ice && ice->playingSide == burster.side) {
            ice->Explode(burster.shot, burster.isHelper, burster.radiusPerLevel);
            result = std::max(result, Burst::Ice);
        }
        if (onlyFirst) break;
    }
    return result;
}

bool Obstacles::IsIceOf(PlayingSide side, Vec2 at, float reach) {
    return std::ranges::any_of(Physics::AllInCircle(at, reach, Layers::Mask({Layers::GooSplat})), [&](const auto& hit) {
        auto ice = hit->template GetInParents<HexaArray>();
        return ice && ice->playingSide == side;
    });
}
