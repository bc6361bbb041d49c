#pragma once
#include "engine/draw/camera.h"

// A small set far away from the game, which a camera of its own turns into a picture for a screen.
struct Stage {
    Ref<Camera> camera;    // its target is the picture
    Ref<SceneObject> set;  // below the camera, with the middle of the picture at its origin

    static Stage Make(const char* name, Vec2 place, float height, int pixelsWide, int pixelsHigh);
};

// A picture in the world, as tall as it is told.
Ref<SceneObject> AddSprite(const char* name, Ref<SceneObject> parent, Vec2 at, float height, int order);
