#include "home/shell/pvp_showcase_handler.h"

#include "core/sound_players/sound_controller.h"
#include "engine/motion/animator.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"

void PvpShowcaseHandler::SetGameModeType(bool isSpecial, const std::string& gameModeName) {
    isSpecialMode = isSpecial;
    if (gameModeField) gameModeField->SetText(gameModeName);
}

void PvpShowcaseHandler::FadeAway() {
    if (!group) return Object()->SetActive(false);
    Tweens::To(group, &CanvasGroup::opacity, 0, 0.25f).OnComplete([this] { Object()->SetActive(false); });
}

void PvpShowcaseHandler::PlayAnimation() {
    if (group) group->opacity = 1;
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
