#include "field/combat/power_ups/power_ups_controller.h"
#include "field/combat/shots/kinds.h"

namespace {

// Covers the castle with ice, which the next shot sets off.
class IceBlaster : public Projectile {
    void OnTouched() override {
        if (auto strikes = PowerUpsController::instance)
            strikes->TriggerFreeze(level, Place().Position().XY(), playingSide, Object(), explosionDistance);
    }
};

}  // namespace

Ref<Projectile> AddIceBlaster(Ref<SceneObject> shot) { return shot->Add<IceBlaster>(); }
