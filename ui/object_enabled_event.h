#pragma once
#include "engine/motion/transform_tweens.h"

// Lets something grow out of nothing whenever this is shown.
class ObjectEnabledEvent : public Component {
public:
    Ref<SceneObject> holder;
    float goUpTime = 0.5f;
    Vec3 targetScale{1, 1, 1};

    void OnEnabled() override {
        if (!holder) return;
        holder->transform.SetLocalScale({});
        Tweens::Scale(holder, targetScale, goUpTime).Eased(Ease::OutBack);
    }
};
