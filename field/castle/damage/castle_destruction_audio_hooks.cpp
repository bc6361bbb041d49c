#include "field/castle/damage/castle_destruction_audio_hooks.h"

#include <algorithm>

void CastleDestructionAudioHooks::OnWoken() {
    DestructibleSprite::pixelsTurned.Add(this, &CastleDestructionAudioHooks::CountPixels);
    Get<DestructibleSprite>()->split.Add(this, &CastleDestructionAudioHooks::CountPieces);
}

// What was healed makes no noise.
void CastleDestructionAudioHooks::CountPixels(Ref<DestructibleSprite> sprite, const std::vector<int>& pixels) {
    if (sprite->Object() != Object()) return;
    const auto& left = sprite->Mask().Pixels();
    book->pixels += int(std::ranges::count_if(pixels, [&](int i) { return left[size_t(i)] < AlphaMask::SolidFrom; }));
}

void CastleDestructionAudioHooks::OnFrame() {
    if (book->pixels > 0 && Time::UnscaledNow() >= book->nextCrumbleTime) {
        book->nextCrumbleTime = Time::UnscaledNow() + double(crumbleMinInterval);
        const int units = (book->pixels + crumblePixelsPerUnit - 1) / crumblePixelsPerUnit;
        const int calls = std::min(units, maxCrumbleCallsPerFlush);
        book->pixels = 0;
        for (int i = 0; i < calls; ++i) GlobalCrumble(float(calls) / float(maxCrumbleCallsPerFlush));
    }
    if (book->pieces > 0) GlobalSplit(std::exchange(book->pieces, 0));
}
