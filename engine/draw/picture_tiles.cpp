#include "engine/draw/picture_tiles.h"

#include <algorithm>
#include <cmath>

namespace {

// A row that is as wide as what lies before it belongs to that.
std::vector<Rect> Joined(const std::vector<Rect>& rows) {
    std::vector<Rect> joined;
    for (const Rect& row : rows) {
        auto before = std::find_if(joined.begin(), joined.end(), [&](const Rect& r) {
            return r.x == row.x && r.width == row.width && r.Max().y == row.y;
        });
        if (before == joined.end())
            joined.push_back(row);
        else
            before->height += row.height;
    }
    return joined;
}

}  // namespace

PictureTiles::PictureTiles(Vec2 pixels)
    : size(pixels),
      columns(int(std::ceil(pixels.x / Side))),
      rows(int(std::ceil(pixels.y / Side))),
      tiles(size_t(columns * rows)) {}

template <class Call>
void PictureTiles::Visit(Rect area, Call call) const {
    auto tileAt = [](float pixel, int count) { return int(std::clamp(pixel / Side, 0.f, float(count))); };
    const int right = tileAt(area.Max().x + Side, columns), end = tileAt(area.Max().y + Side, rows);
    for (int y = tileAt(area.y, rows); y < end; ++y)
        for (int x = tileAt(area.x, columns); x < right; ++x)
            call(size_t(y * columns + x), Rect{float(x * Side), float(y * Side), Side, Side});
}

void PictureTiles::Cover(Rect area, Likeness likeness) {
    Visit(area, [&](size_t tile, Rect) { tiles[tile].Add(likeness.Number()); });
}

void PictureTiles::Cover(Rect area, Likeness likeness, const PictureTiles& picture, Vec2 from, Vec2 to) {
    constexpr Vec2 smoothing{1, 1};  // pixels beside those that are seen shine in
    Visit(area, [&](size_t tile, Rect place) {
        auto seenAt = [&](Vec2 pixel) { return from + (to - from) * (pixel - area.Min()) / area.Size(); };
        const Vec2 a = seenAt(place.Min()), b = seenAt(place.Max());
        const Vec2 low{std::min(a.x, b.x), std::min(a.y, b.y)}, high{std::max(a.x, b.x), std::max(a.y, b.y)};
        tiles[tile].Add(likeness.Number());
        picture.Visit(Rect::FromCorners(low - smoothing, high + smoothing),
                      [&](size_t seen, Rect) { tiles[tile].Add(picture.tiles[seen].Number()); });
    });
}

std::vector<Rect> PictureTiles::ChangedSince(const PictureTiles& before) const {
    if (before.size != size) return {{0, 0, size.x, size.y}};
    std::vector<Rect> changed;
    Visit({0, 0, size.x, size.y}, [&](size_t tile, Rect place) {
        if (tiles[tile] == before.tiles[tile]) return;
        if (!changed.empty() && changed.back().y == place.y && changed.back().Max().x == place.x)
            changed.back().width += Side;
        else
            changed.push_back(place);
    });
    return Joined(changed);
}
