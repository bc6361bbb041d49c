#pragma once
#include "core/mono_singleton.h"

namespace Tessaro::Internal::IAP {

// The store: its shelves, its prices and what was bought.
class StoreController : public MonoSingleton<StoreController> {
protected:
    void OnInitialized() override {}
};

}  // namespace Tessaro::Internal::IAP
