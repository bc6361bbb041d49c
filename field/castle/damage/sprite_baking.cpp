/*
 * Turns sprite renderers into layers of a composer and bakes strips of the result into a picture.
 * Add finds the image by the name of the sprite and skips the renderer if there is none. Bounds
 * grows with what was added, so all of Add has to come before the view is chosen and BakeRows is
 * called.
 */
#include "field/castle/damage/sprite_baking.h"

#include <algorithm>

#include "engine/data/assets.h"
#include "engine/draw/renderers.h"

namespace {

std::shared_ptr<Image> LoadPart(const std::string& name) {
    auto image = Image::LoadPng(Paths::Built() / "art/parts" / (name + ".png"));
    return image ? std::make_shared<Image>(std::move(*image)) : nullptr;
}

}  // namespace

void SpriteBaking::Add(const SpriteRenderer& renderer) {
    const auto sprite = renderer.GetSprite();
    if (!sprite || sprite->name.empty()) return;
    static const bool isLoaderSet = [] {
        Assets<Image>::loader = LoadPart;
        return true;
    }();
    (void)isLoaderSet;
    const std::shared_ptr<const Image> picture = Assets<Image>::Load(sprite->name);
    if (!picture) return;
    pictures.push_back(picture);

    const Rect bounds = renderer.LocalBounds();
    const auto seen = [&](Vec2 point) { return space.ToLocal(renderer.Place().ToWorld(point)).XY(); };
    // Two edges as vectors, not a width and a height, so that a turned or mirrored renderer keeps
    // its shape.
    const Vec2 corner = seen(bounds.Min());
    composer.Add({picture.get(), seen(bounds.Centre()), seen({bounds.Max().x, bounds.y}) - corner,
                  seen({bounds.x, bounds.Max().y}) - corner, renderer.GetColor(), renderer.order});
}

void SpriteBaking::BakeRows(Image& picture, Rect view, int firstRow, int rows) const {
    rows = std::min(rows, picture.height - firstRow);
    const float rowHeight = view.height / float(picture.height);
    const Rect part{view.x, view.y + float(firstRow) * rowHeight, view.width, float(rows) * rowHeight};
    const Image baked = composer.Bake(part, picture.width, rows);
    std::copy(baked.pixels.begin(), baked.pixels.end(),
              picture.pixels.begin() + long(picture.height - firstRow - rows) * picture.width);
}
