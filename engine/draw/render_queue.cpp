#include "engine/draw/render_queue.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/kept_screen.h"

void RenderQueue::Add(const Mesh& mesh, const Transform::Placement* placement, std::shared_ptr<Material> material,
                      std::shared_ptr<Texture> texture, RenderOrder order, std::optional<Rect> clip, float opacity,
                      const Material* overrides) {
    if (mesh.indices.empty() || opacity <= 0) return;
    if (!material) material = Material::Plain();
    items.push_back({&mesh, placement, std::move(material), std::move(texture), overrides, clip, opacity, order});
}

size_t RenderQueue::Fingerprint(Rect view, Vec2 pixels) const {
    Likeness print;
    auto add = [&](size_t value) { print.Add(value); };
    // Sizes are often whole and a half: those would be rounded now up, now down.
    auto addRounded = [&](float value) { add(size_t(std::lround(value + 0.237f))); };
    const Vec2 halfPixels = pixels * 2 / view.Size();
    for (const RenderItem& item : items) {
        add(item.texture ? item.texture->Handle() : 0);  // another one when a blurred picture has become sharp
        add(std::hash<const void*>()(item.material.get()));
        addRounded(item.opacity * 255);
        auto onScreen = [&](const Vertex& v) {
            Vec3 place = v.position;
            if (const Transform::Placement* p = item.placement)
                place = p->position + p->x * place.x + p->y * place.y + p->z * place.z;
            return (place.XY() - view.Min()) * halfPixels;
        };
        // Corners count from the first one: a shape that glides has changed once in half a
        // pixel, not each of its corners at another moment.
        Vec2 from;
        for (const Vertex& v : item.mesh->vertices) {
            Vec2 seen = onScreen(v) - from;
            for (float value : {seen.x, seen.y, v.uv[0].x * 4096, v.uv[0].y * 4096}) addRounded(value);
            for (uint8_t value : {v.color.r, v.color.g, v.color.b, v.color.a}) add(value);
            if (&v == &item.mesh->vertices.front()) from = seen;
        }
    }
    return print.Number();
}

void RenderQueue::Draw(Rect view, Target target) {
    if (target == Target::Screen && KeptScreen::IsWaiting()) return KeptScreen::Add(std::move(*this), view);
    static thread_local Batcher batcher;  // its memory serves one picture after the other
    Arrange(batcher, view, target);
    batcher.Send();
    items.clear();
}

void RenderQueue::Arrange(Batcher& batcher, Rect view, Target target) const {
    std::vector<const RenderItem*> ordered;
    ordered.reserve(items.size());
    for (const RenderItem& item : items) ordered.push_back(&item);
    auto isBefore = [](const RenderItem* a, const RenderItem* b) { return a->order < b->order; };
    std::stable_sort(ordered.begin(), ordered.end(), isBefore);
    batcher.Begin(view, target);
    for (const RenderItem* item : ordered) batcher.Add(*item);
}

int RenderQueue::TakeDrawCalls() { return Batcher::TakeCalls(); }
