#include "field/combat/projectile_indicator.h"

#include "engine/destructible/destructible_renderer.h"
#include "engine/math/numbers.h"
#include "field/castle/damage/castle_desctructable.h"

namespace {

constexpr int cells = 12;  // along each side of the patch
constexpr float reach = 0.85f;

// The hole, half as large as the blast, is dark to its rim. From there it gets lighter.
float DarknessAt(float distance) {
    const float near = Clamp01(Remap(distance, reach, 0.45f, 0, 1));
    return 0.35f * near * near;
}

}  // namespace

void ProjectileIndicator::LieOn(const std::vector<Ref<CastleDesctructable>>& walls) {
    wall = nullptr;
    for (const auto& piece : walls) {
        if (!Spread(*piece->Get<DestructibleSprite>())) continue;
        wall = piece->Get<DestructibleRenderer>();
        // What is cut out of the wall's picture is cut out of the soot.
        soot->material = wall->material;
        soot->texture = wall->Picture();
        soot->Overrides().TakeValuesOf(wall->Overrides());
        return Draw();
    }
    soot->mesh.Clear();
}

bool ProjectileIndicator::Spread(const DestructibleSprite& walls) {
    const Vec2 middle = walls.Place().ToLocal(Place().Position()).XY();
    const float radius = (walls.Place().ToLocal(Place().ToWorld({reach, 0})).XY() - middle).Length();
    const Rect frame = walls.Frame();
    const Vec2 low = frame.Nearest(middle - Vec2(radius, radius)), high = frame.Nearest(middle + Vec2(radius, radius));
    const AlphaMask& mask = walls.Mask();
    const Vec2 pixels = Vec2(float(walls.Colors()->width), float(walls.Colors()->height)) / float(mask.Sharpness());

    Mesh& mesh = soot->mesh;
    mesh.Clear();
    bool isOnWall = false;
    for (int row = 0; row <= cells; ++row) {
        for (int column = 0; column <= cells; ++column) {
            const Vec2 at = low + (high - low) * Vec2(float(column), float(row)) / cells;
            const Vec2 share = (at - frame.Min()) / frame.Size();
            const Vec3 corner = Place().ToLocal(walls.Place().ToWorld(at));
            isOnWall |= corner.XY().Length() < reach && mask.IsSolid(int(share.x * pixels.x), int(share.y * pixels.y));
            mesh.vertices.push_back({corner, Color::Clear(), {Vec4{share.x, 1 - share.y, 0, 0}}});
            if (row == cells || column == cells) continue;
            const int first = row * (cells + 1) + column, above = first + cells + 1;
            for (int index : {first, above, above + 1, first, above + 1, first + 1})
                mesh.indices.push_back(uint16_t(index));
        }
    }
    return isOnWall;
}

void ProjectileIndicator::OnFrame() {
    if (wall && wall->color.a != shownAlpha) Draw();
}

void ProjectileIndicator::Draw() {
    const Color ash = Color::Hex(0x1B1226);
    shownAlpha = wall->color.a;
    const float alpha = Clamp01(1 - (1 - shownAlpha) * fadeSpeedMultiplier);
    for (Vertex& corner : soot->mesh.vertices)
        corner.color = ash.WithAlpha(DarknessAt(corner.position.XY().Length()) * alpha);
}
