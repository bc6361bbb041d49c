#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/draw/batcher.h"

// All that one camera or canvas is about to draw.
class RenderQueue {
public:
    // The mesh, the placement and the overrides must stay until the end of the frame's drawing. Without a material it
    // is a plain picture. A clip is a part of the screen in pixels, beyond which nothing is
    // drawn.
    void Add(const Mesh& mesh, const Transform::Placement* placement, std::shared_ptr<Material> material,
             std::shared_ptr<Texture> texture, RenderOrder order, std::optional<Rect> clip = {}, float opacity = 1,
             const Material* overrides = nullptr);

    // The visible part of the world, which becomes the whole picture.
    using Target = Batcher::Target;
    void Draw(Rect view, Target target = Target::Screen);
    // Leaves it to the batcher to draw it. The queue must stay until then.
    void Arrange(Batcher& batcher, Rect view, Target target = Target::Screen) const;

    // Changes with everything that would be seen at this size, except for values of materials.
    size_t Fingerprint(Rect view, Vec2 pixels) const;

    // Since the last call of this: what a frame has cost.
    static int TakeDrawCalls();

private:
    std::vector<RenderItem> items;
};
