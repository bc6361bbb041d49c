#pragma once
#include "ui/panel.h"

// Tells the player to tap while a spike or a burster flies.
class SpikeTriggerShowPanel : public UIPanel::Panel {
public:
    Ref<SceneObject> holder;

    void Open(float animTime = FadeSeconds, bool animateFade = true) override;
};
