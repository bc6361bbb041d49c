#pragma once
#include "core/mono_singleton.h"

// The forge's season pass. It is not on sale yet.
class ForgePassController : public MonoSingleton<ForgePassController> {
public:
    Event<bool> OnPassActiveChanged;
    bool IsForgePassActive() const { return false; }

protected:
    void OnInitialized() override {}
};
