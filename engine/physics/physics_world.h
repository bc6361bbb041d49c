#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/object/time.h"
#include "engine/physics/convex.h"
#include "engine/physics/layers.h"

class PhysicsBody;
class PhysicsCollider;

// All that can be hit, and all that falls. It moves in steps of a fixed length; queries
// answer at any time and see every change made before them.
//
// A falling body follows one simple rule, so that an aiming preview can follow it too: in
// each step v = (v + gravity * scale * h) / (1 + h * drag), then p += v * h. No body moves
// more than 2 units in a step.
class PhysicsWorld {
public:
    static constexpr float StepLength = Time::PhysicsStep;

    Vec2 gravity{0, -9.81f};

    PhysicsWorld();
    ~PhysicsWorld();

    void Step();

    // Two colliders have met in the last step; at least one of them belongs to a dynamic body.
    struct Contact {
        PhysicsCollider* a;
        PhysicsCollider* b;
        Vec2 point;
        Vec2 velocity;  // of a, as seen from b, just before
        bool isTrigger;
    };
    std::vector<Contact> TakeContacts();

    // All layers collide with all others at first.
    void SetLayersCollide(int layer, int other, bool collide);

    // Each collider has an id, higher than those of all before. Pairs of them can be told to
    // pass through each other; that holds until it is taken back or the id is given up.
    uint32_t NewId();
    void IgnorePair(uint32_t a, uint32_t b, bool ignore);
    void GiveUpId(uint32_t id);

    // Queries find triggers and kinematic bodies too, ordered by their ids, or along a way by
    // distance. An area may be a point: a circle without a radius.
    PhysicsCollider* FirstIn(const Convex& area, LayerMask layers = Layers::Usual) const;
    void AllIn(const Convex& area, LayerMask layers, std::vector<PhysicsCollider*>& found) const;

    struct Hit {
        PhysicsCollider* collider;
        float distance;
        Vec2 point, normal;
    };
    // What a circle meets on its way, or with a radius of 0 a ray. A way that begins inside a
    // collider meets it at distance 0.
    std::optional<Hit> FirstOn(Vec2 from, Vec2 direction, float length, LayerMask layers = Layers::Usual,
                               float radius = 0) const;
    std::vector<Hit> AllOn(Vec2 from, Vec2 direction, float length, LayerMask layers = Layers::Usual,
                           float radius = 0) const;

private:
    friend class PhysicsBody;
    friend class PhysicsCollider;
    struct Insides;
    std::unique_ptr<Insides> insides;
};
