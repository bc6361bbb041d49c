#pragma once
#include "field/battlefield/cratered_ground.h"
#include "field/battlefield/procedural_terrain_generation.h"

// Wide, soft land that was drawn as a curve. Its line and its earth are made by the generator on the line.
class CurveGround : public CrateredGround {
public:
    void GenerateTerrain();

protected:
    void ShapeEarth() override;
    void OnCrater() override { reshaped(); }
};
