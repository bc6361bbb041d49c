#include "devtools/terrain_deformer.h"

#include <limits>

#include "devtools/spline_repair.h"
#include "engine/base/log.h"
#include "engine/math/angle.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "field/battlefield/cratered_ground.h"
#include "field/battlefield/curve_tweaker.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/prop.h"

void TerrainDeformer::OnWoken() {
    if (!controller) controller = Get<SplineShape>();
    if (controller) return;
    Log::Error("TerrainDeformer on " + Object()->name + " finds no spline shape");
    SetEnabled(false);
}

void TerrainDeformer::Blast(Vec2 pos) {
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::terrainDestroyExplosion, pos);
    for (const auto& near : Physics::AllInCircle(pos, 3, Layers::All))
        if (near->Object()->tag == "Prop") Destroy(Ref<SceneObject>(near->Object()));

    const int nearest = controller ? FindClosestVertex(pos) : -1;
    if (nearest < 0) return;
    const Vec2 surface = WorldPoint(nearest), up = ComputeOutwardNormal(nearest);
    const Vec2 centre = surface + up * (radius * 0.35f);
    CarveNinePointValley(centre, radius);
    SpawnDecalAt(surface + up * (radius * 0.15f * 1.5f), up);
    HandlePropsInVicinity(centre);
}

Vec2 TerrainDeformer::WorldPoint(int point) const {
    return controller->Place().ToWorld(controller->line.Point(point).position).XY();
}

int TerrainDeformer::FindClosestVertex(Vec2 worldPos) const {
    int nearest = -1;
    float shortest = std::numeric_limits<float>::infinity();
    for (int i = 0; i < controller->line.Count(); ++i)
        if (const float distance = (WorldPoint(i) - worldPos).LengthSquared(); distance < shortest) {
            shortest = distance;
            nearest = i;
        }
    return nearest;
}

Vec2 TerrainDeformer::ComputeOutwardNormal(int point) const {
    const int last = controller->line.Count() - 1;
    const Vec2 along = (WorldPoint(std::min(point + 1, last)) - WorldPoint(std::max(point - 1, 0))).Normalized();
    if (along == Vec2()) return Vec2::Up();
    return along.x < 0 ? -along.Left() : along.Left();
}

// Works in the space of the line, which is neither turned nor scaled.
void TerrainDeformer::CarveNinePointValley(Vec2 centre, float r) {
    Spline& line = controller->line;
    const Vec2 middle = controller->Place().ToLocal(centre).XY();
    for (int i = line.Count() - 1; i >= 0; --i)
        if (std::abs(line.Point(i).position.x - middle.x) < r) line.Remove(i);
    int right = 0;
    while (right < line.Count() && line.Point(right).position.x < middle.x + r) ++right;
    if (right == 0 || right == line.Count()) return;

    auto way = [&](int from, int to) { return (line.Point(to).position - line.Point(from).position).XY(); };
    const Vec2 before = way(std::max(right - 2, 0), right - 1),
               after = way(right, std::min(right + 1, line.Count() - 1));
    const int inserted = InsertArc(middle, r, right);
    SplinePoint rim = line.Point(right);
    rim.left = before.Normalized() * (0.5f * std::min(before.Length(), r));
    rim.right = after.Normalized() * (0.5f * std::min(after.Length(), r));
    line.Set(right, rim);
    if (inserted > 0) {
        const int last = right + inserted - 1;
        SplineRepair::CullSpikesAndEscapes(line, right, last);
        SplineRepair::SoftenTinyFlatSegments(line, right, last);
        SplineRepair::CullSpikesAndEscapes(line, right, last);
        SplineRepair::Smooth3PointSpikes(line, right - 2, last + 2);
    }
    Rebuild();
}

// The lower half of a circle, but nowhere above the straight way from rim to rim. Gives how many points it has.
int TerrainDeformer::InsertArc(Vec2 centre, float r, int right) {
    constexpr float closest = 1e-4f;
    Spline& line = controller->line;
    const float step = Pi / float(std::max(1, interiorPoints) + 1);
    const float handle = 4 / 3.f * std::tan(step / 4) * r;
    const Vec2 start = line.Point(right - 1).position.XY(), end = line.Point(right).position.XY();
    Vec2 previous = start;
    int inserted = 0;
    for (int i = 1; i <= std::max(1, interiorPoints); ++i) {
        const float angle = Pi + float(i) * step;
        Vec2 point = centre + Vec2(std::cos(angle), std::sin(angle)) * r;
        point.y = std::min(point.y, Lerp(start.y, end.y, (point.x - start.x) / (end.x - start.x)));
        if ((point - previous).LengthSquared() < closest || (point - end).LengthSquared() < closest) continue;
        const Vec2 along = (point - centre).Normalized().Left() * handle;
        line.Insert(right + inserted, {point, SplinePoint::Tangents::Continuous, -along, along});
        previous = point;
        ++inserted;
    }
    return inserted;
}

void TerrainDeformer::Rebuild() {
    controller->Refresh();
    if (curveTweaker) curveTweaker->RefreshTerrain();
    if (auto ground = controller->GetInParents<CrateredGround>()) ground->Refresh();
}

void TerrainDeformer::SpawnDecalAt(Vec2 worldPos, Vec2 direction) {
    if (!decalPrefab) return;
    auto decal = Instantiate(decalPrefab, Vec3(worldPos, 3), {}, Object());
    decal->transform.SetUp(direction == Vec2() ? Vec2::Up() : direction);
    if (decalRandomScaleRange.x <= 0 || decalRandomScaleRange.y <= 0) return;
    const float scale = Random::Range(decalRandomScaleRange.x, decalRandomScaleRange.y);
    decal->transform.SetLocalScale({scale, scale, 1});
}

void TerrainDeformer::HandlePropsInVicinity(Vec2 pos) {
    Log::Info("HANDLE");
    for (const auto& near : Physics::AllInBox(pos, {4, 60}, 0, Layers::Mask({Layers::Props})))
        if (auto prop = near->Get<Prop>()) prop->DestoryIfNotTouchingGround();
}
