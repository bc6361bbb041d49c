#pragma once
#include "ui/panel.h"

// The menu's screen for building the castle.
class CastlePanel : public UIPanel::Panel {
public:
    // At once, without asking the panel manager.
    void ForceClose() { Close(); }
};
