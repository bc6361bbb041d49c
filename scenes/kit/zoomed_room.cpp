#include "scenes/kit/zoomed_room.h"

#include <algorithm>

#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"

namespace {

// Zooms its room, and anew when the window takes another shape.
class Zoom : public Component {
public:
    void OnWoken() override {
        Object()->Parent()->Get<UiRect>()->onResized.Add(this, &Zoom::Fit);
        Fit();
    }
    void Fit() {
        const Vec2 screen = Canvas::ScreenSize();
        const float zoom = std::clamp(2 * screen.y / screen.x, 1.f, 1.35f), edge = 0.5f - 0.5f / zoom;
        Get<UiRect>()->SetAnchors({edge, edge}, {1 - edge, 1 - edge});
        Place().SetLocalScale(Vec3::One() * zoom);
        // The row stands in the middle of its height.
        if (auto row = Object()->GetInChildren<LayoutGroup>(SceneObject::Inactive::Included)) row->LayOutSoon();
    }
};

}  // namespace

Made<UiRect> AddZoomedRoom(Ui parent) {
    auto room = parent.Box("Room").Fill();
    room.Add<Zoom>()->Fit();
    return room;
}
