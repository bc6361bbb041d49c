/*
 * Gathers crumbles and splits over a short window and answers them with a single choice of sound.
 * The first event that is meant for it opens the window, and later ones only add to the sums. When
 * the time is up, OnFrame averages the intensity, has Decide choose the sound and the number of
 * plays, starts them and clears the sums for the next window.
 */
#include "field/castle/damage/castle_destruction_crumble_decider.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "field/castle/damage/castle_destruction_audio_hooks.h"

namespace {

const char* Describe(SoundTypeSecondary sound) {
    return sound == SoundTypeSecondary::castleCrumbleBig      ? "play big crumble"
           : sound == SoundTypeSecondary::castleCrumbleMedium ? "play medium crumble"
                                                              : "play small crumble";
}

}  // namespace

void CastleDestructionCrumbleDecider::OnWoken() {
    if (!hooks) hooks = Get<CastleDestructionAudioHooks>();
    CastleDestructionAudioHooks::GlobalCrumble.Add(this, &CastleDestructionCrumbleDecider::HearCrumble);
    CastleDestructionAudioHooks::GlobalSplit.Add(this, &CastleDestructionCrumbleDecider::HearSplit);
}

// Whatever else breaks within this time belongs to it.
void CastleDestructionCrumbleDecider::Listen() {
    constexpr double decisionWindow = 0.12;
    // Only the first event sets the end. If each one moved it, a steady stream of hits would put
    // off the sound for as long as it lasted.
    if (windowEndTime == 0) windowEndTime = Time::UnscaledNow() + decisionWindow;
}

bool CastleDestructionCrumbleDecider::IsMeant(const std::string& castle) const {
    // Once hooks are set, listenToGlobalEvents no longer matters: only events with the group of
    // that one castle pass.
    return hooks ? hooks->GroupId() == castle : listenToGlobalEvents;
}

void CastleDestructionCrumbleDecider::HearCrumble(const std::string& castle, float intensity) {
    if (!IsMeant(castle)) return;
    Listen();
    accumulatedIntensity += intensity;
    ++accumulatedEvents;
}

void CastleDestructionCrumbleDecider::HearSplit(const std::string& castle, int pieces, int /*pixels*/) {
    if (!IsMeant(castle)) return;
    Listen();
    accumulatedSplitPieces += pieces;
}

CastleDestructionCrumbleDecider::Decision CastleDestructionCrumbleDecider::Decide(float intensity, int splitPieces) {
    constexpr float boostPerPiece = 0.08f, mostBoost = 0.6f, mediumFrom = 0.35f, bigFrom = 0.7f;
    constexpr int mostPlays = 2;
    // The share of the pieces is capped first, then the sum. An intensity of 0.33 with 3 pieces
    // gives 0.33 + 0.24 = 0.57, a medium crumble; from 8 pieces on the boost stays at 0.6.
    const float boosted = std::min(intensity + std::min(boostPerPiece * float(splitPieces), mostBoost), 1.f);
    const auto sound = boosted >= bigFrom      ? SoundTypeSecondary::castleCrumbleBig
                       : boosted >= mediumFrom ? SoundTypeSecondary::castleCrumbleMedium
                                               : SoundTypeSecondary::castleCrumbleSmall;
    // Up to 0.5 there is one play, above it two. The lower bound matters at 0, where rounding up
    // would leave none.
    return {sound, std::clamp(int(std::ceil(boosted * float(mostPlays))), 1, mostPlays), boosted};
}

void CastleDestructionCrumbleDecider::OnFrame() {
    constexpr double echo = 0.11;  // so that two plays don't become a single loud one
    if (windowEndTime == 0 || Time::UnscaledNow() < windowEndTime) return;
    // The mean and not the sum, so that a long row of small crumbles stays small. A window that
    // heard only splits has no crumbles to divide by and counts as 0.
    const float average = accumulatedEvents > 0 ? accumulatedIntensity / float(accumulatedEvents) : 0;
    const Decision decision = Decide(average, accumulatedSplitPieces);
    if (*enablePrints)
        Log::Info(
            Format("[CastleDestructionCrumbleDecider] {0} | plays={1} boosted={2:0.00} avg={3:0.00} events={4} "
                   "splitPieces={5}",
                   Describe(decision.sound), decision.plays, decision.boosted, average, accumulatedEvents,
                   accumulatedSplitPieces));
    // The first play has no delay and the second comes 0.11 seconds later. The decision is
    // captured by value, because the delayed call runs after this method has returned.
    for (int i = 0; i < decision.plays; ++i) AfterReal(echo * i, [decision] { Play(decision.sound); });
    if (accumulatedSplitPieces > 0) Play(SoundTypeSecondary::castleSplit);
    // An end time of 0 means that no window is open; without this reset Listen would never start a
    // new one, and OnFrame would decide again on every frame.
    windowEndTime = accumulatedIntensity = 0;
    accumulatedEvents = accumulatedSplitPieces = 0;
}

void CastleDestructionCrumbleDecider::Play(SoundTypeSecondary sound) {
    if (auto sounds = SoundControllerSecondary::Instance()) sounds->PlaySoundEffect(sound, {.randomPitch = true});
}
