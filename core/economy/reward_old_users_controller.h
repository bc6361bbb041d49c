#pragma once
#include "core/mono_singleton.h"

// Makes up to players of older versions for what changed.
class RewardOldUsersController : public MonoSingleton<RewardOldUsersController> {
protected:
    void OnInitialized() override {}
};
