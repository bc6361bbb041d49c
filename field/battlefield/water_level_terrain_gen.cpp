/*
 * Raises a hill under each castle, lowers the sea bottom between and outside them along a curve,
 * and adds a noise ripple to every column.
 */
#include "field/battlefield/water_level_terrain_gen.h"

#include <cmath>
#include <numbers>

#include "engine/math/numbers.h"
#include "engine/math/perlin.h"
#include "engine/math/random.h"

void WaterLevelTerrainGen::GenerateTerrain(float /*hillSizeFactor*/) {
    if (!BeginGeneration()) return;
    islandMaxHeight += Random::Range(0.f, 2.f);
    opponentIslandMaxHeight += Random::Range(0.f, 2.f);
    Transform& player = mapData->castleSpawnPoints.at(0)->transform;
    // The castle moves before the islands are measured, so that its island goes with it.
    player.SetPosition(player.Position() - Vec3(Random::Range(0.f, 8.f), 0));

    struct Island {
        float left, width, height;
        float Right() const { return left + width; }
    };
    auto islandAt = [&](size_t castle, float width, float height) {
        float middle = mapData->castleSpawnPoints.at(castle)->transform.Position().x - Offset().x;
        return Island{middle - width / 2, width, height};
    };
    const Island own = islandAt(0, islandWidth, islandMaxHeight);
    const Island theirs = islandAt(1, opponentIslandWidth, opponentIslandMaxHeight);

    // Half a sine wave, zero at both shores: with flatTop 1 and width 10, a point 2.5 from the
    // left shore has 0.71 of the height. The max matters because rounding can make the sine
    // slightly negative at the right shore, and pow of that with a broken exponent is not a
    // number.
    auto hill = [&](const Island& island, float x) {
        float arc = std::sin((x - island.left) / island.width * std::numbers::pi_v<float>);
        return std::pow(std::max(arc, 0.f), flatTop) * island.height;
    };
    auto bottom = [&](float way) { return islandCurve.At(way) * oceanBottomHeight; };
    for (int i = 0; i <= maxX - minX; ++i) {
        float x = float(minX + i), y = 0;
        if (x >= own.left && x <= own.Right()) y = hill(own, x);
        if (x >= theirs.left && x <= theirs.Right()) y = hill(theirs, x);
        if (x >= own.Right() && x <= theirs.left) y = bottom((x - own.Right()) / (theirs.left - own.Right()));
        // Outside, the curve is read only up to its middle: 10 units from shore reads it at 0.25,
        // and from 20 units on it stays at 0.5.
        if (x <= own.left)
            y = bottom(std::clamp((own.left - x) / 40, 0.f, 0.5f));
        else if (x >= theirs.Right())
            y = bottom(std::clamp((x - theirs.Right()) / 40, 0.f, 0.5f));
        AddPoint(y + float(PerlinNoise(double(perlinNoiseScale) * (double(seed) + i))) * noiseSize);
    }
    FinishGeneration();
}
