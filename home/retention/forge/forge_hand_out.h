#pragma once
#include "ui/panel.h"

class MenuForgeProgressTracker;

// Whenever the menu opens, it counts the experience that was stored meanwhile, and lets the
// forge's bar show it. Afterwards it may tell that the pass's chest is full, or offer the pass.
class ForgeHandOut : public Component {
public:
    Ref<MenuForgeProgressTracker> tracker;  // set by the scene, both on the menu
    Ref<SceneObject> forgeOffer;
    float openingSeconds = UIPanel::Panel::FadeSeconds + 0.1f;

    void Begin();

    void OnStarted() override { OnEnabled(); }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Routine HandOut();
    Routine HandOutStored();
    void OnPassActiveChanged(bool isActive);

    RoutineHandle handOut;
    bool hasNews = false;  // it has unlocked something, or the bank is full
};
