/*
 * Makes a height curve out of layered noise and has the CurveTweaker beside it build the ground
 * from that. Generate repeats this with new seeds until the outline passes
 * GroundPolygonSelfIntersects. The seed alone decides where on the noise the curve begins, so with
 * unchanged settings a kept seed brings back the same curve.
 */
#include "field/battlefield/procedural_terrain_generation.h"

#include <algorithm>
#include <limits>

#include "engine/base/log.h"
#include "engine/math/perlin.h"
#include "engine/math/random.h"

namespace {

struct Edge {
    Vec2 from, to;

    // The sign tells the side. The size is the distance times the edge's length, so eps is no
    // plain distance in Touches.
    float SideOf(Vec2 point) const { return Cross(point - from, to - from); }
    bool IsInBox(Vec2 point, float eps) const {
        return point.x >= std::min(from.x, to.x) - eps && point.x <= std::max(from.x, to.x) + eps &&
               point.y >= std::min(from.y, to.y) - eps && point.y <= std::max(from.y, to.y) + eps;
    }
    bool Touches(Vec2 point, float eps) const { return std::abs(SideOf(point)) <= eps && IsInBox(point, eps); }
};

bool Meet(const Edge& a, const Edge& b, float eps) {
    // They cross when each edge has the other's ends on opposite sides. For (0,0)-(2,0) and
    // (1,-1)-(1,1) both products are 2 * -2 = -4.
    if (a.SideOf(b.from) * a.SideOf(b.to) < -eps && b.SideOf(a.from) * b.SideOf(a.to) < -eps) return true;
    // An end that lies on the other edge makes a product near 0, which the test above misses.
    return a.Touches(b.from, eps) || a.Touches(b.to, eps) || b.Touches(a.from, eps) || b.Touches(a.to, eps);
}

}  // namespace

void ProceduralTerrainGeneration::Generate() {
    auto tweaker = Get<CurveTweaker>();
    if (!tweaker) {
        Log::Error("Missing CurveTweaker");
        return;
    }
    for (int attempt = 0; attempt < maxSeedAttempts; ++attempt) {
        ChooseSeed();
        tweaker->heightCurve = BuildNoiseCurve();
        // The curve already holds the full heights, from baseAmplitude.
        tweaker->amplitude = 1;
        tweaker->BuildSpline();
        tweaker->GenerateTerrain();
        // A failed seed is not kept. If every attempt fails, the ground of the last one stays.
        if (GroundPolygonSelfIntersects(tweaker->groundController->line, eps)) continue;
        if (shouldBeSavingSeeds && std::ranges::find(savedSeeds, seed) == savedSeeds.end()) savedSeeds.push_back(seed);
        return;
    }
}

void ProceduralTerrainGeneration::ChooseSeed() {
    const int kept = int(savedSeeds.size());
    if (useSavedSeeds && kept > 0) {
        // Starting from -1, the first pick in order is 0, and after the last seed it begins anew.
        currentSeedIndex = sequentialPick ? (currentSeedIndex + 1) % kept : Random::Range(0, kept);
        seed = savedSeeds[size_t(currentSeedIndex)];
    } else {
        currentSeedIndex = -1;
        seed = Random::Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
    }
}

void ProceduralTerrainGeneration::DropCurrentSeed() {
    const auto dropped = std::ranges::find(savedSeeds, seed);
    if (dropped == savedSeeds.end()) return;
    // Steps back so that the next pick isn't skipped: dropping index 2 while at 2 leaves 1, and
    // the next pick is 2, the seed that followed.
    if (sequentialPick && dropped - savedSeeds.begin() <= currentSeedIndex) --currentSeedIndex;
    savedSeeds.erase(dropped);
}

Curve ProceduralTerrainGeneration::BuildNoiseCurve() const {
    const double length = double(Get<CurveTweaker>()->totalLength);
    const int offset = RandomSource(uint64_t(seed)).Next(-100000, 100000);
    std::vector<Vec2> points;
    // Both ends are included: 32 key frames give 33 points from 0 to 1. keyFrames must not be 0,
    // as it divides.
    for (int i = 0; i <= keyFrames; ++i) {
        const double way = double(i) / keyFrames;
        points.push_back({float(way), float(FractalPerlin(way * length + offset))});
    }
    return Curve::Through(points);
}

double ProceduralTerrainGeneration::FractalPerlin(double x) const {
    double sum = 0, height = double(baseAmplitude), density = double(baseFrequency);
    for (int octave = 0; octave < std::max(octaves, 1); ++octave) {
        // Noise from 0 to 1 becomes -1 to 1, so hills and dips balance. The default four octaves
        // have heights 1, 0.5, 0.25 and 0.125, at most 1.875 together.
        sum += height * (2 * PerlinNoise(density * x, 0) - 1);
        height *= double(persistence);
        density *= double(lacunarity);
    }
    return sum;
}

// Every edge of the ring against all that aren't its neighbours.
bool ProceduralTerrainGeneration::GroundPolygonSelfIntersects(const Spline& outline, float eps) {
    const int count = outline.Count();
    // Too few points count as a failure, so Generate tries another seed.
    if (count < 4) return true;
    auto edge = [&](int i) {
        // The last point joins the first. Edges are straight lines between the points, whatever
        // the spline does between them.
        return Edge{outline.Point(i).position.XY(), outline.Point((i + 1) % count).position.XY()};
    };
    for (int i = 0; i < count; ++i)
        for (int j = i + 2; j < count; ++j)
            if (!(i == 0 && j == count - 1) && Meet(edge(i), edge(j), eps)) return true;
    return false;
}
