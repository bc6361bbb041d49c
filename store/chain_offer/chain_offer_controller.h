#pragma once
#include "core/mono_singleton.h"

// Offers that unlock each other.
class ChainOfferController : public MonoSingleton<ChainOfferController> {
protected:
    void OnInitialized() override {}
};
