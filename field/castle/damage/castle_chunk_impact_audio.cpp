#include "field/castle/damage/castle_chunk_impact_audio.h"

#include "core/sound_players/sound_controller_secondary.h"
#include "engine/physics/polygon_collider.h"
#include "field/castle/damage/castle_destruction_audio_hooks.h"

void CastleChunkImpactAudio::OnWoken() {
    if (auto collider = Get<PolygonCollider>()) collider->touched.Add(this, &CastleChunkImpactAudio::Hit);
}

void CastleChunkImpactAudio::Hit(const Collider::Contact& contact) {
    if (Time::UnscaledNow() < nextTime || contact.velocity.Length() < minSpeed) return;
    nextTime = Time::UnscaledNow() + double(minInterval);
    if (auto hooks = Get<CastleDestructionAudioHooks>()) hooks->ReportImpact(contact.point, contact.velocity.Length());
    if (auto sounds = SoundControllerSecondary::Instance())
        sounds->PlaySoundEffect(SoundTypeSecondary::castleImpact, {.randomPitch = true});
}
