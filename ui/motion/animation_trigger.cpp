#include "ui/motion/animation_trigger.h"

#include "core/sound_players/sound_controller.h"
#include "ui/vibrations_controller.h"

namespace {

void Play(SoundType sound) {
    if (auto sounds = SoundController::Instance()) sounds->PlaySoundEffect(sound);
}

}  // namespace

void AnimationTrigger::PlayChestOpen() { Play(SoundType::ChestOpening); }
void AnimationTrigger::PlayChestFall() { Play(SoundType::ChestFall); }
void AnimationTrigger::TinyVibration() { VibrationsController::VibrateTiny(); }
void AnimationTrigger::MediumVibration() { VibrationsController::VibrateMedium(); }
void AnimationTrigger::VictoryVibrate() { VibrationsController::VibrateVictory(); }
