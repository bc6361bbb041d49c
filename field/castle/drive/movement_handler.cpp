#include "field/castle/drive/movement_handler.h"

#include <cmath>

#include "engine/math/direction.h"
#include "engine/math/smooth_damp.h"
#include "engine/terrain/spline_shape.h"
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
std::optional<MovementHandler::Footing> MovementHandler::Feel(Vec2 contact) const {
    constexpr float halfTread = 1, above = 3;
    const Vec2 from = contact + Vec2{0, above};
    const auto below = [&](float aside) {
        return Physics::Ray(from + Vec2{aside, 0}, Down, rayDistance + above, groundMask);
    };
    const auto left = below(-halfTread), middle = below(0), right = below(halfTread);
    if (!left || !middle || !right) return {};
    const float height = (left->point.y + middle->point.y + right->point.y) / 3;
    return Footing{
        {from.x, height}, left->normal + middle->normal + right->normal, std::abs(AngleOf(right->point - left->point))};
}

// Below both contacts, if the castle leaned like this. Nobody shall lie on his side in a crater.
std::optional<MovementHandler::Ground> MovementHandler::FeelLeaning(float lean) const {
    const auto feel = [&](Vec2 contact) {
        return Feel(Place().Position().XY() + Turned(contact, lean - baseLocalAngleDeg));
    };
    const auto left = feel(leftLocal), right = feel(rightLocal);
    if (!left || !right || Distance(left->point, right->point) < 1e-4f) return {};
    return Ground{*left, *right, std::clamp(AngleOf(right->point - left->point), -steepestLean, steepestLean)};
}

// The contacts hang below the castle, so they swing to other ground when it leans. On a spike between two craters that
// ground would let it lean back again, with each frame: there it rests in between.
std::optional<MovementHandler::Ground> MovementHandler::FindRest() const {
    constexpr float still = 0.1f;  // degrees
    float from = Place().Angle() + baseLocalAngleDeg;
    auto rest = FeelLeaning(from);
    if (!rest || std::abs(rest->lean - from) < still) return rest;
    float to = rest->lean;
    const auto next = FeelLeaning(to);
    if (!next || (next->lean - to) * (to - from) >= 0) return rest;
    while (std::abs(to - from) > still) {
        const float middle = (from + to) / 2;
        rest = FeelLeaning(middle);
        if (!rest) return {};
        ((rest->lean - middle) * (to - from) > 0 ? from : to) = middle;
    }
    rest->lean = to;
    return rest;
}

// Lays the line between the contacts along the ground below them. Where the castle stands on that line is left alone.
void MovementHandler::Align() {
    const auto found = FindRest();
    if (!found) return;
    ground = *found;
    const Vec2 way = Turned(Vec2::Right(), ground.lean);
    Vec2 normal = ground.left.normal + ground.right.normal;
    normal = normal.LengthSquared() < 1e-9f ? Vec2::Up() : normal.Normalized();

    Transform& rig = Place();
    Quaternion rotation = Quaternion::AboutZ(ground.lean - baseLocalAngleDeg);
    Vec2 stand =
        (ground.left.point + ground.right.point) / 2 + normal * desiredClearance - (rotation * Vec3(midLocal)).XY();
    const Vec2 from = rig.Position().XY(), missing = stand - from;
    Vec2 to = from + missing - way * Dot(way, missing);
    // On a spike steeper than it can lean, that leads aside to other ground, and from there back again, with each
    // frame: who rests there comes straight down.
    const bool isBack = std::abs(ground.lean) == steepestLean && Dot(to - from, lastStep) < 0;
    if (isBack && moveDirection == 0) to = from + Vec2(0, missing.y - missing.x * way.y / way.x);
    lastStep = to - from;
    rig.SetPosition(to);
    rig.SetRotation(rotation);
}

// In a pit the flatter way out stays open. Whoever can get away to neither side climbs over what shots have dug, but
// not up a hill, nor down into the sea.
bool MovementHandler::IsPassable(float side) const {
    const Footing& here = side < 0 ? ground.left : ground.right;
    const Footing& there = side < 0 ? ground.right : ground.left;
    if (here.slope < steepestLean || (there.slope >= steepestLean && here.slope <= there.slope)) return true;
    return IsDug(here.point) && !LeadsAway(-side);
}

bool MovementHandler::LeadsAway(float side) const {
    constexpr float far = 20, above = 20, steep = steepestLean - 5;
    const Vec2 from = (side < 0 ? ground.left : ground.right).point + Vec2{0, above};
    for (float way = 0; way < far; way += 0.5f) {
        const auto next = Feel(from + Vec2{side * way, 0});
        if (!next || next->slope > steep) return false;
    }
    return true;
}

// Shots leave soot.
bool MovementHandler::IsDug(Vec2 place) const {
    constexpr float above = 20;
    const auto hit = Physics::Ray(place + Vec2{0, above}, Down, rayDistance + above, groundMask);
    const auto land = hit ? hit->collider->Get<SplineShape>() : nullptr;
    return land && land->SootAt(land->Place().ToLocal(hit->point).x) > 0;
}

std::optional<Physics::Hit> MovementHandler::NearestGround(Vec2 from, int rayCount, float length, LayerMask ground,
                                                           float arc) {
    auto nearest = Physics::Ray(from, Down, length, ground);
    for (int i = 0; i < rayCount && rayCount > 1; ++i) {
        float angle = ToRadians(270 + arc * (float(i) / float(rayCount - 1) - 0.5f));
        // What lies farther away than the last find is of no interest.
        float reach = nearest ? nearest->distance : length;
        if (auto hit = Physics::Ray(from, {std::cos(angle), std::sin(angle)}, reach, ground)) nearest = hit;
    }
    return nearest;
}

// Puts the wheel down on the nearest ground, and leans it as the ground lies there. The wall beside it is none, and
// where the ground is gone it hangs on the castle. Jets float.
void MovementHandler::Settle(Ref<SceneObject> contact, Ref<SceneObject> graphicsHolder, Vec4& turning) const {
    constexpr float arc = 2 * steepestLean, longestDrop = 1;
    Vec2 from = contact->transform.Position().XY();
    if (castleMovement && castleMovement->activeWheel && castleMovement->activeWheel->wheelType == WheelType::hover) {
        if (!graphicsHolder) return;
        graphicsHolder->transform.SetPosition(from);
        graphicsHolder->transform.SetUp(Place().Up());
        return;
    }
    const auto ground = NearestGround(from, ContactRays, desiredClearance + longestDrop, groundMask, arc);
    const Vec2 towards = ground ? (ground->point - from).Normalized() : -Place().Up().XY();
    const float drop = ground ? ground->distance - desiredClearance : longestDrop;
    if (graphicsHolder) graphicsHolder->transform.SetPosition(from + towards * drop);
    Quaternion upright = Quaternion::AboutZ(AngleOf(-towards) - 90);
    contact->transform.SetRotation(
        SmoothDamp(contact->transform.Rotation(), upright, turning, TurnSeconds, Time::Delta()));
}
