#pragma once
#include "engine/motion/transform_tweens.h"

// Grows out of nothing whenever its object is shown, a little too far and back.
class PopInOnEnable : public Component {
public:
    Ref<SceneObject> target;  // the own object, if the scene names no other
    float animationDuration = 0.4f, startScale = 0, targetScale = 1, delay = -1;
    Event<> onAnimationFinished;

    // For the next time it is shown.
    void SetDelayAndDuration(float newDelay, float duration) {
        delay = newDelay;
        animationDuration = duration;
    }

    void OnEnabled() override { Start(PopIn()); }
    void OnDisabled() override { growth.Kill(); }

private:
    Routine PopIn() {
        Ref<SceneObject> grown = target ? target : Ref<SceneObject>(Object());
        grown->transform.SetLocalScale(Vec3::One() * startScale);
        if (delay <= 0)
            co_await EndOfFrame();
        else
            co_await Seconds(delay);
        growth = Tweens::Scale(grown, targetScale, animationDuration)
                     .Eased(Ease::OutBack)
                     .OnComplete([this] { onAnimationFinished(); })
                     .OwnedBy(this);
    }

    Tween growth;
};
