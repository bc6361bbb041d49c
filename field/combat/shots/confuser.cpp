#include "field/combat/shots/kinds.h"
#include "field/combat/units/agent.h"
#include "field/combat/units/agent_health.h"
#include "field/combat/units/confusion.h"

namespace {

// Whom it hurts sees stars.
class Confuser : public Projectile {
    void OnHurt(Agent& unit) override {
        if (!unit.agentHealth->dead && !unit.Get<Confusion>()) unit.Object()->Add<Confusion>();
    }
};

}  // namespace

Ref<Projectile> AddConfuser(Ref<SceneObject> shot) { return shot->Add<Confuser>(); }
