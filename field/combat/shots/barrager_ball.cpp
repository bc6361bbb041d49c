#include "engine/math/direction.h"
#include "engine/math/random.h"
#include "field/combat/shots/kinds.h"

namespace {

// Seven balls that leave all at once, as a fan. One that a portal sends back flies alone.
class BarragerVolley : public Volley {
    using Volley::Volley;

    Routine Fire() override {
        constexpr int toEachSide = 3;
        constexpr float apart = 4;
        if (shot.isComingFromPortal) co_return co_await Volley::Fire();
        for (int i = -toEachSide; i <= toEachSide; ++i) {
            const float factor = shot.isConfused ? Random::Range(1.f, 2.f) : 1;
            shot.Launch(Turned(shot.direction, factor * apart * float(i)), ticket);
        }
    }
};

}  // namespace

std::unique_ptr<Volley> FireBarragerBall(Shot shot) { return std::make_unique<BarragerVolley>(std::move(shot)); }
