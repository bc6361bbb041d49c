#pragma once
#include <array>

#include "ui/kit/background.h"

// Lets the two colours of a plate flow through all rarities, one behind the other.
class BackgroundGradientColorCycler : public Component {
public:
    float transitionTime = 1;
    bool autoStart = true;
    Color grey{0.5f, 0.5f, 0.5f}, green{0, 1, 0}, blue{0.2f, 0.4f, 1}, purple{0.6f, 0.2f, 0.8f}, orange{1, 0.55f, 0.1f};

    void StartCycling() {
        progress = 0;
        isCycling = true;
    }
    void StopCycling() { isCycling = false; }

    void OnEnabled() override {
        if (autoStart) StartCycling();
    }
    void OnDisabled() override { StopCycling(); }
    void OnFrame() override {
        auto background = Get<Tessaro::Background>();
        if (!isCycling || !background) return;
        progress = std::fmod(progress + Time::Delta() / transitionTime, 5.f);
        background->Change([this](Tessaro::BackgroundLook& l) {
            l.gradientFrom = ColourAt(progress);
            l.gradientTo = ColourAt(progress + 1);
        });
    }

private:
    Color ColourAt(float place) const {
        const std::array<Color, 5> colours{grey, green, blue, purple, orange};
        auto i = size_t(place);
        return LerpUnclamped(colours[i % 5], colours[(i + 1) % 5], place - float(i));
    }

    float progress = 0;  // in transitions
    bool isCycling = false;
};
