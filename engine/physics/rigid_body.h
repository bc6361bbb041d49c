#pragma once
#include <memory>
#include <vector>

#include "engine/object/component.h"
#include "engine/physics/physics_body.h"

class Collider;

// Makes an object move by the laws of the physics world, or lets it stand while it is
// kinematic. Its mass is 1: an impulse is a change of speed. A copy flies on as its original.
//
// The transform always tells the true place, that of the last physics step; what is drawn
// may glide between the steps.
class RigidBody : public Component {
public:
    using Type = PhysicsBody::Type;

    RigidBody() = default;
    RigidBody(const RigidBody& original) : Component(original), state(original.Now()) {}
    ~RigidBody() override;

    Type GetType() const { return state.type; }
    bool IsKinematic() const { return state.type == Type::Kinematic; }
    void SetType(Type type);

    Vec2 Velocity() const { return Now().velocity; }
    void SetVelocity(Vec2 velocity);
    float Spin() const { return Now().spin; }  // degrees per second
    void SetSpin(float spin);
    void Push(Vec2 impulse);
    void Twist(float angularImpulse);

    float GravityScale() const { return state.gravityScale; }
    void SetGravityScale(float scale);
    float Drag() const { return state.drag; }
    void SetDrag(float drag, float angularDrag = 0.05f);
    // Keeps a fast body from passing through thin things between two steps.
    void SetContinuous(bool continuous);

    // Where it is to be drawn now.
    Transform::Placement DrawnPlace() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Collider;
    friend class PhysicsSync;

    struct State {
        Type type = Type::Dynamic;
        Vec2 velocity;
        float spin = 0, gravityScale = 1, drag = 0, angularDrag = 0.05f;
        bool isContinuous = false;
    };
    struct Pose {
        Vec2 position;
        float angle = 0;
        friend bool operator==(const Pose&, const Pose&) = default;
    };

    State Now() const;
    Pose OfTransform() const;
    Pose OfBody() const { return {body->Position(), body->Angle()}; }
    void Follow();
    void Arrive();

    State state;
    std::unique_ptr<PhysicsBody> body;  // while it acts
    std::vector<Collider*> colliders;
    Pose known, before;  // of the transform, at the last physics step and at the one before
    Pose reached;        // of the body, which rounds a little differently
};
