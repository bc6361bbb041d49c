#pragma once
#include "core/sound_players/sound_controller_base.h"

enum class SoundTypeSecondary {
    // clang-format off
    crowSound, explosionMuffled, explosionGoo, laserLoop, plantExplosion, explodeRocket, fireBall, fireExplosion,
    doubleGatesSound, guitarChord, musicalHit, pirateBottleThrow, pirateBottleHit, hallelujah, magicExplosion,
    castleCrumbleSmall, castleCrumbleMedium, castleCrumbleBig, castleSplit, castleImpact
    // clang-format on
};
constexpr SoundTypeSecondary LastNamed(SoundTypeSecondary) { return SoundTypeSecondary::castleImpact; }

// The sounds of special shots and of castles that break, which must not take the voices of the others away.
class SoundControllerSecondary : public SoundControllerBase<SoundControllerSecondary, SoundTypeSecondary> {
public:
    using SoundTypeSecondary = ::SoundTypeSecondary;

    SoundControllerSecondary() : SoundControllerBase(50) {}

protected:
    void OnSingletonInit() override;
};
