/*
 * Fits shapes that are kept in the object's own space into a body of the physics world. SetPart
 * notes a part as stale and has the object reported as moved; Follow later picks the body, works
 * out the fit and refreshes the stale parts. Without a rigid body the collider owns a static one,
 * which Follow moves along. Trigger and surface settings are kept here too, so that Attach can
 * hand them to a new solid.
 */
#include "engine/physics/collider.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "engine/physics/physics.h"
#include "engine/physics/physics_body.h"
#include "engine/physics/physics_collider.h"
#include "engine/physics/rigid_body.h"

Collider::Collider() : id(Physics::World().NewId()) {}

// A copy has an id of its own and no solid or body yet; it gets those from its own Follow.
Collider::Collider(const Collider& original)
    : Component(original),
      id(Physics::World().NewId()),
      isTrigger(original.isTrigger),
      friction(original.friction),
      bounce(original.bounce),
      parts(original.parts) {}

Collider::~Collider() {
    // The solid was made with this id, so it goes before the id does.
    Detach();
    Physics::World().GiveUpId(id);
}

void Collider::SetTrigger(bool trigger) {
    isTrigger = trigger;
    if (solid) solid->SetTrigger(trigger);
}

void Collider::SetSurface(float newFriction, float newBounce) {
    friction = newFriction;
    bounce = newBounce;
    if (solid) solid->SetSurface(friction, bounce);
}

void Collider::Ignore(const Collider& other, bool ignore) { Physics::World().IgnorePair(id, other.id, ignore); }

Rect Collider::Bounds() const {
    const Transform::Placement& place = Place().World();
    Fit toWorld{place.x.XY(), place.y.XY(), place.position.XY()};
    Rect bounds;
    bool isFirst = true;
    RefreshParts();
    for (auto& part : parts)
        for (const Convex& shape : part) {
            Rect own = toWorld.Apply(shape).Bounds();
            // The first box is taken as it is, or the default rect would be joined in.
            bounds = isFirst ? own : bounds.Joined(own);
            isFirst = false;
        }
    return bounds;
}

Vec2 Collider::ClosestPoint(Vec2 point) const {
    Physics::Sync();
    return solid ? solid->ClosestPoint(point) : point;
}

// Whatever reports a move is fitted into the physics world before the next query.
void Collider::OnEnabled() { Place().ReportMoves(true); }
void Collider::OnDisabled() { Detach(); }

void Collider::SetPart(size_t part, std::vector<Convex> shapes) {
    if (part >= parts.size()) parts.resize(part + 1);
    parts[part] = std::move(shapes);
    // Nothing needs noting without a solid, because Follow marks all parts when it attaches.
    if (!solid) return;
    // A castle may be cut many times before anybody asks.
    if (std::find(staleParts.begin(), staleParts.end(), part) == staleParts.end()) staleParts.push_back(part);
    Place().ReportMoves(true);
}

void Collider::Follow() {
    if (!IsActiveAndEnabled()) return;
    RefreshParts();
    Ref<RigidBody> nearest = GetInParents<RigidBody>();
    // A rigid body that has no physics body yet counts as none, and the collider stands until a
    // later Follow finds one.
    RigidBody* wanted = nearest && nearest->body ? nearest.Get() : nullptr;
    bool isNew = !solid || wanted != body;
    if (isNew) Attach(wanted);
    if (standing) standing->MoveTo(Place().Position().XY(), Place().Angle());
    Fit now = FitToBody();
    // Compared with the fit last applied, not the last one seen, so slow drift adds up until it
    // counts.
    if (isNew || !now.IsNear(fit)) {
        fit = now;
        staleParts.resize(parts.size());
        std::iota(staleParts.begin(), staleParts.end(), 0);
    }
    for (size_t part : std::exchange(staleParts, {})) Refresh(part);
}

void Collider::Attach(RigidBody* newBody) {
    Detach();
    body = newBody;
    if (body)
        body->colliders.push_back(this);
    else
        standing = std::make_unique<PhysicsBody>(Physics::World(), PhysicsBody::Type::Static, Vec2{});
    solid = std::make_unique<PhysicsCollider>(body ? *body->body : *standing, id, Object()->layer, this);
    solid->SetTrigger(isTrigger);
    solid->SetSurface(friction, bounce);
}

void Collider::Detach() {
    // The solid goes first, as it may have been made on the standing body.
    solid = nullptr;
    standing = nullptr;
    if (body) std::erase(body->colliders, this);
    body = nullptr;
}

Collider::Fit Collider::FitToBody() const {
    const Transform::Placement& own = Place().World();
    const Transform& frame = body ? body->Place() : Place();
    Vec2 origin = frame.Position().XY();
    Quaternion back = Quaternion::AboutZ(-frame.Angle());
    // Turned back by the frame's angle: with an unturned body at (3, 0) and the object at (5, 0),
    // the position is (2, 0). Without a rigid body the frame is the object itself, so the position
    // is zero.
    return {(back * own.x).XY(), (back * own.y).XY(), (back * Vec3(own.position.XY() - origin)).XY()};
}

void Collider::Refresh(size_t part) {
    std::vector<Convex> fitted;
    fitted.reserve(parts[part].size());
    for (const Convex& shape : parts[part]) fitted.push_back(fit.Apply(shape));
    solid->SetPart(part, fitted);
}

// Turning a body makes its parts tremble by the last digits; that is no change.
bool Collider::Fit::IsNear(const Fit& o) const {
    constexpr float Tremble = 1e-4f;
    return Distance(x, o.x) < Tremble && Distance(y, o.y) < Tremble && Distance(position, o.position) < Tremble;
}

Convex Collider::Fit::Apply(const Convex& shape) const {
    Convex fitted = shape;
    // Axes of length 2 and 1 make a circle of radius 0.5 one of radius 1.
    fitted.radius *= std::max(x.Length(), y.Length());
    for (Vec2& corner : fitted.corners) corner = position + x * corner.x + y * corner.y;
    // Mirroring turns the corners clockwise, while Convex needs them counterclockwise.
    if (Cross(x, y) < 0) std::reverse(fitted.corners.begin(), fitted.corners.end());
    return fitted;
}
