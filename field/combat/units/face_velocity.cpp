#include "field/combat/units/face_velocity.h"

#include "engine/math/direction.h"
#include "engine/physics/rigid_body.h"
#include "field/combat/quaternion_util.h"

namespace {

Quaternion Towards(Vec2 direction) { return Quaternion::AboutZ(AngleOf(direction)); }

}  // namespace

void FaceVelocity::OnWoken() { body = Get<RigidBody>(); }

void FaceVelocity::CustomFaceRotation(Vec2 direction) { customFacing = Towards(direction); }

void FaceVelocity::OnFrame() {
    if (!rotateTarget) return;
    Vec2 velocity = body ? body->Velocity() : Vec2{};
    if (!customFacing && velocity.LengthSquared() < 1e-6f) return;
    Quaternion facing = customFacing.value_or(Towards(velocity));
    Transform& place = rotateTarget->transform;
    place.SetRotation(useSmoothing ? QuaternionUtil::SmoothDamp(place.Rotation(), facing, turning, 0.15f) : facing);
}
