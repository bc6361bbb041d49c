#include "engine/draw/sprite.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/class_state.h"
#include "engine/base/known.h"
#include "engine/data/assets.h"
#include "engine/draw/atlases.h"

std::shared_ptr<const Sprite> Sprite::Of(std::shared_ptr<Texture> texture, float pixelsPerUnit) {
    auto sprite = std::make_shared<Sprite>();
    sprite->pixels = texture->Size();
    sprite->texture = std::move(texture);
    sprite->uv = {0, 1, 1, -1};
    sprite->pixelsPerUnit = pixelsPerUnit;
    return sprite;
}

std::shared_ptr<const Sprite> Sprite::Find(const std::string& name) {
    static ClassState<bool> isLoaderSet;
    if (!std::exchange(*isLoaderSet, true)) {
        Assets<const Sprite>::loader = Atlases::Find;
        Known::Add(Known::Picture, Atlases::Has);
    }
    return Assets<const Sprite>::Load(name);
}

// `part` is a rectangle in fractions of the picture.
void Sprite::AddPart(Mesh& mesh, Rect area, Rect part, Color32 color) const {
    if (area.width <= 0 || area.height <= 0) return;
    mesh.AddQuad(area,
                 {uv.x + uv.width * part.x, uv.y + uv.height * part.y, uv.width * part.width, uv.height * part.height},
                 color);
}

void Sprite::AddStretched(Mesh& mesh, Rect area, Color32 color) const { AddPart(mesh, area, {0, 0, 1, 1}, color); }

void Sprite::AddSliced(Mesh& mesh, Rect area, float unit, Color32 color) const {
    // Borders that would overlap shrink together.
    float narrower = std::min({1.f, area.width / std::max(1e-6f, (left + right) * unit),
                               area.height / std::max(1e-6f, (bottom + top) * unit)});
    float scale = unit * narrower;
    const float xs[] = {area.x, area.x + left * scale, area.x + area.width - right * scale, area.x + area.width};
    const float ys[] = {area.y, area.y + bottom * scale, area.y + area.height - top * scale, area.y + area.height};
    const float us[] = {0, left / pixels.x, 1 - right / pixels.x, 1};
    const float vs[] = {0, bottom / pixels.y, 1 - top / pixels.y, 1};
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            AddPart(mesh, Rect::FromCorners({xs[x], ys[y]}, {xs[x + 1], ys[y + 1]}),
                    Rect::FromCorners({us[x], vs[y]}, {us[x + 1], vs[y + 1]}), color);
}

void Sprite::AddTiled(Mesh& mesh, Rect area, float unit, Color32 color) const {
    constexpr int most = 128;  // each way: a mesh counts its vertices in 16 bits
    Vec2 tile = pixels * unit;
    int columns = std::min(most, int(std::ceil(area.width / tile.x))),
        rows = std::min(most, int(std::ceil(area.height / tile.y)));
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x) {
            Vec2 at = area.Min() + tile * Vec2{float(x), float(y)};
            Vec2 size{std::min(tile.x, area.Max().x - at.x), std::min(tile.y, area.Max().y - at.y)};
            AddPart(mesh, {at.x, at.y, size.x, size.y}, {0, 0, size.x / tile.x, size.y / tile.y}, color);
        }
}
