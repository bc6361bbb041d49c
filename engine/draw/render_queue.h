#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/object/transform.h"

// All that one camera or canvas is about to draw, put in order and joined to as few calls
// as possible: neighbours with the same material and picture go in one.
class RenderQueue {
public:
    // Higher ones are drawn later, that is, in front. The first difference decides.
    struct Order {
        int layer = 0, order = 0;
        float depth = 0;  // nearer ones are higher
        uint32_t group = 0;
        int layerInGroup = 0, orderInGroup = 0;
        friend auto operator<=>(const Order&, const Order&) = default;
    };

    // The mesh and the placement must stay until Draw. Without a material it is a plain
    // picture. A clip is a part of the screen in pixels, beyond which nothing is drawn.
    void Add(const Mesh& mesh, const Transform::Placement* placement, std::shared_ptr<Material> material,
             std::shared_ptr<Texture> texture, Order order, std::optional<Rect> clip = {}, float opacity = 1);

    // The visible part of the world, which becomes the whole picture.
    void Draw(Rect view);

    // Since the last call of this: what a frame has cost.
    static int TakeDrawCalls();

private:
    struct Item {
        const Mesh* mesh;
        const Transform::Placement* placement;
        std::shared_ptr<Material> material;
        std::shared_ptr<Texture> texture;
        Order order;
        std::optional<Rect> clip;
        float opacity;
        bool JoinsWith(const Item& next) const;
    };
    void Append(const Item& item);
    void Flush(const Item& item, const float (&viewProjection)[16]);

    std::vector<Item> items;
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
};
