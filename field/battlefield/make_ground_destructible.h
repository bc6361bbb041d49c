#pragma once
#include "engine/draw/renderers.h"
#include "engine/object/scene_object.h"
#include "engine/terrain/spline_shape.h"

// Turns ground into pixels that can be shot away, a moment after it has appeared.
class MakeGroundDestructible : public Component {
public:
    Ref<SceneObject> terrain;  // its own object when unset
    float delay = 2;
    float ppu = 100;  // pixels for each unit

    // Takes a picture of the ground as it is seen, and shows that in its place.
    static Ref<SpriteRenderer> BakeSpriteShapeToChildSpriteRenderer(Ref<SceneObject> parent, Ref<SplineShape> ssr,
                                                                    float pixelsPerUnit);

    void OnStarted() override { Start(Convert()); }

private:
    Routine Convert();
};
