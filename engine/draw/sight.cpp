#include "engine/draw/sight.h"

#include <epoxy/gl.h>

#include "engine/draw/clip.h"
#include "engine/draw/gpu.h"

PictureTiles Sight::Tiles(Vec2 pixels) const {
    PictureTiles tiles(pixels);
    Likeness clear;
    clear.Add(&background, sizeof(background));
    tiles.Cover({0, 0, pixels.x, pixels.y}, clear);
    for (const Batcher* layer : layers) layer->Describe(tiles);
    return tiles;
}

void Sight::Clear(Color background) {
    if (!Gpu::IsThere()) return;
    glClearColor(background.r, background.g, background.b, background.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Sight::Draw() const {
    Clear(background);
    for (Batcher* layer : layers) layer->Send();
}

void Sight::DrawInto(Texture& picture, PictureTiles tiles) const {
    const std::vector<Rect> changed = tiles.ChangedSince(picture.tiles);
    if (changed.empty()) return;
    picture.BeginDrawing();
    for (const Rect& part : changed) {
        const Clip clip(part);
        Clear(background);
    }
    for (Batcher* layer : layers) layer->Send(picture.Size(), changed);
    Texture::EndDrawing();
    picture.tiles = std::move(tiles);
}
