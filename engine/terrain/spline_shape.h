#pragma once
#include <optional>

#include "engine/draw/renderer.h"
#include "engine/physics/collider.h"
#include "engine/shape/spline.h"
#include "engine/terrain/ground_profile.h"

// A piece of land with a smooth rim: an open line is the ridge of hills, with earth below
// it down to the floor; a closed one is an island. Whoever changes the line calls Refresh,
// or the two halves of it.
class SplineShape : public Renderer {
public:
    Spline line;
    GroundProfile profile;
    float floor = -30;  // where the earth of an open line ends
    float top = 0;      // from where the layers in the earth of a closed one are counted
    // How burnt its surface is at each point of a line that runs to the right, from 0 to 1.
    std::vector<float> soot;

    void Refresh() {
        RebuildShape();
        BakeCollider();
    }
    void RebuildShape();
    void BakeCollider();

    struct Surface {
        Vec2 point, normal;
    };
    // The point of the drawn curve nearest to one in the world, with its true normal; none if it isn't that near.
    std::optional<Surface> SurfaceNear(Vec2 worldPoint, float distance) const;
    Rect LocalBounds() const;
    float SootAt(float x) const;  // x lies on the line

protected:
    const Mesh& Shape() override { return mesh; }

private:
    void AddBand(const GroundProfile::Band& band, bool isCounterClockwise);

    std::vector<Vec2> points, normals;  // the line as it is drawn
    std::vector<float> burnt;           // the soot of each of its points
    Mesh mesh;
};

// Makes the SplineShape on the same object solid. Rays that hit it are told the true curve
// and its normal, not the small straight pieces it is made of: wheels tilt by them.
class SplineCollider : public Collider {
public:
    void Bake(const Spline& line, float floor, float tolerance);
    void RefineHit(Vec2& point, Vec2& normal) const override;

private:
    std::vector<std::vector<Vec2>> baked;  // the line of each part, to leave alone what has not changed
};
