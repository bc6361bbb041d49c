#pragma once
#include <limits>
#include <optional>
#include <vector>

#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/physics/physics_world.h"

// Asks what lies where. Every query sees all moves made before it, also those of the same
// frame, and finds triggers too. Without a mask it leaves out the layer "Ignore Raycast".
//
// Several colliders come in the order in which they were made, or along a way by distance.
namespace Physics {

// For its gravity and its table of layers.
PhysicsWorld& World();

constexpr float Unlimited = std::numeric_limits<float>::infinity();

Ref<Collider> At(Vec2 point, LayerMask layers = Layers::Usual);
Ref<Collider> InCircle(Vec2 centre, float radius, LayerMask layers = Layers::Usual);

// The caller keeps the list, so that asking every frame allocates nothing.
void AllInCircle(Vec2 centre, float radius, LayerMask layers, std::vector<Ref<Collider>>& found);
std::vector<Ref<Collider>> AllInCircle(Vec2 centre, float radius, LayerMask layers = Layers::Usual);
std::vector<Ref<Collider>> AllInBox(Vec2 centre, Vec2 size, float angle = 0, LayerMask layers = Layers::Usual);

struct Hit {
    Ref<Collider> collider;
    float distance = 0;
    Vec2 point, normal;
};
// What a ray, or a circle on its way, meets. One that begins inside a collider meets it at
// distance 0.
std::optional<Hit> Ray(Vec2 from, Vec2 direction, float length = Unlimited, LayerMask layers = Layers::Usual);
std::vector<Hit> RayAll(Vec2 from, Vec2 direction, float length = Unlimited, LayerMask layers = Layers::Usual);
std::vector<Hit> CircleSweep(Vec2 from, float radius, Vec2 direction, float length = Unlimited,
                             LayerMask layers = Layers::Usual);

// While this lives, falling things stand where they are between two physics steps. For
// drawing only: logic reads the true places.
class Gliding {
public:
    Gliding();
    ~Gliding();
    Gliding(const Gliding&) = delete;

private:
    struct TruePlace {
        SceneObject* object;
        Vec3 position;
        Quaternion rotation;
    };
    std::vector<TruePlace> truePlaces;
};

// Brings all moved objects into the physics world; the queries do it by themselves.
void Sync();

}  // namespace Physics
