#pragma once
#include "core/mono_singleton.h"

// Tells all buttons that offer a video when something has changed for each of them.
class RVButtonsController : public MonoSingleton<RVButtonsController> {
public:
    Event<> UpdateNoRvBought, ResetRvCount;

    // The time without videos has begun, or is over.
    void UpdateNoRVBought() { UpdateNoRvBought(); }
    // A new day.
    void ResetAllRVButtons() { ResetRvCount(); }

protected:
    void OnInitialized() override {}
};
