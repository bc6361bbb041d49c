#pragma once
#include "core/mono_singleton.h"

class PopUp;

// Rewards for coming back day after day. There is no calendar yet.
class LoginStreakController : public MonoSingleton<LoginStreakController> {
public:
    struct FreezeController {
        Ref<PopUp> saveYourStreakPopup;
    };
    // Set by the scene; absent until there are any.
    Ref<PopUp> dailyLoginPopup;
    FreezeController freezeController;

    void SetUIAndOpenPopUpIfNewDay(bool) {}
    void ShowPopUpIfReady() {}
    void OpenFromMenu() {}

protected:
    void OnInitialized() override {}
};
