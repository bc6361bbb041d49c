#pragma once
#include "engine/ui/ui_particles.h"
#include "ui/motion/ui_shine_flash_controller.h"

// The flash of something that has just become better, with a burst of sparks.
class UIUpgradeFlash : public UIShineFlashController {
public:
    Ref<UiParticles> flashParticle;  // may be absent

    void Flash() {
        if (flashParticle) flashParticle->Play();
        PlayFlash();
    }

    void OnEnabled() override { ResetMaterial(); }
};
