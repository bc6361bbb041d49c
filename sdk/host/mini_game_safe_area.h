#pragma once
#include "engine/ui/ui_rect.h"

namespace Mistvale::Feedback {

// Keeps a panel below what a host shows at the upper edge of the screen.
class MiniGameSafeArea : public Component {
public:
    // Of the host's own row, and how many pixels one of its points is.
    static inline int SafeTop = 44;
    static inline float Dpr = 3;

    bool ControlWidth = false, ControlHeight = true;  // which sides follow

    static Rect GetSafeArea();  // in pixels
    void Refresh();             // once the screen has changed

    void OnWoken() override { Refresh(); }

private:
    Rect LastSafeArea;
};

}  // namespace Mistvale::Feedback
