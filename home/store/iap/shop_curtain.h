#pragma once
#include "ui/panel.h"

// Is on as long as the shop is open, and lets its screen come and go as softly as all others.
class ShopCurtain : public Component {
public:
    Ref<UIPanel::Panel> screen;  // set by the scene

    void OnEnabled() override { screen->Open(); }
    void OnDisabled() override {
        if (screen) screen->Close();
    }
};
