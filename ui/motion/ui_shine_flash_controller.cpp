#include "ui/motion/ui_shine_flash_controller.h"

#include <algorithm>

void UIShineFlashController::EnsureMaterialInstance() {
    if (!targetGraphic) targetGraphic = Get<Graphic>();
    if (runtimeMat || !targetGraphic) return;
    runtimeMat =
        targetGraphic->material ? std::make_shared<Material>(*targetGraphic->material) : Material::Of("UI/Flash");
    targetGraphic->material = runtimeMat;
    ResetMaterial();
}

void UIShineFlashController::ResetMaterial() {
    StopAllRoutines();
    if (runtimeMat) Show(0, 0);
}

void UIShineFlashController::PlayFlash() {
    EnsureMaterialInstance();
    if (!runtimeMat) return;
    StopAllRoutines();
    Start(Flash());
}

void UIShineFlashController::Show(float flash, float time) {
    runtimeMat->SetFloat("_Flash", flash);
    float share = shineDuration > 0 ? std::min(time / shineDuration, 1.f) : 1;
    if (playShine) runtimeMat->SetFloat("_ShineLocation", shineFrom + (shineTo - shineFrom) * share);
}

// In real time.
Routine UIShineFlashController::Flash() {
    float time = 0;
    while (time < flashIn) {
        time += Time::UnscaledDelta();
        Show(flashPeak * std::min(time / flashIn, 1.f), time);
        co_await NextFrame();
    }
    for (float fading = 0; fading < flashOut;) {
        fading += Time::UnscaledDelta();
        Show(flashPeak * (1 - std::min(fading / flashOut, 1.f)), time + fading);
        co_await NextFrame();
    }
    Show(0, 0);
}
