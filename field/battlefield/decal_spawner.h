#pragma once
#include "engine/object/scene_object.h"
#include "engine/terrain/spline_shape.h"

// Lets cracks run from the surface into the ground, for a moment.
class DecalSpawner : public Component {
public:
    Ref<SceneObject> crackPrefab, crackParent;
    float verticalBlend = 0.25f;  // 0: at right angles to the surface, 1: straight down
    float randomJitterDeg = 5;
    float life = 3;
    float startOffset = 0.12f;  // above the surface

    void SpawnCracksPerVertex(Ref<SplineShape> ctrl, int firstIdx, int lastIdx);
    // Into the ground at this point of its line.
    static Vec2 GetVertexNormal(Ref<SplineShape> ctrl, int i);

private:
    void OpenAndClose(const Ref<SceneObject>& crack) const;
};
