#pragma once
#include "ui/panel.h"

// Holds the controls of DebugController. It is there at once, and nothing else may lie over it.
class CheatsPanel : public UIPanel::Panel {
public:
    void Open(float animTime, bool animateFade) override;
    void Close(float animTime, bool) override { Panel::Close(animTime, false); }
};
