#include "scenes/kit/zoomed_room.h"

#include <algorithm>

#include "engine/ui/canvas.h"

Made<UiRect> AddZoomedRoom(Ui parent) {
    const Vec2 screen = Canvas::ScreenSize();
    const float zoom = std::clamp(2 * screen.y / screen.x, 1.f, 1.35f), edge = 0.5f - 0.5f / zoom;
    auto room = parent.Box("Room").Fill();
    room->SetAnchors({edge, edge}, {1 - edge, 1 - edge});
    room->Place().SetLocalScale(Vec3::One() * zoom);
    return room;
}
