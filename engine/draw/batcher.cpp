#include "engine/draw/batcher.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <utility>

#include "engine/draw/clip.h"
#include "engine/draw/gpu.h"
#include "engine/object/time.h"

namespace {

thread_local int sentCalls = 0;

// The buffers that all queues of one thread stream their vertices through.
void BindBuffers() {
    static thread_local unsigned layout = 0, buffers[2];
    static thread_local int session = 0;
    if (session == Gpu::Session()) {
        glBindVertexArray(layout);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        return;
    }
    session = Gpu::Session();
    // Some cards take what reaches the window for measured light, and brighten it.
    if (epoxy_has_gl_extension("GL_EXT_sRGB_write_control")) glDisable(GL_FRAMEBUFFER_SRGB);
    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glGenVertexArrays(1, &layout);
    glGenBuffers(2, buffers);
    glBindVertexArray(layout);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    struct Attribute {
        int count;
        GLenum type;
        size_t offset;
    };
    const Attribute attributes[] = {
        {3, GL_FLOAT, offsetof(Vertex, position)}, {4, GL_UNSIGNED_BYTE, offsetof(Vertex, color)},
        {4, GL_FLOAT, offsetof(Vertex, uv)},       {4, GL_FLOAT, offsetof(Vertex, uv) + 16},
        {4, GL_FLOAT, offsetof(Vertex, uv) + 32},  {4, GL_FLOAT, offsetof(Vertex, uv) + 48},
        {3, GL_FLOAT, offsetof(Vertex, normal)},   {4, GL_FLOAT, offsetof(Vertex, tangent)}};
    for (GLuint i = 0; i < 8; ++i) {
        const Attribute& a = attributes[i];
        glEnableVertexAttribArray(i);
        glVertexAttribPointer(i, a.count, a.type, a.type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(a.offset));
    }
}

}  // namespace

void Batcher::Begin(Rect newView, Target newTarget) {
    view = newView;
    target = newTarget;
    vertices.clear();
    shapes.clear();
    batches.clear();
}

void Batcher::Add(const RenderItem& item) {
    auto firstVertex = uint32_t(vertices.size());
    Shape shape{&item, AddVertices(item), firstVertex};
    if (!shape.bounds.Overlaps(view)) return vertices.resize(firstVertex);
    int index = int(shapes.size());
    if (Batch* batch = BatchFor(shape)) {
        batch->bounds = batch->bounds.Joined(shape.bounds);
        shapes[size_t(batch->last)].next = index;
        batch->last = index;
        ++batch->count;
    } else {
        batches.push_back({shape.bounds, index, index});
    }
    shapes.push_back(shape);
}

// Gives the part of the world that they fill.
Rect Batcher::AddVertices(const RenderItem& item) {
    size_t first = vertices.size();
    vertices.insert(vertices.end(), item.mesh->vertices.begin(), item.mesh->vertices.end());
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (size_t i = first; i < vertices.size(); ++i) {
        Vertex& v = vertices[i];
        if (item.placement) {
            const Transform::Placement& p = *item.placement;
            v.position = p.position + p.x * v.position.x + p.y * v.position.y + p.z * v.position.z;
        }
        if (item.opacity < 1) v.color.a = uint8_t(float(v.color.a) * item.opacity);
        low = {std::min(low.x, v.position.x), std::min(low.y, v.position.y)};
        high = {std::max(high.x, v.position.x), std::max(high.y, v.position.y)};
    }
    return Rect::FromCorners(low, high);
}

// The last one that looks the same, unless the shape covers something drawn after it.
Batcher::Batch* Batcher::BatchFor(const Shape& shape) {
    // To search on would cost more than another call.
    constexpr size_t mostBatches = 16;
    constexpr int mostShapes = 400;
    int seen = 0;
    for (size_t back = 1; back <= std::min(batches.size(), mostBatches) && seen < mostShapes; ++back) {
        Batch& batch = batches[batches.size() - back];
        if (shapes[size_t(batch.first)].item->LooksLike(*shape.item)) return &batch;
        if (!batch.bounds.Overlaps(shape.bounds)) continue;
        if (Covers(shape, batch)) return nullptr;
        seen += batch.count;
    }
    return nullptr;
}

bool Batcher::Covers(const Shape& shape, const Batch& batch) const {
    for (int i = batch.first; i != None; i = shapes[size_t(i)].next)
        if (shapes[size_t(i)].bounds.Overlaps(shape.bounds)) return true;
    return false;
}

// In its pixels, whose rows count as they lie in memory.
Rect Batcher::InPicture(Rect area, Vec2 size) const {
    const Vec2 scale = size / view.Size();
    const float row = target == Target::Texture ? view.Max().y - area.Max().y : area.y - view.y;
    return {(area.x - view.x) * scale.x, row * scale.y, area.width * scale.x, area.height * scale.y};
}

void Batcher::Describe(PictureTiles& tiles) const {
    const auto time = float(Time::UnscaledNow());
    for (const Batch& batch : batches) {
        const RenderItem& item = *shapes[size_t(batch.first)].item;
        Likeness common = item.material->LookAt(time, item.overrides);
        common.Add(&view, sizeof(view));
        if (item.clip) common.Add(&*item.clip, sizeof(*item.clip));
        for (int i = batch.first; i != None; i = shapes[size_t(i)].next) Describe(shapes[size_t(i)], common, tiles);
    }
}

void Batcher::Describe(const Shape& shape, Likeness likeness, PictureTiles& tiles) const {
    const std::vector<Vertex>& corners = shape.item->mesh->vertices;
    const Rect place = InPicture(shape.bounds, tiles.Size());
    likeness.Add(&vertices[shape.firstVertex], corners.size() * sizeof(Vertex));
    const std::shared_ptr<Texture>& texture = shape.item->texture;
    const bool isWhole = target == Target::Screen && corners.size() == 4 && place.width > 0 && place.height > 0;
    if (isWhole && texture && texture->tiles.Size() != Vec2()) {
        auto seenAt = [&](const Vertex& v) { return Vec2{v.uv[0].x, v.uv[0].y} * texture->Size(); };
        return tiles.Cover(place, likeness, texture->tiles, seenAt(corners[0]), seenAt(corners[2]));
    }
    if (texture) likeness.Add(texture->CurrentVersion());
    const Rect seen = shape.item->clip ? place.Common(*shape.item->clip) : place;
    if (seen.width > 0 && seen.height > 0) tiles.Cover(seen, likeness);
}

void Batcher::Send() { Send({{view, {}}}); }

void Batcher::Send(Vec2 size, const std::vector<Rect>& parts) {
    std::vector<Part> seen;
    const Vec2 unit = view.Size() / size, rounding = unit / 2;
    for (const Rect& part : parts) {
        const Vec2 low{part.x, target == Target::Texture ? size.y - part.Max().y : part.y};
        const Vec2 from = view.Min() + low * unit, to = from + part.Size() * unit;
        seen.push_back({Rect::FromCorners(from - rounding, to + rounding), part});
    }
    Send(seen);
}

void Batcher::Send(const std::vector<Part>& parts) {
    indices.clear();
    calls.clear();
    for (const Batch& batch : batches)
        for (const Part& part : parts) AddCall(batch, part);
    sentCalls += int(calls.size());
    if (Gpu::IsThere() && !calls.empty()) SendToGpu();
}

int Batcher::TakeCalls() { return std::exchange(sentCalls, 0); }

void Batcher::AddCall(const Batch& batch, const Part& part) {
    if (!batch.bounds.Overlaps(part.area)) return;
    const size_t firstIndex = indices.size();
    for (int i = batch.first; i != None; i = shapes[size_t(i)].next) AddIndices(shapes[size_t(i)], part.area);
    if (indices.size() == firstIndex) return;
    std::optional<Rect> clip = shapes[size_t(batch.first)].item->clip;
    if (part.clip) clip = clip ? clip->Common(*part.clip) : *part.clip;
    calls.push_back({&batch, clip, firstIndex, indices.size() - firstIndex});
}

// Of a long shape, such as the ground, only the triangles near that part.
void Batcher::AddIndices(const Shape& shape, Rect area) {
    if (!shape.bounds.Overlaps(area)) return;
    constexpr size_t longFrom = 60;
    const std::vector<uint16_t>& all = shape.item->mesh->indices;
    bool isLong = all.size() >= longFrom && shape.bounds.Joined(area) != area;
    for (size_t i = 0; i + 2 < all.size(); i += 3) {
        uint32_t corners[] = {shape.firstVertex + all[i], shape.firstVertex + all[i + 1],
                              shape.firstVertex + all[i + 2]};
        if (isLong) {
            const Vec3 &a = vertices[corners[0]].position, &b = vertices[corners[1]].position,
                       &c = vertices[corners[2]].position;
            if (std::max({a.x, b.x, c.x}) < area.x || std::min({a.x, b.x, c.x}) > area.Max().x) continue;
            if (std::max({a.y, b.y, c.y}) < area.y || std::min({a.y, b.y, c.y}) > area.Max().y) continue;
        }
        indices.insert(indices.end(), std::begin(corners), std::end(corners));
    }
}

template <class Condition>
bool Batcher::HaveAllCorners(const Batch& batch, Condition condition) const {
    for (int i = batch.first; i != None; i = shapes[size_t(i)].next) {
        const auto first = vertices.begin() + shapes[size_t(i)].firstVertex;
        if (!std::all_of(first, first + long(shapes[size_t(i)].item->mesh->vertices.size()), condition)) return false;
    }
    return true;
}

// Whether nothing shines through: then the colours below needn't be read.
bool Batcher::IsOpaque(const Batch& batch) const {
    const RenderItem& look = *shapes[size_t(batch.first)].item;
    static const ShaderProperty picture("_MainTex");
    if (look.material != Material::Plain() && !look.material->isOpaque) return false;
    if (look.texture ? !look.texture->isOpaque : look.overrides && look.overrides->Has(picture)) return false;
    return HaveAllCorners(batch, [](const Vertex& v) { return v.color.a == 255; });
}

// Gives whether nothing shines through.
bool Batcher::Apply(const Batch& batch, const float (&viewProjection)[16]) const {
    const RenderItem& look = *shapes[size_t(batch.first)].item;
    const bool isOpaque = IsOpaque(batch);
    const bool isCopied = isOpaque && look.material == Material::Plain() &&
                          HaveAllCorners(batch, [](const Vertex& v) { return v.color == Color32(); });
    const Material& material = isCopied ? *Material::Untinted() : *look.material;
    material.Apply(viewProjection, float(Time::UnscaledNow()), look.texture.get(), look.overrides);
    return isOpaque;
}

void Batcher::SendToGpu() const {
    BindBuffers();
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STREAM_DRAW);
    const Vec2 centre = view.Centre();
    const float sx = 2 / view.width, sy = (target == Target::Texture ? -2 : 2) / view.height;
    const float viewProjection[] = {sx, 0, 0, 0, 0, sy, 0, 0, 0, 0, 0, 0, -centre.x * sx, -centre.y * sy, 0, 1};
    const Batch* applied = nullptr;
    for (const Call& call : calls) {
        if (applied != call.batch) {
            applied = call.batch;
            const bool isOpaque = Apply(*call.batch, viewProjection);
            (isOpaque ? glDisable : glEnable)(GL_BLEND);
        }
        std::optional<Clip> clip;
        if (call.clip) clip.emplace(*call.clip);
        glDrawElements(GL_TRIANGLES, GLsizei(call.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(call.firstIndex * sizeof(uint32_t)));
    }
    glEnable(GL_BLEND);
}
