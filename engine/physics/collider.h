#pragma once
#include <memory>
#include <vector>

#include "engine/math/rect.h"
#include "engine/object/component.h"
#include "engine/physics/convex.h"

class PhysicsBody;
class PhysicsCollider;
class RigidBody;

// Makes an object something that can be hit. The shape turns, stretches and mirrors with the
// object. It moves as part of the nearest rigid body on the object or above it; without one
// it stands, but may still be moved through its transform.
class Collider : public Component {
public:
    // A trigger tells who enters it and lets everything pass.
    bool IsTrigger() const { return isTrigger; }
    void SetTrigger(bool trigger);
    void SetSurface(float friction, float bounce);
    // Lets the two pass through each other, until it is taken back.
    void Ignore(const Collider& other, bool ignore = true);

    // In the world. A point inside is its own closest point.
    Rect Bounds() const;
    Vec2 ClosestPoint(Vec2 point) const;

    struct Contact {
        Ref<Collider> own, other;
        Vec2 point;
        Vec2 velocity;  // of the own one, as seen from the other, just before
    };
    Event<const Contact&> touched, triggerEntered;

    // Ground that is smooth in truth tells rays its own point and normal in the place of
    // those of the straight pieces that it is made of.
    virtual void RefineHit(Vec2& /*point*/, Vec2& /*normal*/) const {}

    void OnEnabled() override;
    void OnDisabled() override;
    ~Collider() override;

protected:
    Collider();
    Collider(const Collider& original);

    // Parts can be replaced one by one. They are measured in the space of the object.
    void SetPart(size_t part, std::vector<Convex> shapes);
    // Called before anybody looks at the parts.
    virtual void RefreshParts() const {}

private:
    friend class RigidBody;
    friend class PhysicsSync;

    // From the space of the object to the frame of the body.
    struct Fit {
        Vec2 x, y, position;
        bool IsNear(const Fit& other) const;
        Convex Apply(const Convex& shape) const;
    };

    void Follow();
    void Attach(RigidBody* newBody);
    void Detach();
    Fit FitToBody() const;
    void Refresh(size_t part);

    uint32_t id;
    bool isTrigger = false;
    float friction = 0.4f, bounce = 0;
    std::vector<std::vector<Convex>> parts;
    std::vector<size_t> staleParts;  // not yet in the physics world

    Fit fit;
    RigidBody* body = nullptr;
    std::unique_ptr<PhysicsBody> standing;  // while there is no rigid body
    std::unique_ptr<PhysicsCollider> solid;
};
