#include "engine/draw/packed_texture.h"

#include <algorithm>
#include <fstream>
#include <utility>

#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/draw/backstage.h"
#include "engine/draw/drawing_turn.h"
#include "engine/draw/packed_picture.h"

PackedTexture::PackedTexture(std::string file, int width, int height, int halvings)
    : Texture(std::max(1, width >> halvings), std::max(1, height >> halvings)),
      file(std::move(file)),
      fullWidth(width),
      fullHeight(height),
      halvings(halvings) {}

bool PackedTexture::IsComing() const { return !IsDone(coming); }

unsigned PackedTexture::Handle() {
    if (IsComing()) DrawingTurn::LetPass(coming);
    if (!IsMade()) Load();
    return Texture::Handle();
}

void PackedTexture::Prepare() {
    if (!TakesMemory()) coming = Backstage::Do([this] { Load(); });
}

void PackedTexture::LetGo() {
    if (IsComing()) DrawingTurn::LetPass(coming);
    Drop();
}

void PackedTexture::Load() {
    Make(PackedPicture::Sizes, Edges::Clamp);
    Log::Guard("Loading " + file, [this] {
        std::ifstream packed(Paths::Built() / "art" / file, std::ios::binary);
        PackedPicture picture(packed, fullWidth, fullHeight);
        while (picture.NextSize() >= halvings) {
            const PackedPicture::Strip& strip = picture.Next();
            const int size = strip.size - halvings;
            if (size >= PackedPicture::Sizes) continue;
            const DrawingTurn turn;
            FillSmaller(size, strip.top, strip.image);
        }
    });
}
