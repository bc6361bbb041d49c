#pragma once
#include "engine/object/component.h"

// The menu shows wild cards only while some are flying in.
class MainMenuWildCardHider : public Component {
public:
    Ref<SceneObject> wildCardDisplay;

    void HideWildCardDisplay() { wildCardDisplay->SetActive(false); }
    void ShowWildCardDisplay() { wildCardDisplay->SetActive(true); }
};
