#pragma once
#include "core/mono_singleton.h"

// The buttons that offer a video for a reward.
class RVButtonsController : public MonoSingleton<RVButtonsController> {
protected:
    void OnInitialized() override {}
};
