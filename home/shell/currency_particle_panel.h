#pragma once
#include "engine/ui/ui_particles.h"
#include "player/purse/currency_type.h"
#include "ui/panel.h"

// Lets rewards fly: one burst for each currency, from the place of the reward to its counter
// on the top bar or to any other target.
class CurrencyParticlePanel : public UIPanel::Panel {
public:
    Ref<UiParticles> coinsPI, woodPI, gemsPI, wildCardsPI;

    // `animationId` names the change of the amount that shows when the first piece lands.
    void PlayParticle(CurrencyType type, Vec3 startPosition, const std::string& animationId);
    // The same for everybody. Where nothing can fly, the counter shows the change at once.
    static void Fly(CurrencyType type, Vec3 from, const std::string& animationId);
    void PlayParticleToTarget(CurrencyType type, Vec3 startPosition, Ref<UiRect> target,
                              const std::string& animationId = "", std::function<void()> onAnyParticleHit = {});
    // For whoever waits for the landing.
    float GetEstimatedParticleDuration(CurrencyType type) const;

    // Bursts of other panels that must outlive them.
    void TransportPI(Ref<UiParticles> particles);
    void ClearParticleImages();

private:
    Ref<UiParticles> EmitterFor(CurrencyType type) const;
    Ref<UiParticles> Aimed(CurrencyType type, Vec3 from, Ref<UiRect> target) const;

    std::vector<Ref<UiParticles>> transportedPIs;
};
