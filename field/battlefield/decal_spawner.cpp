/*
 * Sets cracks along a stretch of a terrain line, each pointing into the ground, and lets them
 * grow, stay and shrink within their life.
 */
#include "field/battlefield/decal_spawner.h"

#include "engine/math/direction.h"
#include "engine/math/random.h"
#include "engine/motion/sequence.h"
#include "engine/motion/transform_tweens.h"

Vec2 DecalSpawner::GetVertexNormal(Ref<SplineShape> ctrl, int i) {
    auto at = [&](int index) {
        int last = ctrl->line.Count() - 1;
        return ctrl->Place().ToWorld(ctrl->line.Point(std::clamp(index, 0, last)).position).XY();
    };
    Vec2 here = at(i), in = (here - at(i - 1)).Normalized(), out = (at(i + 1) - here).Normalized();
    Vec2 along = (in + out).Normalized();
    // At either end the missing neighbour is the point itself, so only the other direction counts.
    // Where the line doubles back the two cancel out and the incoming one is taken.
    if (along.LengthSquared() < 1e-10f) along = in.LengthSquared() < 1e-10f ? out : in;
    // The sign of x picks the side, so the result points down whichever way the line runs.
    return (along.x > 0 ? -along.Left() : along.Left()).Normalized();
}

void DecalSpawner::SpawnCracksPerVertex(Ref<SplineShape> ctrl, int firstIdx, int lastIdx) {
    for (int i = firstIdx; i <= lastIdx; ++i) {
        Vec2 normal = GetVertexNormal(ctrl, i);
        Vec2 inwards = Lerp(normal, Vec2(0, -1), verticalBlend).Normalized();
        Vec3 point = ctrl->Place().ToWorld(ctrl->line.Point(i).position);
        auto crack = Instantiate(crackPrefab, point - Vec3(normal * startOffset), {}, crackParent);
        crack->transform.SetRight(Turned(inwards, Random::ForTheEye().Range(-randomJitterDeg, randomJitterDeg)));
        OpenAndClose(crack);
        DestroyAfter(crack, life);
    }
}

void DecalSpawner::OpenAndClose(const Ref<SceneObject>& crack) const {
    constexpr float opening = 0.12f, closing = 0.6f;
    crack->transform.SetLocalScale({0, 1, 1});
    // A life of 3 gives 0.12 opening, 2.28 waiting and 0.6 closing; it has to be at least 0.72.
    Sequence(crack)
        .Append(Tweens::Scale(crack, Vec3::One(), opening))
        .Wait(life - opening - closing)
        .Append(Tweens::Scale(crack, {1, 0, 1}, closing));
}
