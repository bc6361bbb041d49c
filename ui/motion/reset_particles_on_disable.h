#pragma once
#include "engine/ui/ui_particles.h"

// Clears a burst when its screen closes, or the rest of it would be seen at the next opening. Not for what flies into
// the purse: its landing counts.
class ResetParticlesOnDisable : public Component {
public:
    void OnDisabled() override {
        if (auto particles = Get<UiParticles>()) particles->StopAndClear();
    }
};
