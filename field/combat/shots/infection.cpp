#include "engine/draw/renderers.h"
#include "engine/particles/particle_system.h"
#include "field/combat/shots/infection_projectile.h"
#include "field/combat/shots/kinds.h"

namespace {

// A germ. Four spots crawl away from where it strikes, and eat holes of their own.
class Infection : public Projectile {
    void Dress(Ref<SpriteRenderer> picture) override {
        auto spreading = Object()->Add<InfectionProjectile>();
        for (int i = 0; i < 4; ++i) {
            auto spot = SceneObject::Create("Spot", Object());
            auto bubbles = spot->Add<ParticleSystem>();
            bubbles->emitter = {.picture = "effects/bubble",
                                .isLooping = true,
                                .rate = 60,
                                .shape = Emitter::Shape::Disc,
                                .radius = 0.25f,
                                .life = {0.3f, 0.7f},
                                .speed = {0.1f, 0.5f},
                                .size = {0.16f, 0.42f},
                                .tintFrom = Color::Hex(0x8BE04A),
                                .tintTo = Color::Hex(0x3E8F3A),
                                .sizeOverLife = Curve::Linear(0, 1, 1, 0.1f)};
            spot->Add<ParticleRenderer>()->order = picture->order + 2;
            spreading->particles.push_back(bubbles);
        }
    }

    void OnTouched() override {
        secondsToLinger = 0.75;  // until it has spread
        Get<InfectionProjectile>()->TriggerInfection(projectileData, this);
    }
};

}  // namespace

Ref<Projectile> AddInfection(Ref<SceneObject> shot) { return shot->Add<Infection>(); }
