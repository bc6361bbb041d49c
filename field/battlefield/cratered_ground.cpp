#include "field/battlefield/cratered_ground.h"

#include <cmath>
#include <limits>

#include "engine/base/log.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"
#include "field/battlefield/decal_spawner.h"
#include "field/battlefield/particles_controller.h"
#include "field/battlefield/prop.h"

namespace {

constexpr float bodyBelowLine = 0.25f;
constexpr float bodyDepth = 30;

}  // namespace

Vec2 CrateredGround::Offset() const { return spriteShape->Place().LocalPosition().XY(); }

bool CrateredGround::BeginGeneration() {
    if (!spriteShape || !bottomSpriteShape) {
        Log::Error("Please assign the sprite shape controllers of " + Object()->name);
        return false;
    }
    if (useRandomSeed) {
        seed = Random::Range(0, 9999999);
        useRandomSeed = false;
    }
    spriteShape->line.Clear();
    spriteShape->soot.clear();
    spriteShape->line.isClosed = false;
    return true;
}

void CrateredGround::AddPoint(float y) {
    spriteShape->line.Add({Vec2(float(minX + spriteShape->line.Count()), y), SplinePoint::Tangents::Continuous});
}

void CrateredGround::FinishGeneration() {
    const Spline& line = spriteShape->line;
    highestY = -9999;
    lowestY = 9999;
    for (int i = 0; i < line.Count(); ++i) {
        const float y = line.Point(i).position.y - Offset().y;
        highestY = std::max(highestY, y);
        lowestY = std::min(lowestY, y);
    }
    RecomputeTangentsFromCurrent();
    uncut = line.Flatten(0.03f);
    Refresh();
}

void CrateredGround::Refresh() {
    spriteShape->Refresh();
    ShapeEarth();
    if (craterWalls) ShowCraterWalls();
}

void CrateredGround::ShapeEarth() {
    const Spline& line = spriteShape->line;
    Spline& earth = bottomSpriteShape->line;
    earth.Clear();
    earth.Add({line.Point(0).position - Vec3(0, bodyDepth)});
    for (int i = 0; i < line.Count(); ++i) earth.Add({line.Point(i).position - Vec3(0, bodyBelowLine)});
    earth.Add({line.Point(line.Count() - 1).position - Vec3(0, bodyDepth)});
    bottomSpriteShape->Refresh();
}

// Between the former surface and the ground that is left. Its shader wants to know the depth, and to smooth the edge.
void CrateredGround::ShowCraterWalls() {
    constexpr float rim = 0.09f, hidden = 0.6f;  // below the edge of what lies in front
    const Color ink = Color::Hex(0x2B2140), earth = bottomSpriteShape->profile.earth;
    const Color dark{earth.r * 0.62f, earth.g * 0.6f, earth.b * 0.66f};
    const Spline& line = spriteShape->line;
    Mesh& mesh = craterWalls->mesh;
    mesh.Clear();
    auto add = [&](Vec2 left, Vec2 right, float from, float toLeft, float toRight, Color32 color) {
        for (auto [top, to] : {std::pair(left, toLeft), std::pair(right, toRight)}) {
            mesh.vertices.push_back({top - Vec2(0, from), color, {Vec4{0.5f, 0.5f, 0, 0}, Vec4{top.x, from, 0, 1}}});
            mesh.vertices.push_back({top - Vec2(0, to), color, {Vec4{0.5f, 0.5f, 0, 0}, Vec4{top.x, to, 0, 1}}});
        }
        auto end = int(mesh.vertices.size());
        for (int back : {4, 3, 2, 3, 2, 1}) mesh.indices.push_back(uint16_t(end - back));
    };
    for (size_t i = 0; i + 1 < uncut.size(); ++i) {
        Vec2 left = uncut[i], right = uncut[i + 1];
        float depthLeft = left.y - line.HeightAt(left.x), depthRight = right.y - line.HeightAt(right.x);
        if (std::max(depthLeft, depthRight) < 0.1f) continue;
        add(left, right, 0, std::max(depthLeft, 0.f) + hidden, std::max(depthRight, 0.f) + hidden, dark);
        add(left, right, 0, rim, rim, ink);
    }
}

void CrateredGround::ProjectileTerrainHit(Vec2 pos, float projectileExplosionRadius) {
    BlastOffProps(pos);
    if (spriteShape) ProjectileHit(pos.x - Offset().x, projectileExplosionRadius);
    Crack(pos);
}

void CrateredGround::Crack(Vec2 pos) {
    constexpr float reach = 1.6f;
    if (!cracks || !spriteShape || spriteShape->line.Count() == 0) return;
    const float middle = pos.x - Offset().x - spriteShape->line.Point(0).position.x;
    cracks->SpawnCracksPerVertex(spriteShape, std::max(int(std::ceil(middle - reach)), 0),
                                 std::min(int(middle + reach), spriteShape->line.Count() - 1));
}

void CrateredGround::BlastOffProps(Vec2 pos) {
    for (const Ref<Collider>& near : Physics::AllInCircle(pos, propClearRadius, Layers::All))
        if (near && near->Object()->tag == "Prop" && !near->Get<PropBlastOff>())
            near->Object()->Add<PropBlastOff>()->Init(pos);
}

void CrateredGround::ProjectileHit(float xPosition, float projectileExplosionRadius) {
    if (!spriteShape || !bottomSpriteShape || spriteShape->line.Count() == 0) return;
    spriteShape->soot.resize(size_t(spriteShape->line.Count()));
    float nearest = std::numeric_limits<float>::infinity();
    Vec2 centre;
    for (int i = 0; i < spriteShape->line.Count(); ++i) {
        SplinePoint point = spriteShape->line.Point(i);
        float distance = std::abs(point.position.x - xPosition);
        if (distance > craterRadius) continue;
        float t = Clamp01(distance / craterRadius), edge = t * t * (3 - 2 * t);
        point.position.y = std::max(point.position.y - (1 - edge) * craterDepth, minYClamp);
        spriteShape->line.Set(i, point);
        float& soot = spriteShape->soot[size_t(i)];
        soot = std::max(soot, 1 - edge * 0.8f);
        if (distance < nearest) {
            nearest = distance;
            centre = point.position.XY();
        }
    }
    if (std::isinf(nearest)) return;

    Vec2 blast = centre + Offset() + Vec2(0, 1);
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::terrainDestroyExplosion, blast);
    SpawnRandomExplosionDecal(blast + DecalOffset(), projectileExplosionRadius);
    RecomputeTangentsFromCurrent();
    Refresh();
    OnCrater();
}

void CrateredGround::SpawnRandomExplosionDecal(Vec2 pos, float explosionRadius) {
    if (explosionDecals.empty()) return;
    Ref<SceneObject> original = GetRandom(explosionDecals, Random::ForTheEye());
    Ref<SceneObject> decal = Instantiate(original, pos);
    float scale = Remap(explosionRadius, 2, 5, 0.5f, 0.85f);
    decal->transform.SetLocalScale({scale, scale, scale});
    decal->transform.SetAngle(float(Random::ForTheEye().Range(0, 360)));
    decal->SetParent(explosionDecalsHolder);
}

void CrateredGround::RecomputeTangentsFromCurrent() {
    Spline& line = spriteShape->line;
    int last = line.Count() - 1;
    for (int i = 0; i <= last; ++i) {
        SplinePoint point = line.Point(i);
        Vec3 before = line.Point(std::max(i - 1, 0)).position, after = line.Point(std::min(i + 1, last)).position;
        Vec2 tangent = (after - before).XY() / (i == 0 || i == last ? 1.f : 2.f) * handleScale;
        point.mode = SplinePoint::Tangents::Continuous;
        point.left = -tangent;
        point.right = tangent;
        line.Set(i, point);
    }
}
