#include "engine/draw/renderers.h"

#include <cmath>

#include "engine/particles/particle_system.h"

void SpriteRenderer::SetSprite(std::shared_ptr<const Sprite> newSprite) {
    sprite = std::move(newSprite);
    isShapeKnown = false;
}

void SpriteRenderer::SetColor(Color newColor) {
    if (newColor == color) return;
    color = newColor;
    isShapeKnown = false;
}

void SpriteRenderer::SetFlipped(bool horizontally, bool vertically) {
    isFlippedX = horizontally;
    isFlippedY = vertically;
    isShapeKnown = false;
}

void SpriteRenderer::SetMode(Mode newMode, Vec2 newSize) {
    mode = newMode;
    size = newSize;
    isShapeKnown = false;
}

Rect SpriteRenderer::LocalBounds() const {
    if (!sprite) return {};
    Vec2 shown = mode == Mode::Whole ? sprite->Size() : size;
    return {-shown.x * sprite->pivot.x, -shown.y * sprite->pivot.y, shown.x, shown.y};
}

const Mesh& SpriteRenderer::Shape() {
    if (isShapeKnown) return mesh;
    isShapeKnown = true;
    mesh.Clear();
    if (!sprite) return mesh;
    float unit = 1 / sprite->pixelsPerUnit;
    if (mode == Mode::Sliced)
        sprite->AddSliced(mesh, LocalBounds(), unit, color);
    else if (mode == Mode::Tiled)
        sprite->AddTiled(mesh, LocalBounds(), unit, color);
    else
        sprite->AddStretched(mesh, LocalBounds(), color);
    for (Vertex& v : mesh.vertices) v.position = v.position * Vec3{isFlippedX ? -1.f : 1.f, isFlippedY ? -1.f : 1.f, 1};
    return mesh;
}

// Each point has a vertex on either side, at right angles to the way through it.
const Mesh& LineRenderer::Shape() {
    mesh.Clear();
    size_t count = points.size();
    if (count < 2) return mesh;
    float length = 0, way = 0;
    for (size_t i = 1; i < count; ++i) length += Distance(points[i - 1], points[i]);
    size_t last = isClosed ? count : count - 1;
    for (size_t i = 0; i <= last; ++i) {
        Vec2 here = points[i % count];
        Vec2 before = i > 0 ? points[i - 1] : isClosed ? points[count - 1] : here;
        Vec2 after = i < last || isClosed ? points[(i + 1) % count] : here;
        Vec2 in = (here - before).Normalized(), out = (after - here).Normalized();
        Vec2 side = (in + out).Normalized().Left();
        // A bend is as wide as the line on both its sides, within reason.
        float stretch = 1 / std::max(0.5f, Dot(side, (in == Vec2{} ? out : in).Left()));
        if (i > 0) way += Distance(points[i - 1], here);
        float share = length > 0 ? std::min(way / length, 1.f) : 0;
        float half = width / 2 * stretch * (widthOverWay.Keys().empty() ? 1 : widthOverWay.At(share));
        Color32 color = colors.At(share);
        Rect uv = sprite ? sprite->uv : Rect{0, 0, 1, 1};
        mesh.vertices.push_back({here + side * half, color, {Vec4{uv.x + uv.width * share, uv.y + uv.height, 0, 0}}});
        mesh.vertices.push_back({here - side * half, color, {Vec4{uv.x + uv.width * share, uv.y, 0, 0}}});
        if (i == 0) continue;
        auto end = uint16_t(mesh.vertices.size());
        for (int back : {4, 3, 2, 3, 2, 1}) mesh.indices.push_back(uint16_t(end - back));
    }
    return mesh;
}

const Transform::Placement* ParticleRenderer::ShapePlace() const {
    return Get<ParticleSystem>()->emitter.staysInWorld ? nullptr : &Place().World();
}

const Mesh& ParticleRenderer::Shape() {
    Ref<ParticleSystem> system = Get<ParticleSystem>();
    if (spriteName != system->emitter.picture) sprite = Sprite::Find(spriteName = system->emitter.picture);
    mesh.Clear();
    if (!sprite) return mesh;
    for (const ParticleSystem::Particle& p : system->Particles()) {
        Vec2 size = sprite->pixels * (system->SizeOf(p) / std::max(sprite->pixels.x, sprite->pixels.y));
        auto first = mesh.vertices.size();
        sprite->AddStretched(mesh, Rect::Around({}, size), system->ColorOf(p));
        float c = std::cos(ToRadians(p.angle)), s = std::sin(ToRadians(p.angle));
        for (size_t i = first; i < mesh.vertices.size(); ++i) {
            Vec3& v = mesh.vertices[i].position;
            v = {p.position.x + v.x * c - v.y * s, p.position.y + v.x * s + v.y * c};
        }
    }
    return mesh;
}
