#pragma once
#include "core/mono_singleton.h"

// Shows new players what helper items and wheels are for. It has nothing to say yet.
class UtilitiesTutorialController : public MonoSingleton<UtilitiesTutorialController> {
public:
    void OpenedPanel() {}
    void OpenedTab(int) {}
    void ClickedOnItem() {}

protected:
    void OnInitialized() override {}
};
