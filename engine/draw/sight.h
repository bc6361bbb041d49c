#pragma once
#include "engine/draw/batcher.h"

// All that a picture is about to show: layers over a background, from back to front.
struct Sight {
    Color background = Color::Black();
    std::vector<Batcher*> layers;

    PictureTiles Tiles(Vec2 pixels) const;

    static void Clear(Color background);
    void Draw() const;
    // The picture keeps what it shows, and only those parts are drawn anew in which something has changed.
    void DrawInto(Texture& picture, PictureTiles tiles) const;
    void DrawInto(Texture& picture) const { DrawInto(picture, Tiles(picture.Size())); }
};
