#pragma once
#include "engine/draw/camera.h"
#include "engine/ui/canvas_group.h"

// Shows the unit that aims up close, as the finger and the wide view make it small. It can only be seen meanwhile.
class MagnifierView : public Component {
public:
    Ref<Camera> lens;
    Ref<CanvasGroup> group;
    Vec2 offset{0.6f, 0.5f};  // from the muzzle, towards the enemy

    void OnLateFrame() override;
};
