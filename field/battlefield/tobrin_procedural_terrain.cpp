#include "field/battlefield/tobrin_procedural_terrain.h"

#include "engine/math/perlin.h"

Ref<TobrinProceduralTerrain> TobrinProceduralTerrain::Instance;

void TobrinProceduralTerrain::GenerateTerrain(float hillSizeFactor, bool isTower) {
    if (!BeginGeneration()) return;
    float left = 0, right = 0;
    isTower = isTower && towerBounds.size() == 2;
    if (isTower) {
        left = towerBounds[0]->transform.Position().x;
        right = towerBounds[1]->transform.Position().x;
    }
    float plateau = 0;
    for (int i = 0; i <= maxX - minX; ++i) {
        // Seeds are large: single precision would make stairs of the hills.
        double place = double(seed) + i;
        double noise =
            PerlinNoise(-double(basePerlinNoiseScale) * place) * PerlinNoise(double(perlinNoiseScale) * place);
        float y = minY + float(noise) * hillSize * hillSizeFactor;
        float worldX = Offset().x + float(minX + i);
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
