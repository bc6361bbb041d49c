/*
 * Joins the scene to the physics world and answers queries about it. Before each query and each
 * step, the objects that reported a move are fitted into the world, so a query sees a transform
 * that was set just before it. A step then moves the world, lets the bodies arrive and tells the
 * contacts last. Each solid names its collider as owner, which leads from a result back to the
 * scene.
 */
#include "engine/physics/physics.h"

#include "engine/object/frame.h"
#include "engine/physics/physics_collider.h"
#include "engine/physics/rigid_body.h"

// Keeps the scene objects and the physics world in step with each other.
class PhysicsSync {
public:
    static void ToWorld() {
        for (SceneObject* object : Transform::TakeMoved()) {
            // The rigid body goes first, because a collider looks at its body and its place when
            // it follows.
            if (Ref<RigidBody> body = object->Get<RigidBody>()) body->Follow();
            for (Ref<Collider> collider : object->GetAll<Collider>()) collider->Follow();
        }
    }

    static void Step(PhysicsWorld& world) {
        ToWorld();
        world.Step();
        for (Ref<RigidBody> body : SceneObject::FindAll<RigidBody>())
            if (body->body) body->Arrive();
        // Told after the loop, so that listeners can't destroy bodies while it still runs over
        // them.
        TellContacts(world.TakeContacts());
    }

private:
    // Whoever is told of a contact may destroy anything.
    static void TellContacts(const std::vector<PhysicsWorld::Contact>& contacts) {
        struct Told {
            Ref<Collider> a, b;
            PhysicsWorld::Contact contact;
        };
        std::vector<Told> all;
        // All solids are turned into references before the first event, since a listener may
        // destroy the colliders that own them.
        for (auto& contact : contacts) all.push_back({ColliderOf(contact.a), ColliderOf(contact.b), contact});
        for (auto& [a, b, contact] : all) {
            Tell(a, b, contact.point, contact.velocity, contact.isTrigger);
            // Seen from the other side the velocity is reversed: (3, 0) for a is (-3, 0) for b.
            Tell(b, a, contact.point, -contact.velocity, contact.isTrigger);
        }
    }

    static void Tell(Ref<Collider> own, Ref<Collider> other, Vec2 point, Vec2 velocity, bool isTrigger) {
        // Checked at each call, as even the first of a pair's two events may have destroyed either
        // collider.
        if (!own || !other) return;
        auto& event = isTrigger ? own->triggerEntered : own->touched;
        event({own, other, point, velocity});
    }

    static Collider* ColliderOf(PhysicsCollider* solid) { return static_cast<Collider*>(solid->Owner()); }
};

namespace {

Ref<Collider> ToRef(PhysicsCollider* solid) { return solid ? static_cast<Collider*>(solid->Owner()) : nullptr; }

// Shared by the queries for areas, so that its memory is used again. AllIn copies the result out
// at once, because the next query writes over it.
std::vector<PhysicsCollider*> buffer;

void AllIn(const Convex& area, LayerMask layers, std::vector<Ref<Collider>>& found) {
    Physics::Sync();
    Physics::World().AllIn(area, layers, buffer);
    found.clear();
    for (PhysicsCollider* solid : buffer) found.push_back(ToRef(solid));
}

Physics::Hit ToHit(const PhysicsWorld::Hit& hit) {
    Physics::Hit result{ToRef(hit.collider), hit.distance, hit.point, hit.normal};
    // The collider may change the point and normal, but the distance stays the one measured to its
    // straight pieces.
    result.collider->RefineHit(result.point, result.normal);
    return result;
}

}  // namespace

// Lives until the process ends: colliders of static objects may outlive everything else.
PhysicsWorld& Physics::World() {
    // Made at the first call, which also enters the step into the frame, so this happens just
    // once.
    static PhysicsWorld& world = [&]() -> PhysicsWorld& {
        auto* created = new PhysicsWorld;
        Frame::At(Frame::Stage::Physics, [created] { PhysicsSync::Step(*created); });
        return *created;
    }();
    return world;
}

void Physics::Sync() { PhysicsSync::ToWorld(); }

// A circle of radius 0 overlaps a shape just where the shape holds the point.
Ref<Collider> Physics::At(Vec2 point, LayerMask layers) { return InCircle(point, 0, layers); }

Ref<Collider> Physics::InCircle(Vec2 centre, float radius, LayerMask layers) {
    Sync();
    return ToRef(World().FirstIn(Convex::Circle(centre, radius), layers));
}

void Physics::AllInCircle(Vec2 centre, float radius, LayerMask layers, std::vector<Ref<Collider>>& found) {
    AllIn(Convex::Circle(centre, radius), layers, found);
}

std::vector<Ref<Collider>> Physics::AllInCircle(Vec2 centre, float radius, LayerMask layers) {
    std::vector<Ref<Collider>> found;
    AllInCircle(centre, radius, layers, found);
    return found;
}

std::vector<Ref<Collider>> Physics::AllInBox(Vec2 centre, Vec2 size, float angle, LayerMask layers) {
    std::vector<Ref<Collider>> found;
    AllIn(Convex::Box(centre, size, angle), layers, found);
    return found;
}

std::optional<Physics::Hit> Physics::Ray(Vec2 from, Vec2 direction, float length, LayerMask layers) {
    Sync();
    auto hit = World().FirstOn(from, direction, length, layers);
    return hit ? std::optional(ToHit(*hit)) : std::nullopt;
}

std::vector<Physics::Hit> Physics::RayAll(Vec2 from, Vec2 direction, float length, LayerMask layers) {
    // With a radius of 0 the swept circle is a ray.
    return CircleSweep(from, 0, direction, length, layers);
}

std::vector<Physics::Hit> Physics::CircleSweep(Vec2 from, float radius, Vec2 direction, float length,
                                               LayerMask layers) {
    Sync();
    std::vector<Hit> hits;
    for (auto& hit : World().AllOn(from, direction, length, layers, radius)) hits.push_back(ToHit(hit));
    return hits;
}

Physics::Gliding::Gliding() {
    // All places are read before the first object is moved, or moving a parent would falsify what
    // is read from a body below it. Both lists are filled together, so the same index means the
    // same body.
    std::vector<Transform::Placement> drawn;
    for (Ref<RigidBody> body : SceneObject::FindAll<RigidBody>()) {
        if (body->IsKinematic() || !body->IsActiveAndEnabled()) continue;
        truePlaces.push_back({body->Object(), body->Place().LocalPosition(), body->Place().LocalRotation()});
        drawn.push_back(body->DrawnPlace());
    }
    for (size_t i = 0; i < drawn.size(); ++i) {
        truePlaces[i].object->transform.SetPosition(drawn[i].position);
        truePlaces[i].object->transform.SetRotation(drawn[i].rotation);
    }
}

Physics::Gliding::~Gliding() {
    for (const TruePlace& place : truePlaces) {
        // Local places don't depend on the parents, so the order of putting them back doesn't
        // matter.
        place.object->transform.SetLocalPosition(place.position);
        place.object->transform.SetLocalRotation(place.rotation);
    }
}
