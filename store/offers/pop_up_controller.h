#pragma once
#include <string>

#include "core/mono_singleton.h"

// Brings up offers, one at a time and not too often. There are no offers yet.
class PopUpController : public MonoSingleton<PopUpController> {
public:
    bool IsPopUpOpen() const { return false; }
    void ForceShowLosePopup() {}
    void ShowPopUpAtStart() {}
    void OnMainMenuOpened() {}
    void ForceRealShowPopupOnce(const std::string&) {}

protected:
    void OnInitialized() override {}
};
