#pragma once
#include <cstdint>
#include <initializer_list>
#include <string_view>

// The layers that scene objects lie on. They decide who collides with whom and what a query
// finds. A mask is a set of them.
using LayerMask = uint32_t;

namespace Layers {

enum Layer : int {
    Default,
    PlayerCastle,
    EnemyCastle,
    Player,
    Enemy,
    Projectile,  // lies in no castle's mask: a shot must not find itself
    ProjectileDestroy,
    PowerUp,
    Shield,
    Portal,
    GooSplat,
    Debris,
    Props,
    Ground,
    TapMarker,
    Background,
    IgnoreRaycast,
    CastleUpgradeData,  // marks the level of a castle's block; only who asks for it finds it
    Capture = 31,
};

// Of the layer with this name, or -1.
int Index(std::string_view name);

constexpr LayerMask Mask(std::initializer_list<int> layers) {
    LayerMask mask = 0;
    for (int layer : layers) mask |= LayerMask(1) << layer;
    return mask;
}

constexpr LayerMask All = ~LayerMask(0);
// What a query finds that doesn't name its layers.
constexpr LayerMask Usual = All & ~Mask({IgnoreRaycast, CastleUpgradeData});

}  // namespace Layers
