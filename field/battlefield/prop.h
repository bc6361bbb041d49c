#pragma once
#include "engine/object/scene_object.h"
#include "engine/physics/layers.h"

// A thing that decorates the ground: a bush, a stone, a barrel.
class Prop : public Component {
public:
    LayerMask groundMask = Layers::Mask({Layers::Ground});

    // Goes when the ground below it is gone.
    void DestoryIfNotTouchingGround();

    static constexpr float groundProbeRadius = 0.17f;
    static constexpr Vec2 groundProbeOffset{0, -0.12f};
};

// Throws a prop away from an explosion.
class PropBlastOff : public Component {
public:
    void Init(Vec2 projectileHitPos);
    void DestroyAfter() { Destroy(Ref<SceneObject>(Object())); }

private:
    bool inited = false;
};
