#pragma once
#include "engine/math/vector.h"

class PhysicsCollider;
class PhysicsWorld;
class b2Body;

// Something with a place in the physics world, to which colliders are fixed. Its mass is 1:
// an impulse is a change of speed.
class PhysicsBody {
public:
    // Static ones stand, kinematic ones go where they are sent, dynamic ones fall and bounce.
    enum class Type { Static, Kinematic, Dynamic };

    PhysicsBody(PhysicsWorld& world, Type type, Vec2 position, float angle = 0);
    ~PhysicsBody();
    PhysicsBody(const PhysicsBody&) = delete;
    PhysicsBody& operator=(const PhysicsBody&) = delete;

    Type GetType() const;
    void SetType(Type type);

    Vec2 Position() const;
    float Angle() const;
    void MoveTo(Vec2 position, float angle);

    Vec2 Velocity() const;
    void SetVelocity(Vec2 velocity);
    float Spin() const;  // degrees per second
    void SetSpin(float spin);
    void Push(Vec2 impulse);  // at the centre of mass
    void Twist(float angularImpulse);

    void SetGravityScale(float scale);
    void SetDrag(float drag, float angularDrag);
    // Keeps a fast body from passing through thin things between two steps.
    void SetContinuous(bool continuous);

private:
    friend class PhysicsCollider;
    friend class PhysicsWorld;
    void RefreshMass();

    PhysicsWorld& world;
    b2Body* body;
    bool isMassStale = true;
};
