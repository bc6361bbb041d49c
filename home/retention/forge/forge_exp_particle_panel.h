#pragma once
#include <vector>

#include "engine/ui/ui_particles.h"
#include "ui/panel.h"

// Lets the experience of an upgrade fly from its button to the forge on the top bar.
class ForgeExpParticlePanel : public UIPanel::Panel {
public:
    Ref<UiParticles> singleExpPI, multipleExpPI;  // set by the scene

    void PlayExpParticles(Vec3 startPosition, int count);

    // Bursts of other panels that must outlive them.
    void TransportPI(Ref<UiParticles> particles);
    void ClearTransported();

private:
    std::vector<Ref<UiParticles>> transportedPIs;
};
