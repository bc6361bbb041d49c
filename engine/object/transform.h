#pragma once
#include <utility>
#include <vector>

#include "engine/math/quaternion.h"
#include "engine/math/vector.h"

class SceneObject;

// Where a scene object is, how it is turned and how large: its own values relative to its
// parent, and the place in the world that follows from them. Negative scales mirror the
// object with all below it.
class Transform {
public:
    Vec3 LocalPosition() const { return localPosition; }
    void SetLocalPosition(Vec3 position);
    Quaternion LocalRotation() const { return localRotation; }
    void SetLocalRotation(Quaternion rotation);
    float LocalAngle() const { return localRotation.AngleZ(); }
    void SetLocalAngle(float degrees) { SetLocalRotation(Quaternion::AboutZ(degrees)); }
    Vec3 LocalScale() const { return localScale; }
    void SetLocalScale(Vec3 scale);

    Vec3 Position() const { return World().position; }
    void SetPosition(Vec3 position);
    Quaternion Rotation() const { return World().rotation; }
    void SetRotation(Quaternion rotation);
    float Angle() const { return Rotation().AngleZ(); }
    void SetAngle(float degrees) { SetRotation(Quaternion::AboutZ(degrees)); }
    // Exact as long as nothing above is both turned and stretched.
    Vec3 Scale() const { return World().scale; }

    // The object's own axes, as they lie in the world.
    Vec3 Right() const { return World().x.Normalized(); }
    Vec3 Up() const { return World().y.Normalized(); }
    void SetRight(Vec3 direction);
    void SetUp(Vec3 direction);

    Vec3 ToWorld(Vec3 localPoint) const;
    Vec3 ToLocal(Vec3 worldPoint) const;
    Vec3 DirectionToWorld(Vec3 localDirection) const;

    // The matrix of the placement: what one unit along each own axis is in the world.
    struct Placement {
        Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, position;
        Quaternion rotation;
        Vec3 scale{1, 1, 1};
    };
    const Placement& World() const;
    void SetWorld(const Placement& placement);

    // The physics world must know of every move before its next query. Objects with
    // colliders ask to be reported; each appears once until the list is taken.
    void ReportMoves(bool report);
    static std::vector<SceneObject*> TakeMoved();

private:
    friend class SceneObject;
    friend class TreeCopy;
    explicit Transform(SceneObject& object) : object(object) {}

    const Transform* Parent() const;
    void Changed();
    void ForgetReport();

    SceneObject& object;
    Vec3 localPosition;
    Quaternion localRotation;
    Vec3 localScale{1, 1, 1};
    mutable Placement world;
    mutable bool isWorldKnown = false;
    bool reportsMoves = false, isReported = false;
};
