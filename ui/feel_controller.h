#pragma once
#include <initializer_list>

#include "core/mono_singleton.h"

// What the screen does when something heavy strikes: it shakes, flashes, bends. The scene
// wires up who does it; the battle says how heavy it was.
class FeelController : public MonoSingleton<FeelController> {
public:
    enum class FeelImpact { Small, Medium, Big };
    friend constexpr FeelImpact LastNamed(FeelImpact) { return FeelImpact::Big; }
    enum class FeelSpecialEffect { None, Chroma, LensDistortion, ScreenFlash };

    Wiring<> smallImpactFeedback, mediumImpactFeedback, bigImpactFeedback;
    Wiring<> chromaFeedback, lensDistortionFeedback, screenFlashFeedback;

    void PlayImpactFeedback(FeelImpact impact, std::initializer_list<FeelSpecialEffect> extras = {}) {
        GetImpactFeedback(impact)();
        for (FeelSpecialEffect extra : extras) Play(extra);
    }

protected:
    void OnInitialized() override {}

private:
    const Wiring<>& GetImpactFeedback(FeelImpact impact) const {
        if (impact == FeelImpact::Big) return bigImpactFeedback;
        return impact == FeelImpact::Medium ? mediumImpactFeedback : smallImpactFeedback;
    }
    void Play(FeelSpecialEffect extra) const {
        switch (extra) {
            case FeelSpecialEffect::None:
                return;
            case FeelSpecialEffect::Chroma:
                return chromaFeedback();
            case FeelSpecialEffect::LensDistortion:
                return lensDistortionFeedback();
            case FeelSpecialEffect::ScreenFlash:
                return screenFlashFeedback();
        }
    }
};
