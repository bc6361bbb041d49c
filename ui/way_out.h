#pragma once
#include "engine/ui/controls.h"

// On a button that leads out of its window or screen.
class WayOut : public Component {
public:
    bool leadsHome = false;  // out of a screen: taken only where no window is open

    // The one of the topmost window, if a finger could press it now.
    static Ref<Button> Nearest();
};
