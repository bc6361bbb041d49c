#pragma once
#include "engine/ui/layout.h"

// The menu shows wild cards only while some are flying in.
class MainMenuWildCardHider : public Component {
public:
    Ref<SceneObject> wildCardDisplay;

    void HideWildCardDisplay() { Switch(false); }
    void ShowWildCardDisplay() { Switch(true); }

private:
    // The counters beside it make room.
    void Switch(bool isOn) {
        wildCardDisplay->SetActive(isOn);
        if (auto row = wildCardDisplay->Parent()->Get<LayoutGroup>()) row->LayOutSoon();
    }
};
