#pragma once
#include "core/mono_singleton.h"

// The helper items on both castles in a battle.
class HelperItemsController : public MonoSingleton<HelperItemsController> {
protected:
    void OnInitialized() override {}
};
