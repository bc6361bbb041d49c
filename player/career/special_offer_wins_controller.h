#pragma once
#include "core/mono_singleton.h"

// Easier games for those who bought the special offer.
class SpecialOfferWinsController : public MonoSingleton<SpecialOfferWinsController> {
public:
    int maxFreeGames = 15;
    int freeGames = 0;
    float factor = 0;  // how much of the boost is left, from 0 to 1

    void DetectPurchase();
    // A battle has ended. The factor follows with the next one.
    void DetectProgression();

protected:
    void OnInitialized() override;
};
