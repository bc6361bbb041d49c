#pragma once
#include <cstdint>
#include <vector>

#include "engine/math/color.h"
#include "engine/math/rect.h"

// A shape to draw: triangles whose corners have a colour and four channels of free values,
// which the shaders of procedural widgets read. Pictures use the first one.
struct Vertex {
    Vec3 position;
    Color32 color;
    Vec4 uv[4];
    Vec3 normal{0, 0, -1};
    Vec4 tangent{1, 0, 0, -1};
};

struct Mesh {
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;

    void Clear() {
        vertices.clear();
        indices.clear();
    }
    // A rectangle that shows this part of the picture.
    void AddQuad(Rect area, Rect uv, Color32 color) {
        auto first = uint16_t(vertices.size());
        for (Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
            Vec2 at = area.Min() + area.Size() * corner, in = uv.Min() + uv.Size() * corner;
            vertices.push_back({at, color, {Vec4{in.x, in.y, 0, 0}}});
        }
        for (int i : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(first + i));
    }
};
