#pragma once
#include <functional>

#include "core/mono_singleton.h"
#include "engine/ui/ui_particles.h"
#include "player/purse/currency_type.h"

class MainMenuWildCardHider;

// Lets rewards fly from where they were won to their counter. Every flight is a copy of the
// burst that the scene holds, so several may be in the air; it goes with its last piece.
class ParticleImageController : public MonoSingleton<ParticleImageController> {
public:
    using Callback = std::function<void()>;

    // The counter shows the named change when the first piece lands.
    void PlayCurrency(Ref<UiParticles> source, CurrencyType type, const std::string& animationId,
                      Ref<MainMenuWildCardHider> wildCardHider = nullptr);
    void PlayCustomCallback(Ref<UiParticles> source, Callback onFirst, Callback onAny = {}, bool destroyOnLast = true);
    void Play(Ref<UiParticles> source);

protected:
    void OnInitialized() override {}

private:
    Ref<UiParticles> CopyOf(Ref<UiParticles> source);
    Ref<UiParticles> Launch(Ref<UiParticles> source, Callback onFirst, Callback onAny, Callback onLast);
};
