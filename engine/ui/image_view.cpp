/*
 * Builds the mesh of a sprite in the way its mode asks for. The setters only mark the shape as
 * changed; Build later finds the picture's area from the aspect and stretches, slices, tiles or
 * partly fills it.
 */
#include "engine/ui/image_view.h"

#include <algorithm>
#include <cmath>

void ImageView::SetSprite(std::shared_ptr<const Sprite> newSprite) {
    sprite = std::move(newSprite);
    ShapeChanged();
}

void ImageView::SetMode(Mode newMode) {
    mode = newMode;
    ShapeChanged();
}

void ImageView::SetFill(float share) {
    share = std::clamp(share, 0.f, 1.f);
    if (share != fill) ShapeChanged();
    fill = share;
}

void ImageView::SetAspect(Aspect newAspect) {
    aspect = newAspect;
    ShapeChanged();
}

void ImageView::SetPixelSize(float units) {
    pixelSize = units;
    ShapeChanged();
}

void ImageView::TakeNativeSize() {
    if (sprite) Get<UiRect>()->SetSize(sprite->pixels);
}

Room ImageView::WishedRoom() const {
    // Sliced and tiled pictures suit any size, so they wish for the one they have.
    if (!sprite || mode == Mode::Sliced || mode == Mode::Tiled) return {{}, Get<UiRect>()->Size(), {}};
    return {{}, sprite->pixels, {}};
}

Rect ImageView::PictureArea() const {
    Rect area = Area();
    if (aspect == Aspect::Stretch || !sprite) return area;
    // A sprite of 100 x 100 in an area of 200 x 100 has the ratios 2 and 1: Whole shows it at 100
    // x 100, while the larger ratio covers the area and juts out at 200 x 200.
    auto [smaller, larger] = std::minmax({area.width / sprite->pixels.x, area.height / sprite->pixels.y});
    float scale = aspect == Aspect::Whole ? smaller : larger;
    return Rect::Around(area.Centre(), sprite->pixels * scale);
}

void ImageView::Build(Mesh& mesh) {
    Rect area = PictureArea();
    Color32 color = ShownColor();
    if (!sprite) return mesh.AddQuad(area, {0, 0, 1, 1}, color);
    switch (mode) {
        case Mode::Whole:
            return sprite->AddStretched(mesh, area, color);
        case Mode::Sliced:
            return sprite->AddSliced(mesh, area, pixelSize, color);
        case Mode::Tiled:
            return sprite->AddTiled(mesh, area, pixelSize, color);
        case Mode::FilledRight:
            // Area and uv shrink by the same share, so the picture is uncovered and not squeezed.
            return mesh.AddQuad({area.x, area.y, area.width * fill, area.height},
                                {sprite->uv.x, sprite->uv.y, sprite->uv.width * fill, sprite->uv.height}, color);
        case Mode::FilledUp:
            return mesh.AddQuad({area.x, area.y, area.width, area.height * fill},
                                {sprite->uv.x, sprite->uv.y, sprite->uv.width, sprite->uv.height * fill}, color);
        case Mode::FilledRound:
            return BuildRound(mesh, area);
    }
}

// A fan about the middle, through the corners that the hand has passed.
void ImageView::BuildRound(Mesh& mesh, Rect area) const {
    auto add = [&](Vec2 share) {
        Vec2 at = area.Min() + area.Size() * share, in = sprite->uv.Min() + sprite->uv.Size() * share;
        mesh.vertices.push_back({at, ShownColor(), {Vec4{in.x, in.y, 0, 0}}});
    };
    // A turn starts at the top and runs clockwise. Dividing by the longer part pushes the point
    // out to the square's rim: 0.125 gives the corner 1, 1.
    auto onRim = [](float turn) {
        Vec2 way{std::sin(turn * 2 * Pi), std::cos(turn * 2 * Pi)};
        return Vec2{0.5f, 0.5f} + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
    };
    add({0.5f, 0.5f});
    add(onRim(0));
    for (float corner : {0.125f, 0.375f, 0.625f, 0.875f})
        if (corner < fill) add(onRim(corner));
    add(onRim(fill));
    // A fill of 0.5 has the middle, the top, two corners and the bottom: five vertices, three
    // triangles. Indices count from 0, so the mesh must come in empty.
    for (size_t i = 2; i < mesh.vertices.size(); ++i)
        for (size_t index : {size_t(0), i - 1, i}) mesh.indices.push_back(uint16_t(index));
}
