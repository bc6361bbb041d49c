#pragma once
#include "engine/ui/controls.h"

// The sheet behind a window: a tap on it does what one on the window's cross does. As long as there is no cross to be
// seen, the window must be answered.
class TapBeside : public Button {
public:
    Ref<Button> cross;  // set by the scene

    void OnClicked(const PointerTouch& touch) override {
        if (cross && cross->Object()->IsActiveInHierarchy()) cross->OnClicked(touch);
    }
};
