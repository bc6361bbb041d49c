#include "engine/draw/light_renderers.h"

#include <cmath>

const Mesh& BeamRenderer::Shape() {
    mesh.Clear();
    auto now = float(Time::Now());
    float flicker = 1 + 0.12f * std::sin(now * 37) + 0.08f * std::sin(now * 61);
    AddStrip(width * 1.5f * flicker, color.WithAlpha(0.55f), color.WithAlpha(0));
    AddStrip(width * 0.6f * flicker, color, color.WithAlpha(0.8f));
    AddStrip(width * 0.3f, Color::White(), Color::White().WithAlpha(0.9f));
    return mesh;
}

void BeamRenderer::AddStrip(float halfWidth, Color middle, Color rim) {
    Vec2 along = (to - from).Normalized(), side = along.Left() * halfWidth, end = along * halfWidth;
    auto first = uint16_t(mesh.vertices.size());
    const std::pair<Vec2, Color> corners[] = {{from - end, rim}, {from + side, rim}, {from - side, rim},
                                              {from, middle},    {to, middle},       {to + side, rim},
                                              {to - side, rim},  {to + end, rim}};
    for (auto [place, shade] : corners) mesh.vertices.push_back({place, shade, {Vec4{0.5f, 0.5f, 0, 0}}});
    for (int i : {0, 1, 3, 0, 3, 2, 1, 5, 4, 1, 4, 3, 3, 4, 6, 3, 6, 2, 5, 7, 4, 4, 7, 6})
        mesh.indices.push_back(uint16_t(first + i));
}
