#pragma once
#include <memory>

#include "engine/destructible/destructible_sprite.h"

// Hears how a castle comes apart. A hit cuts many times in a row, and each cut turns and frees many pixels: all that
// the pieces of one castle have lost is added up and told a few times a second.
class CastleDestructionAudioHooks : public Component {
public:
    int crumblePixelsPerUnit = 250, maxCrumbleCallsPerFlush = 3;
    float crumbleMinInterval = 0.05f;

    // Of any castle: how much has crumbled away, up to 1, and into how many pieces it broke.
    static inline Event<float> GlobalCrumble;
    static inline Event<int> GlobalSplit;

    void OnWoken() override;
    void OnFrame() override;

private:
    // Every piece is a copy of the castle that it broke off, and so they all write into the same book.
    struct Book {
        int pixels = 0, pieces = 0;
        double nextCrumbleTime = 0;
    };

    void CountPixels(Ref<DestructibleSprite> sprite, const std::vector<int>& pixels);
    void CountPieces(const DestructibleSprite::Pieces& pieces) { book->pieces += int(pieces.size()); }

    std::shared_ptr<Book> book = std::make_shared<Book>();
};
