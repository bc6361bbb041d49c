#pragma once
#include "core/mono_singleton.h"

// Daily and weekly quests.
class QuestController : public MonoSingleton<QuestController> {
protected:
    void OnInitialized() override {}
};
