#pragma once
#include <vector>

#include "engine/draw/renderers.h"
#include "engine/object/scene_object.h"
#include "engine/physics/box_collider.h"
#include "engine/physics/layers.h"

// Rises and sinks slowly, each gear at its own time.
class MovingLevelGear : public Component {
public:
    float groundOffset = 1;
    float ySize = 2;
    float startingY = 0;
    double xPos = 0;  // on the noise that it follows, far from its beginning
    float speed = 0.1f;
    float frequency = 0.25f;

    void SetPosition();
    void OnWoken() override;
};

// Lies on two gears, however they stand.
class MovingLevelPlatform : public Component {
public:
    Ref<SceneObject> leftGear, rightGear;
    Vec3 startingScale;
    Ref<SpriteRenderer> spriteRenderer, turf;

    void SetPosition();
    void OnWoken() override;

private:
    Ref<BoxCollider> collider;
};

// Ground that heaves like a calm sea, but stands still around the castle whose turn it is, and for good
// when the battle has ended.
class MovingLevel : public Component {
public:
    LayerMask layerMask = Layers::Mask({Layers::Ground});
    Vec2 bounds{-100, 100};
    float checkY = 50;
    float checkWidth = 10;  // from gear to gear
    Ref<SceneObject> movingGearGO, movingPlatformGO;
    Color grass{1, 1, 1, 1};  // that grows on the platforms
    std::vector<Ref<MovingLevelGear>> movingGears;
    std::vector<Ref<MovingLevelPlatform>> movingPlatforms;

    void PrepareLevel();
    void OnWoken() override;
    void OnFrame() override;
};
