#include "home/workshop/works/engineer_anim_events.h"

#include "core/sound_players/sound_controller.h"
#include "engine/particles/particle_system.h"
#include "home/workshop/editor/castle_panel.h"

void EngineerAnimEvents::PlayHitParticle() {
    for (const auto& part : hitParticle)
        if (part) part->Play();
    auto panel = CastlePanel::Instance();
    auto sounds = SoundController::Instance();
    if (panel && panel->isOpen && sounds) sounds->PlaySoundEffect(SoundType::BuildHit);
}
