#include "home/retention/forge/forge_star_progress_point.h"

#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "ui/vibrations_controller.h"

void ForgeStarProgressPoint::SetReached(int index, int accumulatedExp) {
    IProgressPoint::SetReached(index, accumulatedExp);
    blueStar->SetActive(accumulatedExp >= index);
}

void ForgeStarProgressPoint::CheckPoint() {
    SoundController::Play(SoundType::TheForgeNormalUpgrade);
    VibrationsController::VibrateSoft();
    blueStar->SetActive(true);
    Tweens::PunchScale(blueStar, Vec3::One(), 0.25f, 2, 1);
}
