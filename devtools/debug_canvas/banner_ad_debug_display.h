#pragma once
#include "devtools/debug_canvas/ad_debug_display.h"
#include "engine/ui/ui_rect.h"

namespace Mistvale::DebugCanvas {

// Takes the place of a banner. It is measured in the points of a telephone that lies on its side, and counts them from
// the upper left corner of the screen.
class BannerAdDebugDisplay : public AdDebugDisplay {
public:
    static constexpr int ScreenWidth = 844, ScreenHeight = 390, MinWidth = 300;

    Ref<UiRect> plate;  // set by the scene

    // As wide as the screen at most. The height follows, as long as nobody sets a style.
    void SetWidth(int newWidth);
    void SetStyle(int newLeft, int newTop, int newWidth, int newHeight);
    int Width() const { return width; }
    int Height() const { return height; }

    // At the lower edge, wherever it was.
    void Show() override;

private:
    void UpdateSizeAndPosition();

    int left = 0, top = 0, width = ScreenWidth, height = 0;
};

}  // namespace Mistvale::DebugCanvas
