#pragma once
#include "core/mono_singleton.h"

// Trainings of units that take their time.
class TimedUnitsUpgradeController : public MonoSingleton<TimedUnitsUpgradeController> {
protected:
    void OnInitialized() override {}
};
