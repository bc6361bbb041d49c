#include "ui/motion/animation_trigger.h"

#include "core/sound_players/sound_controller.h"
#include "ui/vibrations_controller.h"

void AnimationTrigger::PlayChestOpen() { SoundController::Play(SoundType::ChestOpening); }
void AnimationTrigger::PlayChestFall() { SoundController::Play(SoundType::ChestFall); }
void AnimationTrigger::TinyVibration() { VibrationsController::VibrateTiny(); }
void AnimationTrigger::MediumVibration() { VibrationsController::VibrateMedium(); }
void AnimationTrigger::VictoryVibrate() { VibrationsController::VibrateVictory(); }
