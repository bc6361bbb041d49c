#include "field/castle/drive/movement_handler.h"

#include <cmath>

#include "engine/math/direction.h"
#include "engine/math/smooth_damp.h"
#include "field/castle/castle_manager.h"
#include "field/castle/drive/castle_movement.h"

namespace {

constexpr Vec2 Down{0, -1};
constexpr int ContactRays = 30;
constexpr float TurnSeconds = 0.1f;
constexpr float steepestLean = 45;  // degrees: as steep as it can drive

}  // namespace

void MovementHandler::Init() {
    castleMovement = Get<CastleMovement>();
    ReadContacts();
    active = IsEnabled();
}

void MovementHandler::ReadContacts() {
    if (!wheelLeft || !wheelRight) return SetEnabled(false);
    leftLocal = wheelLeft->transform.LocalPosition().XY();
    rightLocal = wheelRight->transform.LocalPosition().XY();
    midLocal = (leftLocal + rightLocal) / 2;
    baselineLen = Distance(leftLocal, rightLocal);
    baseLocalAngleDeg = AngleOf(rightLocal - leftLocal);
    if (baselineLen < 1e-5f) SetEnabled(false);
}

void MovementHandler::OnFrame() {
    if (!active) return;
    Align();
    Place().SetPosition(Place().Position() + Place().Right() * (Time::Delta() * moveDirection));
    Settle(wheelLeft, leftWheelGraphicsHolder, leftWheelRot);
    Settle(wheelRight, rightWheelGraphicsHolder, rightWheelRot);
}

// It is felt over the whole width of a tread: a castle neither falls into a small pit nor stops before it.
std::optional<MovementHandler::Footing> MovementHandler::Feel(const SceneObject& contact) const {
    constexpr float halfTread = 1, above = 3;
    const Vec2 from = contact.transform.Position().XY() + Vec2{0, above};
    const auto below = [&](float aside) {
        return Physics::Ray(from + Vec2{aside, 0}, Down, rayDistance + above, groundMask);
    };
    const auto left = below(-halfTread), middle = below(0), right = below(halfTread);
    if (!left || !middle || !right) return {};
    const float height = (left->point.y + middle->point.y + right->point.y) / 3;
    return Footing{
        {from.x, height}, left->normal + middle->normal + right->normal, std::abs(AngleOf(right->point - left->point))};
}

// Lays the line between the contacts along the ground below them, though nobody shall lie on his side in a crater.
// Where the castle stands on that line is left alone.
void MovementHandler::Align() {
    const auto left = Feel(*wheelLeft), right = Feel(*wheelRight);
    if (!left || !right) return;
    leftSlope = left->slope;
    rightSlope = right->slope;
    Vec2 way = right->point - left->point;
    if (way.LengthSquared() < 1e-9f) return;
    way = Turned(Vec2::Right(), std::clamp(AngleOf(way), -steepestLean, steepestLean));
    Vec2 normal = left->normal + right->normal;
    normal = normal.LengthSquared() < 1e-9f ? Vec2::Up() : normal.Normalized();

    Transform& rig = Place();
    Quaternion rotation = Quaternion::AboutZ(AngleOf(way) - baseLocalAngleDeg);
    Vec2 stand = (left->point + right->point) / 2 + normal * desiredClearance - (rotation * Vec3(midLocal)).XY();
    Vec2 missing = stand - rig.Position().XY();
    rig.SetPosition(rig.Position().XY() + missing - way * Dot(way, missing));
    rig.SetRotation(rotation);
}

std::optional<Physics::Hit> MovementHandler::NearestGround(Vec2 from, int rayCount, float length, LayerMask ground) {
    auto nearest = Physics::Ray(from, Down, length, ground);
    for (int i = 0; i < rayCount && rayCount > 1; ++i) {
        float angle = ToRadians(180 + 180 * float(i) / float(rayCount - 1));
        // What lies farther away than the last find is of no interest.
        float reach = nearest ? nearest->distance : length;
        if (auto hit = Physics::Ray(from, {std::cos(angle), std::sin(angle)}, reach, ground)) nearest = hit;
    }
    return nearest;
}

// Puts the wheel down on the nearest ground, and leans it as the ground lies there. Jets float.
void MovementHandler::Settle(Ref<SceneObject> contact, Ref<SceneObject> graphicsHolder, Vec4& turning) const {
    Vec2 from = contact->transform.Position().XY();
    if (castleMovement && castleMovement->activeWheel && castleMovement->activeWheel->wheelType == WheelType::hover) {
        if (!graphicsHolder) return;
        graphicsHolder->transform.SetPosition(from);
        graphicsHolder->transform.SetUp(Place().Up());
        return;
    }
    auto ground = NearestGround(from, ContactRays, rayDistance, groundMask);
    if (!ground) return;
    Vec2 towards = (ground->point - from).Normalized();
    if (graphicsHolder) graphicsHolder->transform.SetPosition(from - towards * (desiredClearance - ground->distance));
    Quaternion upright = Quaternion::AboutZ(AngleOf(-towards) - 90);
    contact->transform.SetRotation(
        SmoothDamp(contact->transform.Rotation(), upright, turning, TurnSeconds, Time::Delta()));
}
