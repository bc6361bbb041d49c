#pragma once
#include "engine/terrain/spline_shape.h"

class CurveTweaker;

// Tries out another shape of crater on the ground line that it is put on: a round valley, with points of its own.
class TerrainDeformer : public Component {
public:
    Ref<SplineShape> controller;  // the one on the same object when unset
    float radius = 1.5f;
    int interiorPoints = 3;          // between the rims
    Ref<CurveTweaker> curveTweaker;  // shapes the ground anew after each valley; may be missing
    Ref<SceneObject> decalPrefab;
    Vec2 decalRandomScaleRange{0.9f, 1.1f};

    void Blast(Vec2 pos);
    void CarveNinePointValley(Vec2 centre, float r);

    void OnWoken() override;

private:
    int FindClosestVertex(Vec2 worldPos) const;  // -1 without points
    Vec2 ComputeOutwardNormal(int point) const;
    Vec2 WorldPoint(int point) const;
    int InsertArc(Vec2 centre, float r, int right);
    void Rebuild();
    void SpawnDecalAt(Vec2 worldPos, Vec2 direction);
    static void HandlePropsInVicinity(Vec2 pos);
};
