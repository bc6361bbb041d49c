#pragma once
#include "engine/motion/transform_tweens.h"
#include "ui/motion/entrance_on_enable.h"

// Grows out of nothing whenever its object is shown, a little too far and back.
class PopInOnEnable : public EntranceOnEnable {
public:
    Ref<SceneObject> target;  // the own object, if the scene names no other
    float startScale = 0, targetScale = 1;

protected:
    void Hide() override { Grown()->transform.SetLocalScale(Vec3::One() * startScale); }
    Tween Appear() override { return Tweens::Scale(Grown(), targetScale, animationDuration).Eased(Ease::OutBack); }

private:
    Ref<SceneObject> Grown() const { return target ? target : Ref<SceneObject>(Object()); }
};
