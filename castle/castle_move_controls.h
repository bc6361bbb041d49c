#pragma once
#include "core/mono_singleton.h"

// Lets the player drive the castle before a shot, as far as the tank lasts.
class CastleMoveControls : public MonoSingleton<CastleMoveControls> {
protected:
    void OnInitialized() override {}
};
