#pragma once
#include "engine/ui/graphic.h"

// Lets a picture flash up while a light runs over it. It works on a material of its own, whose
// shader reads "_Flash" and "_ShineLocation".
class UIShineFlashController : public Component {
public:
    Ref<Graphic> targetGraphic;  // the own one, if the scene names no other
    float flashPeak = 1.25f, flashIn = 0.06f, flashOut = 0.15f;
    bool playShine = true;
    float shineDuration = 0.35f, shineFrom = -0.5f, shineTo = 1.5f;

    void PlayFlash();

    void OnWoken() override { EnsureMaterialInstance(); }

protected:
    void EnsureMaterialInstance();
    void ResetMaterial();

private:
    Routine Flash();
    void Show(float flash, float time);

    std::shared_ptr<Material> runtimeMat;
};
