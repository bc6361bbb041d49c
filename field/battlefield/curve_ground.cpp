#include "field/battlefield/curve_ground.h"

void CurveGround::GenerateTerrain() {
    if (!BeginGeneration()) return;
    spriteShape->Get<ProceduralTerrainGeneration>()->Generate();
    FinishGeneration();
}

void CurveGround::ShapeEarth() { spriteShape->Get<CurveTweaker>()->BuildGroundSpline(); }
