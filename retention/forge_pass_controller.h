#pragma once
#include "core/mono_singleton.h"

// The forge's season pass.
class ForgePassController : public MonoSingleton<ForgePassController> {
protected:
    void OnInitialized() override {}
};
