#include "field/combat/shots/kinds.h"
#include "field/combat/units/agent_health.h"

namespace {

// Small where it meets a wall, and three times as large where it catches a unit.
class SniperBall : public Projectile {
    void Burst() override {
        const bool catchesUnit =
            std::ranges::any_of(hits, [](const auto& hit) { return hit && hit->template Get<AgentHealth>(); });
        BurstWithin(explosionDistance * (catchesUnit ? 3 : 1));
    }
};

}  // namespace

Ref<Projectile> AddSniperBall(Ref<SceneObject> shot) { return shot->Add<SniperBall>(); }
