#pragma once
#include "core/mono_singleton.h"

// What the player's profile tells.
class ProfileInfoController : public MonoSingleton<ProfileInfoController> {
protected:
    void OnInitialized() override {}
};
