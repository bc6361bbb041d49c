/*
 * Ties the transform of an object to a PhysicsBody that exists only between OnEnabled and
 * OnDisabled. Setters write to state as well as to a present body, and OnDisabled saves velocity
 * and spin there, so the next OnEnabled goes on from them. Follow carries moves of the object to
 * the body, and Arrive carries steps of the body to the object. They tell changes by the poses
 * they noted last, and DrawnPlace glides between two of these.
 */
#include "engine/physics/rigid_body.h"

#include <cmath>
#include <utility>

#include "engine/object/time.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

RigidBody::~RigidBody() {
    // The list is taken out first, so changes to the member during Detach cannot disturb the loop.
    for (Collider* collider : std::exchange(colliders, {})) collider->Detach();
}

RigidBody::State RigidBody::Now() const {
    State now = state;
    if (body) now.velocity = body->Velocity(), now.spin = body->Spin();
    return now;
}

void RigidBody::SetType(Type type) {
    state.type = type;
    if (body) body->SetType(type);
}

void RigidBody::SetVelocity(Vec2 velocity) {
    state.velocity = velocity;
    if (body) body->SetVelocity(velocity);
}

void RigidBody::SetSpin(float spin) {
    state.spin = spin;
    if (body) body->SetSpin(spin);
}

void RigidBody::Push(Vec2 impulse) {
    Physics::Sync();  // the colliders decide where the centre of mass lies
    if (body)
        body->Push(impulse);
    else
        state.velocity += impulse;
}

void RigidBody::Twist(float angularImpulse) {
    Physics::Sync();
    if (body) body->Twist(angularImpulse);
}

void RigidBody::SetGravityScale(float scale) {
    state.gravityScale = scale;
    if (body) body->SetGravityScale(scale);
}

void RigidBody::SetDrag(float drag, float angularDrag) {
    state.drag = drag;
    state.angularDrag = angularDrag;
    if (body) body->SetDrag(drag, angularDrag);
}

void RigidBody::SetContinuous(bool continuous) {
    state.isContinuous = continuous;
    if (body) body->SetContinuous(continuous);
}

void RigidBody::OnEnabled() {
    known = before = OfTransform();
    body = std::make_unique<PhysicsBody>(Physics::World(), state.type, known.position, known.angle);
    body->SetVelocity(state.velocity);
    body->SetSpin(state.spin);
    body->SetGravityScale(state.gravityScale);
    body->SetDrag(state.drag, state.angularDrag);
    body->SetContinuous(state.isContinuous);
    // Read back from the body, as the conversion may round; Arrive compares with this.
    reached = OfBody();
    Place().ReportMoves(true);
    for (Ref<Collider> collider : Object()->GetAllInChildren<Collider>()) collider->Place().ReportMoves(true);
}

// Colliders that go on acting without the body find another hold before the next query.
void RigidBody::OnDisabled() {
    state = Now();
    for (Collider* collider : std::exchange(colliders, {})) {
        collider->Detach();
        collider->Place().ReportMoves(true);
    }
    // Comes last, because a body must outlive the colliders fixed to it.
    body = nullptr;
}

RigidBody::Pose RigidBody::OfTransform() const { return {Place().Position().XY(), Place().Angle()}; }

// Somebody has moved the object.
void RigidBody::Follow() {
    if (!body) return;
    Pose now = OfTransform();
    if (now == known) return;
    // With before set too, the jump is not drawn as a glide.
    known = before = now;
    body->MoveTo(now.position, now.angle);
    reached = OfBody();
}

// The physics world has taken a step. An object that rests is left alone, or it would creep
// by rounding.
void RigidBody::Arrive() {
    // Stands ahead of the early return, so that an object at rest gets no glide.
    before = known;
    Pose now = OfBody();
    if (now == reached) return;
    Place().SetPosition({now.position, Place().Position().z});
    if (now.angle != reached.angle) Place().SetAngle(now.angle);
    reached = now;
    // Read back, so that Follow does not take this write for a move by somebody else.
    known = OfTransform();
}

Transform::Placement RigidBody::DrawnPlace() const {
    Transform::Placement place = Place().World();
    // At a blend of 0.25 the lag is -0.75: on the way from x = 2 to x = 4 the object is drawn at 4
    // - 1.5 = 2.5.
    float lag = Time::PhysicsBlend() - 1;
    place.position += (known.position - before.position) * lag;
    // The remainder takes the short way round: from 350 to 10 degrees is -340, which becomes 20.
    Quaternion turn = Quaternion::AboutZ(std::remainder(known.angle - before.angle, 360.f) * lag);
    place.rotation = turn * place.rotation;
    for (Vec3* axis : {&place.x, &place.y, &place.z}) *axis = turn * *axis;
    return place;
}
