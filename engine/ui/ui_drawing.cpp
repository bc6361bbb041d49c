#include "engine/ui/ui_drawing.h"

#include "engine/draw/camera.h"
#include "engine/draw/drawing_turn.h"
#include "engine/draw/gpu.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

namespace {

void DrawCanvases(Canvas::Space space, Rect view) {
    Vec2 scale = Gpu::Size() / view.Size();
    RenderQueue queue;
    int place = 0;
    for (const Canvas::Shown& shown : Canvas::ShownGraphics(space)) {
        if (shown.group.opacity <= 0) continue;  // a cover that waits for its next time
        std::optional<Rect> clip;
        if (shown.clip) {
            Vec2 low = (shown.clip->Min() - view.Min()) * scale, size = shown.clip->Size() * scale;
            clip = {low.x, low.y, size.x, size.y};
        }
        Graphic& graphic = *shown.graphic;
        const Mesh& shape = graphic.Shape();
        const Transform::Placement* where = &graphic.Place().World();
        queue.Add(shape, where, graphic.material, graphic.Picture(), {0, place++}, clip, shown.group.opacity);
        const Graphic::Core& core = graphic.OwnCore();
        queue.Add(core.mesh, where, core.material, nullptr, {0, place++}, clip, shown.group.opacity);
    }
    const DrawingTurn turn;
    queue.Draw(view);
}

}  // namespace

void DrawUi() {
    if (Ref<Camera> main = Camera::Main()) DrawCanvases(Canvas::Space::World, main->View());
    DrawCanvases(Canvas::Space::Screen, {0, 0, Canvas::ScreenSize().x, Canvas::ScreenSize().y});
}
