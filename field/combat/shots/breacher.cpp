#include "core/sound_players/sound_controller.h"
#include "field/combat/blasts.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/shots/series_projectile.h"
#include "player/catalogue/projectile_particle_enums.h"

namespace {

// Bores three holes along its flight.
class Breacher : public SeriesProjectile {
    void OnRejected() override {
        Blasts::ShowExplosion(*projectileData, Place().Position().XY());
        Projectile::OnRejected();
    }
    void ShowExplosion() const override {}  // each hole has its own
    void Burst() override { Start(Breach()); }

    Routine Breach() {
        constexpr int blasts = 3;
        constexpr float apart = 3;
        static const Charge charge{
            ProjectileParticleEnums::electricExplosion, 0.75f, 0.5f, Blast::Blow::Direct, true, true};
        const Vec2 start = ProbePoint(), direction = rb->Velocity().Normalized();
        BeginSeries();
        for (int i = 0; i < blasts; ++i) {
            SoundController::Play(SoundType::ElectricExplosion, {.randomPitchFixedValues = true});
            BlastOnce(start + direction * (apart * float(i)), charge, i);
            co_await Seconds(betweenBlasts);
        }
        co_await LeaveBattle();
    }
};

}  // namespace

Ref<Projectile> AddBreacher(Ref<SceneObject> shot) { return shot->Add<Breacher>(); }
