#include "engine/draw/kept_screen.h"

#include <deque>
#include <utility>

#include "engine/draw/drawing_turn.h"
#include "engine/draw/gpu.h"
#include "engine/draw/sight.h"

namespace {

struct Layer {
    RenderQueue queue;
    Batcher batcher;
};

// Stays until the process ends, as all that is drawn with.
struct Kept {
    Sight sight;               // of this frame
    std::deque<Layer> layers;  // those of it, and more whose memory serves later ones
    PictureTiles tiles;        // of the last frame
    bool isCalm = false;
    std::shared_ptr<Texture> picture;
};
Kept& kept = *new Kept;

thread_local bool isWaiting = false;  // others draw backstage

Texture& PictureOf(Vec2 size) {
    std::shared_ptr<Texture>& picture = kept.picture;
    if (!picture || !picture->IsUsable() || picture->Size() != size) {
        picture = std::make_shared<Texture>(int(size.x), int(size.y), Texture::Format::Screen);
        picture->isOpaque = true;
    }
    return *picture;
}

void ShowPicture() {
    Mesh whole;
    whole.AddQuad({0, 0, 1, 1}, {0, 0, 1, 1}, Color::White());
    RenderQueue queue;
    queue.Add(whole, nullptr, nullptr, kept.picture, {});
    queue.Draw({0, 0, 1, 1});
}

// The driver goes on in as much of the window as there was at first, until it is told.
void UseWholeWindow() { Texture::EndDrawing(); }

// Whether most of the picture has stayed the same.
bool IsCalm(const PictureTiles& tiles) {
    float changed = 0;
    for (const Rect& part : tiles.ChangedSince(kept.tiles)) changed += part.width * part.height;
    return changed < 0.8f * tiles.Size().x * tiles.Size().y;
}

}  // namespace

KeptScreen::KeptScreen() {
    isWaiting = Gpu::IsSoftware();
    kept.sight.layers.clear();
    if (isWaiting) return;
    UseWholeWindow();
    Sight::Clear(Color::Black());  // where no camera does, former frames would show
}

bool KeptScreen::IsWaiting() { return isWaiting; }

void KeptScreen::Clear(Color background) {
    if (isWaiting)
        kept.sight = {background, {}};
    else
        Sight::Clear(background);
}

void KeptScreen::Add(RenderQueue queue, Rect view) {
    const size_t place = kept.sight.layers.size();
    if (place == kept.layers.size()) kept.layers.emplace_back();
    Layer& layer = kept.layers[place];
    layer.queue = std::move(queue);
    layer.queue.Arrange(layer.batcher, view);
    kept.sight.layers.push_back(&layer.batcher);
}

void KeptScreen::Show() {
    if (!std::exchange(isWaiting, false)) return;
    const DrawingTurn turn;
    UseWholeWindow();
    const Vec2 size = Gpu::Size();
    PictureTiles tiles = kept.sight.Tiles(size);
    const bool wasCalm = std::exchange(kept.isCalm, IsCalm(tiles));
    kept.tiles = tiles;
    if (kept.isCalm || wasCalm) {
        kept.sight.DrawInto(PictureOf(size), std::move(tiles));
        ShowPicture();
    } else {
        kept.sight.Draw();  // while everything moves, nothing is worth keeping
    }
    for (Layer& layer : kept.layers) layer.queue = {};
}
