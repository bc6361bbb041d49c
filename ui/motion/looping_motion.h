#pragma once
#include "engine/motion/transform_tweens.h"
#include "engine/ui/ui_rect.h"

// The base of the small endless movements that draw the eye: a ray that spins, an arrow that
// sweeps. One runs as long as its object is shown.
class LoopingMotion : public Component {
public:
    Ref<UiRect> target;  // the own rectangle, if the scene names no other

    void OnEnabled() override { StartLoop(); }
    void OnDisabled() override { StopLoop(); }
    void OnDestroyed() override { StopLoop(); }

    void StartLoop() {
        StopLoop();
        if (!target) target = Get<UiRect>();
        if (target) loop = MakeLoop();
    }
    void StopLoop() { loop.Kill(); }

protected:
    virtual Tween MakeLoop() = 0;
    Ref<SceneObject> Target() const { return target->Object(); }

    Tween loop;
};
