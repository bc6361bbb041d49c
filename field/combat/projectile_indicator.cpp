#include "field/combat/projectile_indicator.h"

#include <array>
#include <cmath>

#include "engine/destructible/destructible_renderer.h"
#include "engine/math/angle.h"
#include "engine/math/numbers.h"
#include "field/castle/damage/castle_desctructable.h"

namespace {

constexpr int sides = 28;
struct Ring {
    float radius, darkness;
};
constexpr std::array<Ring, 4> rings{{{0.36f, 0.4f}, {0.5f, 0.5f}, {0.62f, 0.24f}, {0.85f, 0}}};

bool Covers(const DestructibleSprite& walls, Vec2 place) {
    const Rect frame = walls.Frame();
    const Vec2 share = (walls.Place().ToLocal(place).XY() - frame.Min()) / frame.Size();
    const AlphaMask& mask = walls.Mask();
    const Vec2 pixels{float(walls.Colors()->width), float(walls.Colors()->height)};
    const Vec2 pixel = share * pixels / float(mask.Sharpness());
    return mask.IsSolid(int(std::floor(pixel.x)), int(std::floor(pixel.y)));
}

}  // namespace

void ProjectileIndicator::LieOn(const std::vector<Ref<CastleDesctructable>>& walls) {
    Mesh& mesh = soot->mesh;
    mesh.Clear();
    wall = nullptr;
    std::vector<bool> isOnWall;
    for (const Ring& ring : rings) {
        for (int side = 0; side < sides; ++side) {
            const float angle = 2 * Pi * float(side) / sides;
            const Vec2 corner = Vec2(std::cos(angle), std::sin(angle)) * ring.radius;
            const Vec2 place = soot->Place().ToWorld(corner).XY();
            auto below = std::ranges::find_if(
                walls, [&](const auto& piece) { return Covers(*piece->template Get<DestructibleSprite>(), place); });
            if (below != walls.end()) wall = (*below)->Get<DestructibleRenderer>();
            isOnWall.push_back(below != walls.end());
            mesh.vertices.push_back({corner, Color::Clear()});
        }
    }
    if (!wall) return mesh.Clear();
    for (int inner = 0; inner < int(rings.size() - 1) * sides; ++inner) {
        const int next = inner % sides == sides - 1 ? inner + 1 - sides : inner + 1;
        for (const auto& corners : {std::array{inner, inner + sides, next}, {next, inner + sides, next + sides}})
            if (std::ranges::all_of(corners, [&](int corner) { return isOnWall[size_t(corner)]; }))
                for (int corner : corners) mesh.indices.push_back(uint16_t(corner));
    }
    Draw();
}

void ProjectileIndicator::OnFrame() {
    if (wall && wall->color.a != shownAlpha) Draw();
}

void ProjectileIndicator::Draw() {
    const Color ash = Color::Hex(0x1B1226);
    shownAlpha = wall->color.a;
    const float alpha = Clamp01(1 - (1 - shownAlpha) * fadeSpeedMultiplier);
    auto& corners = soot->mesh.vertices;
    for (size_t i = 0; i < corners.size(); ++i) corners[i].color = ash.WithAlpha(rings[i / sides].darkness * alpha);
}
