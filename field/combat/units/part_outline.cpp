#include "field/combat/units/part_outline.h"

#include "engine/math/direction.h"

std::shared_ptr<Texture> PartOutline::Picture() const {
    return part && part->GetSprite() ? part->GetSprite()->texture : nullptr;
}

const Mesh& PartOutline::Shape() {
    constexpr int directions = 12;
    mesh.Clear();
    if (!part || !part->GetSprite() || !part->Object()->IsActiveInHierarchy()) return mesh;
    for (int i = 0; i < directions; ++i) {
        const size_t first = mesh.vertices.size();
        part->GetSprite()->AddStretched(mesh, part->LocalBounds(), color);
        const Vec2 aside = Turned(Vec2(width, 0), 360.f / directions * float(i));
        for (size_t v = first; v < mesh.vertices.size(); ++v)
            mesh.vertices[v].position = part->Place().ToWorld(mesh.vertices[v].position) + Vec3(aside);
    }
    return mesh;
}
