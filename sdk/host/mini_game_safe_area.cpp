/*
 * Fits a panel under the host's row by anchors, which are shares of the screen and not pixels.
 * Refresh does nothing while the area is the same.
 */
#include "sdk/host/mini_game_safe_area.h"

#include <algorithm>

#include "engine/ui/canvas.h"

namespace Mistvale::Feedback {

// With 44 points of 3 pixels each, a screen 2400 high leaves 2268; a screen lower than the row
// leaves 0.
Rect MiniGameSafeArea::GetSafeArea() {
    const Vec2 screen = Canvas::ScreenSize();
    return {0, 0, screen.x, std::max(screen.y - Dpr * float(SafeTop), 0.f)};
}

void MiniGameSafeArea::Refresh() {
    if (GetSafeArea() == LastSafeArea) return;
    LastSafeArea = GetSafeArea();
    const Vec2 share = GetSafeArea().Size() / Canvas::ScreenSize();
    const Vec2 upper{ControlWidth ? share.x : 1, ControlHeight ? share.y : 1};
    auto panel = Get<UiRect>();
    panel->SetAnchors({0, 0}, upper);
    panel->SetPivot(panel->Pivot() * upper);
}

}  // namespace Mistvale::Feedback
