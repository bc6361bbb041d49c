#include "devtools/debug_canvas/banner_ad_debug_display.h"

#include <algorithm>

namespace Mistvale::DebugCanvas {

void BannerAdDebugDisplay::SetWidth(int newWidth) {
    constexpr float aspect = 0.347f;
    width = std::clamp(newWidth, MinWidth, ScreenWidth);
    height = int(float(width) * aspect);
    UpdateSizeAndPosition();
}

void BannerAdDebugDisplay::SetStyle(int newLeft, int newTop, int newWidth, int newHeight) {
    left = newLeft;
    top = newTop;
    width = newWidth;
    height = newHeight;
    UpdateSizeAndPosition();
}

void BannerAdDebugDisplay::Show() {
    AdDebugDisplay::Show();
    top = ScreenHeight - height;
    UpdateSizeAndPosition();
}

// It keeps its shape on screens of every shape.
void BannerAdDebugDisplay::UpdateSizeAndPosition() {
    const Vec2 point = Get<UiRect>()->Size() / Vec2{ScreenWidth, ScreenHeight};
    plate->SetAnchors({0, 1}, {0, 1});
    plate->SetPivot({0, 1});
    plate->SetAnchoredPosition({point.x * float(left), -point.y * float(top)});
    plate->SetSize(Vec2{float(width), float(height)} * point.x);
}

}  // namespace Mistvale::DebugCanvas
