#pragma once
#include "core/mono_singleton.h"

// Offers that come and go.
class IAP_OffersController : public MonoSingleton<IAP_OffersController> {
protected:
    void OnInitialized() override {}
};
