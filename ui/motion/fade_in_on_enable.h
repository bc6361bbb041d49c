#pragma once
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"

// Fades a picture in whenever its object is shown.
class FadeInOnEnable : public Component {
public:
    Ref<Graphic> targetImage;  // the own picture, if the scene names no other
    float animationDuration = 0.4f, startAlpha = 0, targetAlpha = 1, delay = -1;
    Event<> onAnimationFinished;

    // For the next time it is shown.
    void SetDelayAndDuration(float newDelay, float duration) {
        delay = newDelay;
        animationDuration = duration;
    }

    void OnEnabled() override {
        if (!targetImage) targetImage = Get<Graphic>();
        if (targetImage) Start(FadeIn());
    }
    void OnDisabled() override { fade.Kill(); }

private:
    Routine FadeIn() {
        targetImage->SetAlpha(startAlpha);
        if (delay <= 0)
            co_await EndOfFrame();
        else
            co_await Seconds(delay);
        fade = Tweens::Between<float>(targetImage, startAlpha, targetAlpha, animationDuration,
                                      [image = targetImage](float a) { image->SetAlpha(a); })
                   .OnComplete([this] { onAnimationFinished(); })
                   .OwnedBy(this);
    }

    Tween fade;
};
