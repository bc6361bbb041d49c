#include "engine/math/random.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/kinds.h"
#include "field/combat/shots/spike_projectile_visual.h"
#include "field/combat/shots/tap_projectile.h"

namespace {

// Lets eight little spikes go at a tap, and flies on.
class Spike : public TapProjectile {
    void Dress(Ref<SpriteRenderer> picture) override {
        auto looks = Object()->Add<SpikeProjectileVisual>();
        looks->spriteRend = picture;
        looks->triggeredVisual = Sprite::Find("projectiles/spike_open");
    }

    void OnCopied(const Projectile& original) override {
        if (original.triggeredSpike) Open();
    }

    bool WaitsForTap() const override { return !triggeredSpike; }

    bool Fly() override {
        if (triggeredSpike || !IsTimeToOpen()) return true;
        if (auto strikes = PowerUpsController::instance)
            strikes->TriggerSpike(level, Place().Position().XY(), playingSide);
        Open();
        ShowTapHint(false);
        return true;
    }

    // The opponent waits until the castle is near.
    bool IsTimeToOpen() const {
        if (playingSide == PlayingSide::Player) return IsTapped();
        return bool(Physics::InCircle(Place().Position().XY(), Random::Range(1.5f, 3.f), castleMask));
    }

    void Open() {
        triggeredSpike = true;
        if (auto looks = Object()->GetInChildren<SpikeProjectileVisual>()) looks->TriggerVisual();
    }
};

}  // namespace

Ref<Projectile> AddSpike(Ref<SceneObject> shot) { return shot->Add<Spike>(); }
