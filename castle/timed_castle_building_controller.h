#pragma once
#include "core/mono_singleton.h"

// Works on the castle that take their time.
class TimedCastleBuildingController : public MonoSingleton<TimedCastleBuildingController> {
protected:
    void OnInitialized() override {}
};
