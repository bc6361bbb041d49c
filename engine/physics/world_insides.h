#pragma once
#include <box2d/box2d.h>

#include <array>
#include <map>
#include <optional>
#include <set>

#include "engine/physics/physics_body.h"
#include "engine/physics/physics_collider.h"
#include "engine/physics/physics_world.h"

inline b2Vec2 ToBox(Vec2 v) { return {v.x, v.y}; }
inline Vec2 FromBox(b2Vec2 v) { return {v.x, v.y}; }

// What the physics world is made of, for its own source files only.
struct PhysicsWorld::Insides : b2ContactFilter, b2ContactListener {
    using Pair = std::pair<uint32_t, uint32_t>;  // ids, the lower one first

    std::optional<b2World> world;
    uint32_t lastId = 0;
    std::vector<PhysicsCollider*> colliders;
    std::array<LayerMask, 32> collisions;
    std::set<Pair> ignored;
    std::map<Pair, int> touching;  // how many pieces of the two
    std::vector<Contact> contacts;

    Insides() { collisions.fill(Layers::All); }
    // The solver's results depend a little on all that it ever held. An empty one is made
    // anew, so that a battle goes the same way no matter what came before.
    b2World& WorldForNewBody();
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
    void BeginContact(b2Contact* contact) override;
    void EndContact(b2Contact* contact) override;

    static PhysicsCollider::Piece& PieceOf(b2Fixture* fixture) {
        return *reinterpret_cast<PhysicsCollider::Piece*>(fixture->GetUserData().pointer);
    }
    static Pair PairOf(const PhysicsCollider& a, const PhysicsCollider& b) { return std::minmax(a.Id(), b.Id()); }

    // Calls visit(piece, transform of its body) for all pieces whose bounds touch the area.
    template <class Visit>
    void VisitIn(Rect area, LayerMask layers, Visit visit) const;
};

template <class Visit>
void PhysicsWorld::Insides::VisitIn(Rect area, LayerMask layers, Visit visit) const {
    struct Callback : b2QueryCallback {
        Visit& visit;
        LayerMask layers;
        Callback(Visit& visit, LayerMask layers) : visit(visit), layers(layers) {}
        bool ReportFixture(b2Fixture* fixture) override {
            PhysicsCollider::Piece& piece = PieceOf(fixture);
            if (layers >> piece.collider->Layer() & 1) visit(piece, fixture->GetBody()->GetTransform());
            return true;
        }
    } callback(visit, layers);
    b2AABB box;
    box.lowerBound = ToBox(area.Min());
    box.upperBound = ToBox(area.Max());
    if (world) world->QueryAABB(&callback, box);
}
