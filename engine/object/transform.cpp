#include "engine/object/transform.h"

#include "engine/object/scene_object.h"

namespace {

std::vector<SceneObject*> moved;

float Sign(float v) { return v < 0 ? -1.f : 1.f; }

// A mirrored parent turns its children the other way round.
Quaternion Mirrored(Quaternion q, Vec3 parentScale) {
    float x = Sign(parentScale.x), y = Sign(parentScale.y), z = Sign(parentScale.z);
    return {q.x * y * z, q.y * x * z, q.z * x * y, q.w};
}

float Inverse(float v) { return v == 0 ? 0 : 1 / v; }

}  // namespace

const Transform* Transform::Parent() const {
    SceneObject* parent = object.Parent();
    return parent ? &parent->transform : nullptr;
}

void Transform::SetLocalPosition(Vec3 position) {
    localPosition = position;
    Changed();
}

void Transform::SetLocalRotation(Quaternion rotation) {
    localRotation = rotation;
    Changed();
}

void Transform::SetLocalScale(Vec3 scale) {
    localScale = scale;
    Changed();
}

void Transform::SetPosition(Vec3 position) {
    const Transform* parent = Parent();
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

void Transform::SetRotation(Quaternion rotation) {
    if (const Transform* parent = Parent()) {
        const Placement& above = parent->World();
        rotation = Mirrored(above.rotation.Inverse() * rotation, above.scale);
    }
    SetLocalRotation(rotation);
}

void Transform::SetWorld(const Placement& placement) {
    if (const Transform* parent = Parent()) {
        Vec3 above = parent->Scale();
        localScale = placement.scale * Vec3{Inverse(above.x), Inverse(above.y), Inverse(above.z)};
    } else {
        localScale = placement.scale;
    }
    SetRotation(placement.rotation);
    SetPosition(placement.position);
}

// The rotation maps the unscaled axis; a mirrored object shows the opposite one.
void Transform::SetRight(Vec3 direction) {
    float angle = ToDegrees(std::atan2(direction.y, direction.x));
    SetAngle(angle + (Scale().x < 0 ? 180 : 0));
}

void Transform::SetUp(Vec3 direction) {
    float angle = ToDegrees(std::atan2(direction.y, direction.x)) - 90;
    SetAngle(angle + (Scale().y < 0 ? 180 : 0));
}

const Transform::Placement& Transform::World() const {
    if (isWorldKnown) return world;
    isWorldKnown = true;
    world.rotation = localRotation;
    world.scale = localScale;
    world.x = localRotation * Vec3{localScale.x, 0, 0};
    world.y = localRotation * Vec3{0, localScale.y, 0};
    world.z = localRotation * Vec3{0, 0, localScale.z};
    world.position = localPosition;
    if (const Transform* parent = Parent()) {
        const Placement& above = parent->World();
        world.rotation = above.rotation * Mirrored(localRotation, above.scale);
        world.scale = above.scale * localScale;
        world.x = parent->DirectionToWorld(world.x);
        world.y = parent->DirectionToWorld(world.y);
        world.z = parent->DirectionToWorld(world.z);
        world.position = parent->ToWorld(localPosition);
    }
    return world;
}

Vec3 Transform::DirectionToWorld(Vec3 v) const {
    const Placement& w = World();
    return w.x * v.x + w.y * v.y + w.z * v.z;
}

Vec3 Transform::ToWorld(Vec3 point) const { return World().position + DirectionToWorld(point); }

Vec3 Transform::ToLocal(Vec3 point) const {
    const Placement& w = World();
    Vec3 offset = point - w.position;
    Vec3 byX = Cross(w.y, w.z), byY = Cross(w.z, w.x), byZ = Cross(w.x, w.y);
    float inverse = Inverse(Dot(w.x, byX));
    return Vec3{Dot(offset, byX), Dot(offset, byY), Dot(offset, byZ)} * inverse;
}

// Below an object whose place is unknown, every place is unknown too, and reported.
void Transform::Changed() {
    if (reportsMoves && !isReported) {
        isReported = true;
        moved.push_back(&object);
    }
    if (!isWorldKnown) return;
    isWorldKnown = false;
    for (SceneObject* child : object.children) child->transform.Changed();
}

void Transform::ReportMoves(bool report) {
    reportsMoves = report;
    if (report)
        Changed();
    else
        ForgetReport();
}

void Transform::ForgetReport() {
    if (isReported) std::erase(moved, &object);
    isReported = false;
}

std::vector<SceneObject*> Transform::TakeMoved() {
    for (SceneObject* object : moved) {
        object->transform.isReported = false;
        object->transform.World();  // only a known place can be reported as left again
    }
    return std::exchange(moved, {});
}
