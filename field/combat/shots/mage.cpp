#include "engine/draw/renderers.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/kinds.h"

namespace {

// A star that flies through everything and lays orbs on its way over the castle. They burst when it ends.
class Mage : public Projectile {
    float mageDistanceDropStep = 2;
    Vec2 mageLastDropPosition;
    bool mageDropSpawningStarted = false;

    void Dress(Ref<SpriteRenderer> picture) override { picture->order += 5; }
    bool PassesCastles() const override { return true; }
    void OnRejected() override {}

    bool Fly() override {
        DropOrbs();
        if (!TouchesGround()) return true;
        OnProjectileHit(false, false);
        return false;
    }

    void DropOrbs() {
        constexpr int mostInFrame = 20;
        const Vec2 at = Place().Position().XY();
        if (!mageDropSpawningStarted) {
            auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
            if (!player || !enemy || !HasPassed((player->Place().Position().x + enemy->Place().Position().x) / 2))
                return;
            mageDropSpawningStarted = true;
            return DropOrb(at);
        }
        for (int i = 0; i < mostInFrame && Distance(at, mageLastDropPosition) >= mageDistanceDropStep; ++i)
            DropOrb(mageLastDropPosition + (at - mageLastDropPosition).Normalized() * mageDistanceDropStep);
    }

    void DropOrb(Vec2 place) {
        mageLastDropPosition = place;
        if (auto strikes = PowerUpsController::instance) strikes->SpawnMageOrb(level, place, playingSide);
    }

    bool TouchesGround() const {
        return std::ranges::any_of(Physics::AllInCircle(ProbePoint(), checkerDistance), [](const auto& hit) {
            return hit->Object()->tag == "Terrain" || hit->Object()->tag == "Obstacle";
        });
    }

    void PlayEndEffects(bool isPortal) override {
        if (auto strikes = PowerUpsController::instance) strikes->TriggerMageOrbs();
        Projectile::PlayEndEffects(isPortal);
    }
};

}  // namespace

Ref<Projectile> AddMage(Ref<SceneObject> shot) { return shot->Add<Mage>(); }
