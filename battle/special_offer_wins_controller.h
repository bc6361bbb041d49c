#pragma once
#include "core/mono_singleton.h"

// Easier games for those who bought the special offer.
class SpecialOfferWinsController : public MonoSingleton<SpecialOfferWinsController> {
protected:
    void OnInitialized() override {}
};
