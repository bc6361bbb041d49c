/*
 * Adds up what a castle loses and tells it as crumble and split events instead of one event per
 * cut. CountPixels and CountPieces only write into the book, and OnFrame empties it later. As the
 * pieces of a castle hold the same book, whichever of them has its frame first tells the sums, and
 * the others then find them at zero. Crumbles also wait until nextCrumbleTime, while splits are
 * told on the next frame.
 */
#include "field/castle/damage/castle_destruction_audio_hooks.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/base/log.h"

namespace {

template <class... Values>
void Note(const char* text, const Values&... values) {
    if (*CastleDestructionAudioHooks::enableDebugLogs)
        Log::Info("[CastleDestructionAudioHooks] " + Format(text, values...));
}

}  // namespace

void CastleDestructionAudioHooks::OnWoken() {
    DestructibleSprite::pixelsTurned.Add(this, &CastleDestructionAudioHooks::CountPixels);
    Get<DestructibleSprite>()->split.Add(this, &CastleDestructionAudioHooks::CountPieces);
}

// What was healed makes no noise.
void CastleDestructionAudioHooks::CountPixels(Ref<DestructibleSprite> sprite, const std::vector<int>& pixels) {
    // The event is shared by all sprites, so every piece hears the losses of the others too;
    // without this check one loss would be added once per piece.
    if (sprite->Object() != Object()) return;
    const auto& left = sprite->Mask().Pixels();
    const auto lost = std::ranges::count_if(pixels, [&](int i) { return left[size_t(i)] < AlphaMask::SolidFrom; });
    book->pixels += int(lost);
    if (lost > 0) Note("CRUMBLE (pixel change) +{0} pending={1}", lost, book->pixels);
}

void CastleDestructionAudioHooks::CountPieces(const DestructibleSprite::Pieces& pieces) {
    book->pieces += int(pieces.size());
    for (const auto& piece : pieces) book->pixelsOfPieces += piece ? piece->SolidCount() : 0;
    Note("SPLIT parts={0}", pieces.size());
}

void CastleDestructionAudioHooks::OnFrame() {
    if (book->pixels > 0 && Time::UnscaledNow() >= book->nextCrumbleTime) TellCrumble();
    if (book->pieces > 0) TellSplit();
}

void CastleDestructionAudioHooks::TellCrumble() {
    book->nextCrumbleTime = Time::UnscaledNow() + double(crumbleMinInterval);
    // Rounded up, so that even one lost pixel makes a call. With 250 pixels per unit, 251 make 2
    // calls at intensity 0.67; 1000 make 4 units, of which 3 are called. What lies above the limit
    // is dropped, as the sum is already back at zero.
    const int units = (std::exchange(book->pixels, 0) + crumblePixelsPerUnit - 1) / crumblePixelsPerUnit;
    const int calls = std::min(units, maxCrumbleCallsPerFlush);
    const float intensity = float(calls) / float(maxCrumbleCallsPerFlush);
    Note(">>> PLAY_CRUMBLE calls={0} intensity={1:0.00}", calls, intensity);
    for (int i = 0; i < calls; ++i) {
        Crumble()(intensity);
        GlobalCrumble(GroupId(), intensity);
    }
}

void CastleDestructionAudioHooks::TellSplit() {
    const int pieces = std::exchange(book->pieces, 0), pixels = std::exchange(book->pixelsOfPieces, 0);
    Note(">>> PLAY_SPLIT pieceCount={0} alphaTotal={1}", pieces, pixels);
    Split()(pieces, pixels);
    GlobalSplit(GroupId(), pieces, pixels);
}

void CastleDestructionAudioHooks::ReportImpact(Vec2 position, float speed) const {
    Note(">>> PLAY_IMPACT speed={0:0.00} pos=({1:0.00}, {2:0.00})", speed, position.x, position.y);
    Impact()(position, speed);
}
