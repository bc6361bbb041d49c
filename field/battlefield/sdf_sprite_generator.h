#pragma once
#include <vector>

#include "engine/draw/goo_renderer.h"
#include "engine/object/scene_object.h"

// A soft shape around a few points: a puddle of goo, or a string of it that runs through them.
class SDFSpriteGenerator_SR : public Component {
public:
    enum class FillMode { LoopSpline, MetaballPuddle };

    FillMode mode = FillMode::MetaballPuddle;
    std::vector<Vec2> controlPoints{{-0.5f, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {-0.5f, 0.5f}};  // from its object
    Ref<SceneObject> pointsParent;    // gives the points by its children, when set
    bool sortChildrenByAngle = true;  // around their middle
    float tension = 0.5f;
    int samplesPerSegment = 12;
    bool closed = true;
    bool autoRadiusFromSpacing = true;
    float pointRadius = 0.3f;

    void OnLateFrame() override { Generate(); }
    void Generate();

    // So that neighbours flow together.
    static float EstimateRadiusFromSpacing(const std::vector<Vec2>& points);
    // From b to c; the outer points say how it bends.
    static Vec2 CatmullRom(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t, float tension);

private:
    void RefreshPointsFromChildren();
    std::vector<Vec2> PointsOfCurve() const;
};
