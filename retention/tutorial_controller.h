#pragma once
#include "core/mono_singleton.h"

// Leads new players through their first steps.
class TutorialController : public MonoSingleton<TutorialController> {
protected:
    void OnInitialized() override {}
};
