#pragma once
#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/object/transform.h"

// Where something stands in the order of drawing: its place in the outermost sorting group,
// then in the next one, and so on. The first difference decides.
struct RenderOrder {
    // Higher ones are drawn later, that is, in front.
    struct Place {
        int layer = 0, order = 0;
        float depth = 0;  // nearer ones are higher
        uint32_t group = 0;
        friend auto operator<=>(const Place&, const Place&) = default;
    };
    std::array<Place, 4> places;
    friend auto operator<=>(const RenderOrder&, const RenderOrder&) = default;
};

// One shape with its looks, as a queue holds it.
struct RenderItem {
    const Mesh* mesh;
    const Transform::Placement* placement;  // none: the mesh lies in the world already
    std::shared_ptr<Material> material;
    std::shared_ptr<Texture> texture;
    const Material* overrides;
    std::optional<Rect> clip;
    float opacity;
    RenderOrder order;

    bool LooksLike(const RenderItem& other) const {
        return material == other.material && texture == other.texture && overrides == other.overrides &&
               clip == other.clip;
    }
};

// Joins the shapes of one picture to as few calls as possible. Those that look alike go in
// one call, also when others come between them in the order, as long as they don't cover
// those others.
class Batcher {
public:
    // What of the world becomes the whole picture. Textures are drawn upside down: their first row is the top one, as
    // in any image.
    enum class Target { Screen, Texture };
    void Begin(Rect view, Target target);
    // In the order of drawing. The item must stay until it is sent. Outside the view it costs
    // nothing, so a shader must not carry it there from elsewhere.
    void Add(const RenderItem& item);
    // Tells the parts of the picture what they will show.
    void Describe(PictureTiles& tiles) const;
    // Draws it, or only some parts of a picture of this size, in pixels.
    void Send();
    void Send(Vec2 size, const std::vector<Rect>& parts);
    // How many calls that has taken since the last call of this.
    static int TakeCalls();

private:
    static constexpr int None = -1;
    // A shape whose vertices lie ready in the world.
    struct Shape {
        const RenderItem* item;
        Rect bounds;
        uint32_t firstVertex;
        int next = None;  // in the same batch
    };
    struct Batch {
        Rect bounds;
        int first, last, count = 1;
    };
    struct Part {
        Rect area;                 // of the world
        std::optional<Rect> clip;  // the same in pixels; none when it is all of the picture
    };
    // What a batch draws of one part.
    struct Call {
        const Batch* batch;
        std::optional<Rect> clip;
        size_t firstIndex, indexCount;
    };

    Rect AddVertices(const RenderItem& item);
    void Describe(const Shape& shape, Likeness likeness, PictureTiles& tiles) const;
    Batch* BatchFor(const Shape& shape);
    bool Covers(const Shape& shape, const Batch& batch) const;
    void AddIndices(const Shape& shape, Rect area);
    void AddCall(const Batch& batch, const Part& part);
    template <class Condition>
    bool HaveAllCorners(const Batch& batch, Condition condition) const;
    bool IsOpaque(const Batch& batch) const;
    bool Apply(const Batch& batch, const float (&viewProjection)[16]) const;
    Rect InPicture(Rect area, Vec2 size) const;
    void Send(const std::vector<Part>& parts);
    void SendToGpu() const;

    Rect view;
    Target target = Target::Screen;
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<Shape> shapes;
    std::vector<Batch> batches;
    std::vector<Call> calls;
};
