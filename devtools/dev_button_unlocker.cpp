#include "devtools/dev_button_unlocker.h"

#include "engine/input/input.h"
#include "engine/ui/ui_rect.h"

namespace {

constexpr Vec2 corners[] = {{0, 1}, {0, 0}, {1, 0}, {0, 1}};  // in the fourth one hangs the way out

}  // namespace

void DevButtonUnlocker::OnFrame() {
    const auto panel = Get<UiRect>();
    if (!Input::IsPressed() || !panel->ContainsWorldPoint(Input::Pointer())) return;
    const Rect area = panel->Local();
    const Vec2 room = area.Size() - Vec2{Corner, Corner};
    const auto isIn = [&](Vec2 corner) {
        const Rect zone{area.x + room.x * corner.x, area.y + room.y * corner.y, Corner, Corner};
        return zone.Contains(panel->Place().ToLocal(Input::Pointer()).XY());
    };
    if (!isIn(corners[tapped])) tapped = 0;
    if (isIn(corners[tapped])) ++tapped;
    if (tapped < std::size(corners)) return;
    tapped = 0;
    for (const auto& button : devButtons) button->SetActive(true);
}
