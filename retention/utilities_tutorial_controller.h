#pragma once
#include "core/mono_singleton.h"

// Shows new players what helper items and wheels are good for.
class UtilitiesTutorialController : public MonoSingleton<UtilitiesTutorialController> {
protected:
    void OnInitialized() override {}
};
