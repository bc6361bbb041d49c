#pragma once
#include "engine/ui/graphic.h"
#include "ui/motion/entrance_on_enable.h"

// Fades a picture in whenever its object is shown.
class FadeInOnEnable : public EntranceOnEnable {
public:
    Ref<Graphic> targetImage;  // the own picture, if the scene names no other
    float startAlpha = 0, targetAlpha = 1;

    void OnEnabled() override {
        if (!targetImage) targetImage = Get<Graphic>();
        if (targetImage) EntranceOnEnable::OnEnabled();
    }

protected:
    void Hide() override { targetImage->SetAlpha(startAlpha); }
    Tween Appear() override {
        return Tweens::Between<float>(targetImage, startAlpha, targetAlpha, animationDuration,
                                      [image = targetImage](float a) { image->SetAlpha(a); });
    }
};
