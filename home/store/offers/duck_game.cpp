#include "home/store/offers/duck_game.h"

#include "engine/object/scene_object.h"
#include "engine/particles/particle_system.h"
#include "field/combat/units/unit_animation_manager.h"

namespace {

constexpr float flightSeconds = 1.15f, flightHeight = 3.4f, turnsOfFlight = 360;
constexpr Vec2 hands{0, 2.1f};  // above the feet

Vec2 HandsOf(const Ref<UnitAnimationManager>& unit) { return unit->Place().Position().XY() + hands; }

}  // namespace

Routine DuckGame::Play() {
    for (int i = 0; i < throws; ++i) {
        co_await Throw(first, second);
        std::swap(first, second);
    }
    for (const auto& unit : everybody) {
        unit->gun->SetActive(false);
        unit->jumpRope->SetActive(false);
        unit->StartMVPCheer();
    }
    confetti->Play();
}

Routine DuckGame::Throw(Ref<UnitAnimationManager> from, Ref<UnitAnimationManager> to) {
    from->OnSelect();
    const Vec2 start = HandsOf(from), end = HandsOf(to);
    const float turn = start.x < end.x ? -turnsOfFlight : turnsOfFlight;
    for (float share = 0; share < 1; share += Time::Delta() / flightSeconds) {
        const float height = 4 * share * (1 - share) * flightHeight;
        duck->transform.SetPosition(start + (end - start) * share + Vec2(0, height));
        duck->transform.SetLocalAngle(turn * share);
        co_await NextFrame();
    }
    duck->transform.SetPosition(end);
    duck->transform.SetLocalAngle(0);
    to->OnSelect();
}
