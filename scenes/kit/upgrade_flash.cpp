#include "scenes/kit/upgrade_flash.h"

#include "ui/motion/reset_particles_on_disable.h"

Ref<UIUpgradeFlash> AddUpgradeFlash(Ui picture) {
    auto flash = picture.Add<UIUpgradeFlash>();
    flash->flashParticle = AddSparks(picture, 26);
    return flash;
}

Ref<UiParticles> AddSparks(Ui parent, int count) {
    auto sparks = parent.Box("Sparks").Size(10, 10).Add<UiParticles>();
    sparks->sprite = Sprite::Find("effects/star");
    sparks->count = count;
    sparks->duration = 0.1f;
    sparks->life = {0.5f, 0.9f};
    sparks->burst = {130, 320};
    sparks->size = {30, 70};
    sparks->sizeAtEnd = 0;
    sparks->usesRealTime = true;
    sparks->SetColor(Color::Hex(0xFFE27A));
    sparks->Object()->Add<ResetParticlesOnDisable>();
    return sparks;
}
