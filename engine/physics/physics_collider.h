#pragma once
#include <cstdint>
#include <vector>

#include "engine/physics/convex.h"

class PhysicsBody;
class b2Fixture;

// A shape fixed to a body. It is made of parts that can be replaced one by one: a castle
// that was hit changes only where it was hit.
class PhysicsCollider {
public:
    // Body and layer must outlive the collider; the layer may change at any time. The id comes
    // from PhysicsWorld::NewId.
    PhysicsCollider(PhysicsBody& body, uint32_t id, const int& layer, void* owner = nullptr);
    ~PhysicsCollider();
    PhysicsCollider(const PhysicsCollider&) = delete;
    PhysicsCollider& operator=(const PhysicsCollider&) = delete;

    // In the frame of the body. Pieces too small to matter are left out.
    void SetPart(size_t part, const std::vector<Convex>& shapes);
    void SetEnabled(bool enabled);
    void SetTrigger(bool trigger);
    void SetSurface(float friction, float bounce);

    uint32_t Id() const { return id; }
    int Layer() const { return layer; }
    bool IsTrigger() const { return isTrigger; }
    bool IsEnabled() const { return isEnabled; }
    void* Owner() const { return owner; }
    PhysicsBody& Body() const { return body; }

    // A point inside is its own closest point.
    Vec2 ClosestPoint(Vec2 point) const;

private:
    friend class PhysicsWorld;
    struct Piece {
        PhysicsCollider* collider;
        Convex shape;
        b2Fixture* fixture;
    };

    void Enter(Piece& piece);
    void Leave(Piece& piece);

    void Refilter();

    PhysicsBody& body;
    uint32_t id;
    const int& layer;
    int filteredLayer;  // that the present contacts were chosen for
    bool isTrigger = false, isEnabled = true;
    float friction = 0.4f, bounce = 0;
    void* owner;
    std::vector<std::vector<Piece>> parts;
};
