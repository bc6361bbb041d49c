/*
 * Builds hills column by column from the product of two noise waves, softens them in the castle
 * ground and lays a plateau between the tower bounds.
 */
#include "field/battlefield/tobrin_procedural_terrain.h"

#include "engine/math/perlin.h"

Ref<TobrinProceduralTerrain> TobrinProceduralTerrain::Instance;

float TobrinProceduralTerrain::HillHeight(int place) const {
    // Seeds are large: single precision would make stairs of the hills.
    const double x = double(seed) + place;
    return float(PerlinNoise(-double(basePerlinNoiseScale) * x) * PerlinNoise(double(perlinNoiseScale) * x)) * hillSize;
}

void TobrinProceduralTerrain::GenerateTerrain(float hillSizeFactor, bool isTower) {
    if (!BeginGeneration()) return;
    float left = 0, right = 0;
    isTower = isTower && towerBounds.size() == 2;
    if (isTower) {
        left = towerBounds[0]->transform.Position().x;
        right = towerBounds[1]->transform.Position().x;
    }
    constexpr float gentleness = 0.6f;
    float plateau = 0, lift = 0;
    for (int i = 0; i <= maxX - minX; ++i) {
        const float worldX = Offset().x + float(minX + i), fromMiddle = std::abs(worldX);
        const float hill = HillHeight(i) * hillSizeFactor;
        // Takes back 0.6 of each step, so a climb of 1 becomes 0.4. The sum stays in lift, so the
        // hills beyond join on without a jump.
        if (fromMiddle > castleGround.x && fromMiddle < castleGround.y)
            lift -= gentleness * (hill - HillHeight(i - 1) * hillSizeFactor);
        float y = minY + hill + lift;
        // The plateau keeps the height of the last column before it, which is why the first column
        // can't be part of it.
        if (isTower && i >= 1 && worldX >= left && worldX <= right) {
            y = plateau;
            if (towerObj) towerObj->transform.SetPosition({(left + right) / 2, plateau + Offset().y + 2.4f});
        } else {
            plateau = y;
        }
        AddPoint(y);
    }
    FinishGeneration();
}
