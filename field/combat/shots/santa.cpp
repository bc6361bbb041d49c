#include "core/sound_players/sound_controller.h"
#include "engine/math/random.h"
#include "field/battlefield/projectiles_particles_controller.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/shots/series_projectile.h"

namespace {

// Its presents lie all over the place before they burst.
class Santa : public SeriesProjectile {
    std::vector<Ref<SceneObject>> toys;

    void ShowExplosion() const override {}  // each present has its own
    void Burst() override { Start(ScatterToys()); }

    Routine ScatterToys() {
        constexpr int count = 5;
        static const Charge charge{
            ProjectileParticleEnums::frostExplosion, 1, 0.475f, Blast::Blow::AllDirect, true, true};
        const Vec2 start = ProbePoint(), direction = rb->Velocity().Normalized();
        BeginSeries();
        if (auto effects = ProjectilesParticlesController::Instance())
            effects->PlayParticle(ProjectileParticleEnums::frostExplosion, Place().Position());

        std::vector<Vec2> places;
        for (int i = 0; i < count; ++i) {
            places.push_back(PlaceOfToy(start, direction, i));
            ShowToy(places.back());
            co_await Seconds(betweenBlasts);
        }
        for (int i = 0; i < count; ++i) {
            if (size_t(i) < toys.size() && toys[size_t(i)]) Destroy(toys[size_t(i)]);
            SoundController::Play(SoundType::ElectricExplosion, {.randomPitchFixedValues = true});
            BlastOnce(places[size_t(i)], charge, i);
            co_await Seconds(betweenBlasts);
        }
        co_await LeaveBattle();
    }

    static Vec2 PlaceOfToy(Vec2 start, Vec2 direction, int index) {
        constexpr float apart = 1.8f, widest = 2.5f;
        const float aside = Random::Range(0.f, widest) * (index % 2 ? -1 : 1);
        return start + direction * (apart * float(index)) + direction.Left() * aside;
    }

    void ShowToy(Vec2 at) {
        constexpr float toySize = 1.1f;
        if (auto strikes = PowerUpsController::instance)
            toys.push_back(strikes->ShowToyExplosion(at, toySize * explosionDistance));
    }

    void OnDestroyed() override {
        for (const auto& toy : toys)
            if (toy) Destroy(toy);
    }
};

}  // namespace

Ref<Projectile> AddSanta(Ref<SceneObject> shot) { return shot->Add<Santa>(); }
