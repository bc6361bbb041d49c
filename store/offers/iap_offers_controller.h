#pragma once
#include "core/mono_singleton.h"

// Offers within the menu's panels.
class IAP_OffersController : public MonoSingleton<IAP_OffersController> {
public:
    void PopulateResourcesPackCardsInPopUp() {}

protected:
    void OnInitialized() override {}
};
