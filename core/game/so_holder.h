#pragma once
#include "core/mono_singleton.h"

// Hands out the records that many parts of the game share.
class SOHolder : public MonoSingleton<SOHolder> {
protected:
    void OnInitialized() override {}
};
