#include "home/shell/pvp_showcase_handler.h"

#include "core/sound_players/sound_controller.h"
#include "engine/motion/animator.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"

void PvpShowcaseHandler::SetGameModeType(bool isSpecial, const std::string& gameModeName) {
    isSpecialMode = isSpecial;
    if (gameModeField) gameModeField->SetText(gameModeName);
}

void PvpShowcaseHandler::PlayAnimation() {
    if (animator) animator->Trigger(isSpecialMode ? SPECIAL_MODE_TRIGGER : NORMAL_MODE_TRIGGER);
}

void PvpShowcaseHandler::PlaySoundEffect(int index) {
    static constexpr SoundType sounds[] = {SoundType::LightningStrike, SoundType::TrophyClaim, SoundType::ChatMessage};
    auto player = SoundController::Instance();
    if (player && index >= 0 && index < int(std::size(sounds))) player->PlaySoundEffect(sounds[index]);
}

void PvpShowcaseHandler::PlayParticles() {
    if (electricityParticleImage) electricityParticleImage->Play();
}
