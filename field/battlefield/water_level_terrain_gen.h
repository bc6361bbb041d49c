#pragma once
#include "engine/math/curve.h"
#include "field/battlefield/cratered_ground.h"
#include "field/battlefield/map_data.h"

// Two islands, one under each castle, with the sea between and around them.
class WaterLevelTerrainGen : public CrateredGround {
public:
    // Set by the scene.
    float basePerlinNoiseScale = 0;
    float perlinNoiseScale = 0.137f;  // of the ripple over everything
    Ref<MapData> mapData;
    float islandWidth = 10, islandMaxHeight = 10;
    float opponentIslandWidth = 10, opponentIslandMaxHeight = 10;
    float flatTop = 1;  // below 1 the tops are flat, above 1 they are sharp
    Curve islandCurve;  // the bottom of the sea from one shore to the other
    float oceanBottomHeight = -6;
    float noiseSize = 0.5f;
    float shoreY = 0;  // of the water's surface

    // The factor has no meaning here.
    void GenerateTerrain(float hillSizeFactor);

protected:
    Vec2 DecalOffset() const override { return Place().Position().XY(); }
};
