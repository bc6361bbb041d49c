#pragma once
#include "engine/ui/pointer.h"

// Makes anything on a canvas clickable that is no button.
class PointerInterfaceEventNotifier : public Component, public HearsPresses {
public:
    Wiring<> onPointerClick;
    void OnClicked(const PointerTouch&) override { onPointerClick(); }
};
