#include "engine/draw/batcher.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "engine/draw/gpu.h"
#include "engine/object/time.h"

namespace {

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

// To whole pixels: neighbours with a common edge neither overlap nor leave a gap.
void ClipTo(Rect area) {
    Vec2 low{std::round(area.x), std::round(area.y)}, high{std::round(area.Max().x), std::round(area.Max().y)};
    glEnable(GL_SCISSOR_TEST);
    glScissor(int(low.x), int(low.y), int(std::max(0.f, high.x - low.x)), int(std::max(0.f, high.y - low.y)));
}

}  // namespace

void Batcher::Add(const RenderItem& item, Rect view) {
    seen = view;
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

int Batcher::Send(const float (&viewProjection)[16]) {
    int calls = int(batches.size());
    if (Gpu::IsThere() && calls > 0) SendToGpu(viewProjection);
    vertices.clear();
    shapes.clear();
    batches.clear();
    return calls;
}

// Of a long shape, such as the ground, only the triangles near the view.
void Batcher::AddIndices(const Shape& shape) {
    constexpr size_t longFrom = 60;
    const std::vector<uint16_t>& all = shape.item->mesh->indices;
    bool isLong = all.size() >= longFrom && shape.bounds.Joined(seen) != seen;
    for (size_t i = 0; i + 2 < all.size(); i += 3) {
        uint32_t corners[] = {shape.firstVertex + all[i], shape.firstVertex + all[i + 1],
                              shape.firstVertex + all[i + 2]};
        if (isLong) {
            const Vec3 &a = vertices[corners[0]].position, &b = vertices[corners[1]].position,
                       &c = vertices[corners[2]].position;
            if (std::max({a.x, b.x, c.x}) < seen.x || std::min({a.x, b.x, c.x}) > seen.Max().x) continue;
            if (std::max({a.y, b.y, c.y}) < seen.y || std::min({a.y, b.y, c.y}) > seen.Max().y) continue;
        }
        indices.insert(indices.end(), std::begin(corners), std::end(corners));
    }
}

// Whether nothing shines through: then the colours below needn't be read.
bool Batcher::IsOpaque(const Batch& batch) const {
    const RenderItem& look = *shapes[size_t(batch.first)].item;
    static const ShaderProperty picture("_MainTex");
    if (look.material != Material::Plain()) return false;
    if (look.texture ? !look.texture->isOpaque : look.overrides && look.overrides->Has(picture)) return false;
    for (int i = batch.first; i != None; i = shapes[size_t(i)].next) {
        const Shape& shape = shapes[size_t(i)];
        for (size_t v = 0; v < shape.item->mesh->vertices.size(); ++v)
            if (vertices[shape.firstVertex + v].color.a < 255) return false;
    }
    return true;
}

void Batcher::SendToGpu(const float (&viewProjection)[16]) {
    indices.clear();
    for (Batch& batch : batches) {
        batch.firstIndex = indices.size();
        for (int i = batch.first; i != None; i = shapes[size_t(i)].next) AddIndices(shapes[size_t(i)]);
        batch.indexCount = indices.size() - batch.firstIndex;
    }
    BindBuffers();
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STREAM_DRAW);
    for (const Batch& batch : batches) {
        const RenderItem& look = *shapes[size_t(batch.first)].item;
        look.material->Apply(viewProjection, float(Time::UnscaledNow()), look.texture.get(), look.overrides);
        if (look.clip) ClipTo(*look.clip);
        bool isOpaque = IsOpaque(batch);
        if (isOpaque) glDisable(GL_BLEND);
        glDrawElements(GL_TRIANGLES, GLsizei(batch.indexCount), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(batch.firstIndex * sizeof(uint32_t)));
        if (isOpaque) glEnable(GL_BLEND);
        if (look.clip) glDisable(GL_SCISSOR_TEST);
    }
}
