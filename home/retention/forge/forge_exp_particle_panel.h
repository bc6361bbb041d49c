#pragma once
#include <vector>

#include "engine/ui/ui_particles.h"
#include "ui/panel.h"

// Lets the experience of an upgrade fly from its button to the forge on the top bar.
class ForgeExpParticlePanel : public UIPanel::Panel {
public:
    Ref<UiParticles> singleExpPI, multipleExpPI;  // set by the scene

    void Init() override;
    void PlayExpParticles(Vec3 startPosition, int count);
    // What every level gives: a point for the forge, which flies there from the button that was pressed.
    static void Reward(const Ref<SceneObject>& button, int levels = 1);

    // Bursts of other panels that must outlive them.
    void TransportPI(Ref<UiParticles> particles);
    void ClearTransported();

private:
    std::vector<Ref<UiParticles>> transportedPIs;
};
