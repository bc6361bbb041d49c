#include "engine/draw/render_queue.h"

#include <algorithm>
#include <utility>

namespace {

int drawCalls = 0;

}  // namespace

void RenderQueue::Add(const Mesh& mesh, const Transform::Placement* placement, std::shared_ptr<Material> material,
                      std::shared_ptr<Texture> texture, RenderOrder order, std::optional<Rect> clip, float opacity,
                      const Material* overrides) {
    if (mesh.indices.empty() || opacity <= 0) return;
    if (!material) material = Material::Plain();
    items.push_back({&mesh, placement, std::move(material), std::move(texture), overrides, clip, opacity, order});
}

void RenderQueue::Draw(Rect view, Target target) {
    static Batcher batcher;  // its memory serves one picture after the other
    std::vector<const RenderItem*> ordered;
    ordered.reserve(items.size());
    for (const RenderItem& item : items) ordered.push_back(&item);
    auto isBefore = [](const RenderItem* a, const RenderItem* b) { return a->order < b->order; };
    std::stable_sort(ordered.begin(), ordered.end(), isBefore);
    for (const RenderItem* item : ordered) batcher.Add(*item, view);

    float sx = 2 / view.width, sy = (target == Target::Texture ? -2 : 2) / view.height;
    Vec2 centre = view.Centre();
    drawCalls += batcher.Send({sx, 0, 0, 0, 0, sy, 0, 0, 0, 0, 0, 0, -centre.x * sx, -centre.y * sy, 0, 1});
    items.clear();
}

int RenderQueue::TakeDrawCalls() { return std::exchange(drawCalls, 0); }
