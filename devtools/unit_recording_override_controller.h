#pragma once
#include "core/mono_singleton.h"

// Shows chosen units in captures for the makers.
class UnitRecordingOverrideController : public MonoSingleton<UnitRecordingOverrideController> {
protected:
    void OnInitialized() override {}
};
