#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/kinds.h"

namespace {

// A bottle with a ship in it. Where it breaks, the ship comes sailing through the air.
class Pirate : public Projectile {
    bool pirateShipSpawned = false;

    // False when it has sailed already.
    bool SetSail() {
        auto strikes = PowerUpsController::instance;
        if (!strikes || std::exchange(pirateShipSpawned, true)) return false;
        strikes->TriggerPirateShip(level, Place().Position().XY(), playingSide);
        return true;
    }

    void OnTouched() override { SetSail(); }

    void OnObstacleBurst(bool isGoo, Vec2 at) override {
        if (!SetSail()) Projectile::OnObstacleBurst(isGoo, at);
    }
};

}  // namespace

Ref<Projectile> AddPirate(Ref<SceneObject> shot) { return shot->Add<Pirate>(); }
