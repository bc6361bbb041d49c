/*
 * Wraps one Box2D body and gives it a mass of 1, while its shapes settle only the centre and the
 * inertia. A change of shapes or type merely marks that mass as stale; RefreshMass works it out
 * again before an impulse or a world step needs it. Angles and spins are degrees outside and
 * radians inside, while places and velocities pass through ToBox and FromBox.
 */
#include "engine/physics/physics_body.h"

#include "engine/math/angle.h"
#include "engine/physics/world_insides.h"

namespace {

// In the order of Type, which serves as the index. GetType casts straight back, so Type must also
// keep the numbers of b2BodyType.
constexpr b2BodyType boxTypes[] = {b2_staticBody, b2_kinematicBody, b2_dynamicBody};

}  // namespace

PhysicsBody::PhysicsBody(PhysicsWorld& world, Type type, Vec2 position, float angle) : world(world) {
    b2BodyDef definition;
    definition.type = boxTypes[int(type)];
    definition.position = ToBox(position);
    definition.angle = ToRadians(angle);
    definition.userData.pointer = reinterpret_cast<uintptr_t>(this);
    body = world.insides->WorldForNewBody().CreateBody(&definition);
}

PhysicsBody::~PhysicsBody() { world.insides->world->DestroyBody(body); }

PhysicsBody::Type PhysicsBody::GetType() const { return Type(body->GetType()); }

void PhysicsBody::SetType(Type type) {
    body->SetType(boxTypes[int(type)]);
    // The solver resets the mass when the type changes.
    isMassStale = true;
}

Vec2 PhysicsBody::Position() const { return FromBox(body->GetPosition()); }
float PhysicsBody::Angle() const { return ToDegrees(body->GetAngle()); }
void PhysicsBody::MoveTo(Vec2 position, float angle) { body->SetTransform(ToBox(position), ToRadians(angle)); }

Vec2 PhysicsBody::Velocity() const { return FromBox(body->GetLinearVelocity()); }
void PhysicsBody::SetVelocity(Vec2 velocity) { body->SetLinearVelocity(ToBox(velocity)); }
float PhysicsBody::Spin() const { return ToDegrees(body->GetAngularVelocity()); }
void PhysicsBody::SetSpin(float spin) { body->SetAngularVelocity(ToRadians(spin)); }

void PhysicsBody::Push(Vec2 impulse) {
    RefreshMass();
    body->ApplyLinearImpulseToCenter(ToBox(impulse), true);
}

void PhysicsBody::Twist(float angularImpulse) {
    RefreshMass();
    body->ApplyAngularImpulse(angularImpulse, true);
}

void PhysicsBody::SetGravityScale(float scale) { body->SetGravityScale(scale); }

void PhysicsBody::SetDrag(float drag, float angularDrag) {
    body->SetLinearDamping(drag);
    body->SetAngularDamping(angularDrag);
}

void PhysicsBody::SetContinuous(bool continuous) { body->SetBullet(continuous); }

// The shapes decide where the centre lies and how hard the body is to turn, not how heavy
// it is.
void PhysicsBody::RefreshMass() {
    // A body that is not dynamic stays marked, and gets its mass once it turns dynamic.
    if (!isMassStale || GetType() != Type::Dynamic) return;
    isMassStale = false;
    b2MassData whole{0, {0, 0}, 0};
    for (b2Fixture* fixture = body->GetFixtureList(); fixture; fixture = fixture->GetNext()) {
        b2MassData piece;
        fixture->GetShape()->ComputeMass(&piece, 1);
        whole.mass += piece.mass;
        whole.center += piece.mass * piece.center;
        whole.I += piece.I;
    }
    // An area of 1 at x = 0 and one of 3 at x = 4 sum to 12, and 12 / 4 puts the centre at x = 3.
    // The inertia is scaled alike to fit a mass of 1.
    if (whole.mass > 0) {
        whole.center *= 1 / whole.mass;
        whole.I /= whole.mass;
    } else {
        // Without shapes there is no area to divide by; a twist of 1 then adds 1 radian per
        // second.
        whole.I = 1;
    }
    whole.mass = 1;
    // Its speed is that of its centre, also if it has got a spin before that was known.
    const b2Vec2 velocity = body->GetLinearVelocity();
    body->SetMassData(&whole);
    body->SetLinearVelocity(velocity);
}
