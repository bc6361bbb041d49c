#pragma once
#include "engine/draw/renderers.h"

// The light of a laser between two points.
class LaserBeam : public Component {
public:
    // Set in the template.
    Ref<LineRenderer> glow, core;
    Ref<SceneObject> end;  // shines where it burns

    void Show(Vec2 from, Vec2 to);

    void OnFrame() override;

private:
    float flicker = 0;
};
