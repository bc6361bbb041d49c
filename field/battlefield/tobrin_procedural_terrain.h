#pragma once
#include "field/battlefield/cratered_ground.h"

// Rolling hills, with a plateau for the middle tower where there is one.
class TobrinProceduralTerrain : public CrateredGround {
public:
    static Ref<TobrinProceduralTerrain> Instance;  // the one made last

    // Set by the scene.
    float minY = -2.5f;
    float basePerlinNoiseScale = 0.043f, perlinNoiseScale = 0.137f;  // never whole numbers: noise is flat there
    float hillSize = 3;
    std::vector<Ref<SceneObject>> towerBounds;  // the left and the right end of the plateau
    Ref<SceneObject> towerObj;
    Vec2 castleGround;  // where castles come to stand on either side of the middle: the hills are gentler there

    void GenerateTerrain(float hillSizeFactor, bool isTower);

    void OnWoken() override { Instance = this; }

protected:
    void OnCrater() override { reshaped(); }

private:
    float HillHeight(int place) const;
};
