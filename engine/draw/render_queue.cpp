#include "engine/draw/render_queue.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>
#include <utility>

#include "engine/draw/gpu.h"
#include "engine/object/time.h"

namespace {

int drawCalls = 0;

// The buffers that all queues stream their vertices through.
void BindBuffers() {
    static unsigned layout = 0, buffers[2];
    static int session = 0;
    if (session == Gpu::Session()) {
        glBindVertexArray(layout);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
        return;
    }
    session = Gpu::Session();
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
    const Attribute attributes[] = {{3, GL_FLOAT, offsetof(Vertex, position)}, {4, GL_UNSIGNED_BYTE, offsetof(Vertex, color)},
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

void RenderQueue::Add(const Mesh& mesh, const Transform::Placement* placement, std::shared_ptr<Material> material,
                      std::shared_ptr<Texture> texture, Order order, std::optional<Rect> clip, float opacity) {
    if (mesh.indices.empty() || opacity <= 0) return;
    static std::weak_ptr<Material> plain;
    if (!material) {
        material = plain.lock();
        if (!material) plain = material = Material::Of("Sprite");
    }
    items.push_back({&mesh, placement, std::move(material), texture ? std::move(texture) : Texture::White(), order, clip, opacity});
}

bool RenderQueue::Item::JoinsWith(const Item& next) const {
    return material == next.material && texture == next.texture && clip == next.clip;
}

void RenderQueue::Draw(Rect view) {
    std::stable_sort(items.begin(), items.end(), [](const Item& a, const Item& b) { return a.order < b.order; });
    float sx = 2 / view.width, sy = 2 / view.height;
    Vec2 centre = view.Centre();
    const float viewProjection[16] = {sx, 0, 0, 0, 0, sy, 0, 0, 0, 0, 0, 0, -centre.x * sx, -centre.y * sy, 0, 1};

    for (size_t i = 0; i < items.size(); ++i) {
        Append(items[i]);
        bool isLast = i + 1 == items.size() || !items[i].JoinsWith(items[i + 1]);
        if (isLast) Flush(items[i], viewProjection);
    }
    items.clear();
}

void RenderQueue::Append(const Item& item) {
    auto first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), item.mesh->vertices.begin(), item.mesh->vertices.end());
    for (uint16_t index : item.mesh->indices) indices.push_back(first + index);
    for (size_t i = first; i < vertices.size(); ++i) {
        Vertex& v = vertices[i];
        if (item.placement) {
            const Transform::Placement& p = *item.placement;
            v.position = p.position + p.x * v.position.x + p.y * v.position.y + p.z * v.position.z;
        }
        if (item.opacity < 1) v.color.a = uint8_t(float(v.color.a) * item.opacity);
    }
}

void RenderQueue::Flush(const Item& item, const float (&viewProjection)[16]) {
    ++drawCalls;
    if (Gpu::IsThere()) {
        BindBuffers();
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(), GL_STREAM_DRAW);
        item.material->Apply(viewProjection, float(Time::UnscaledNow()), *item.texture);
        if (item.clip) {
            glEnable(GL_SCISSOR_TEST);
            glScissor(int(item.clip->x), int(item.clip->y), int(std::max(0.f, item.clip->width)),
                      int(std::max(0.f, item.clip->height)));
        }
        glDrawElements(GL_TRIANGLES, GLsizei(indices.size()), GL_UNSIGNED_INT, nullptr);
        if (item.clip) glDisable(GL_SCISSOR_TEST);
    }
    vertices.clear();
    indices.clear();
}

int RenderQueue::TakeDrawCalls() { return std::exchange(drawCalls, 0); }
