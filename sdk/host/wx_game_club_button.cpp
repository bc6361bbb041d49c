/*
 * Turns the marker's rectangle into the whole numbers that the platform takes for its button.
 */
#include "sdk/host/wx_game_club_button.h"

#include "engine/ui/canvas.h"
#include "sdk/mv.h"

namespace Mistvale {

// Hosts count from the upper edge.
void WxGameClubButton::Show() {
    // Corner 0 is the lower left, 1 the upper left and 2 the upper right, so 2 minus 0 is the
    // size. On a screen 1000 high, an upper edge at 900 is passed on as 100.
    const auto corners = Get<UiRect>()->WorldCorners();
    const Vec2 upperLeft = corners[1].XY(), size = (corners[2] - corners[0]).XY();
    MV::Platform().ShowGameClubButton(int(upperLeft.x), int(Canvas::ScreenSize().y - upperLeft.y), int(size.x),
                                      int(size.y));
}

void WxGameClubButton::Hide() { MV::Platform().HideGameClubButton(); }

}  // namespace Mistvale
