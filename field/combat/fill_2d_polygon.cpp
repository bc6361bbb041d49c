#include "field/combat/fill_2d_polygon.h"

#include "engine/shape/triangulate.h"

void Fill2DPolygon::OnWoken() {
    meshRenderer = Object()->Add<MeshRenderer>();
    meshRenderer->material = fillMaterial;
}

void Fill2DPolygon::SetMaterial(std::shared_ptr<Material> material) {
    fillMaterial = std::move(material);
    meshRenderer->material = fillMaterial;
}

void Fill2DPolygon::OnLateFrame() {
    Mesh& mesh = meshRenderer->mesh;
    mesh = {};
    for (const Vec2 point : lineRenderer->points) mesh.vertices.push_back({point, Color32(color), {}});
    if (lineRenderer->points.size() > 2) mesh.indices = Triangulate(lineRenderer->points);
}
