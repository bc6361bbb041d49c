/*
 * Carries a cloud to a target and strikes one exposed opponent there. Init must come before
 * SetTargetAndTravel, as the journey works from the scale it stores. The journey moves the cloud,
 * swells it, then starts DamageThenScaleIE, which waits for the strike, lingers, shrinks the cloud
 * to nothing and destroys it. The damage is worked out a moment after Init and used on arrival.
 */
#include "field/battle/items/storm_cloud_spawnable.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "field/battle/roster/units_controller.h"
#include "field/combat/blasts.h"
#include "field/combat/units/agent.h"

void StormCloudSpawnable::Init(PlayingSide _playingSide, int _level) {
    playingSide = _playingSide;
    level = _level;
    _baseScale = Place().LocalScale();
    Start(DelaySetDamage());
}

Routine StormCloudSpawnable::DelaySetDamage() {
    co_await Seconds(0.1f);
    auto units = UnitsController::Instance();
    const float health = units ? UnitsController::ComputeAverageHealth(units->OpponentsOf(playingSide)) : 0;
    // An average health of 100 gives 25 damage at level 1 and 35 at level 3.
    _damage = health * 0.2f + health * float(level) * 0.05f;
}

void StormCloudSpawnable::SetTargetAndTravel(Vec3 target) {
    targetPosition = target;
    TryStartTravel(true);
}

void StormCloudSpawnable::TryStartTravel(bool forceRestart) {
    SoundController::Play(SoundType::SwooshBarrage, {.pitch = 0.5f});
    const float way = (targetPosition - Place().Position()).Length();
    // A forced call drops the running journey and sets off from where the cloud is now; an
    // unforced one lets it go on.
    if ((!forceRestart && _moveSeq.IsRunning()) || way < 0.01f) return;
    _moveSeq.Kill();
    // A set duration wins over the speed. Otherwise a way of 12 at speed 6 takes 2 seconds, and
    // the lower bound keeps a speed of 0 from dividing by zero.
    const float seconds = travelDuration > 0 ? travelDuration : way / std::max(travelSpeed, 0.001f);
    Ref<SceneObject> cloud = Object();
    Sequence journey(this);
    journey.Append(Tweens::Move(cloud, targetPosition, seconds).Eased(travelEase))
        .Call([this] { Place().SetLocalScale(_baseScale); })
        .Append(Tweens::Scale(cloud, _baseScale * arrivalScaleMultiplier, scaleUpDuration).Eased(scaleEase))
        .Call([this] { Start(DamageThenScaleIE()); });
    _moveSeq = journey;
}

Routine StormCloudSpawnable::DamageThenScaleIE() {
    constexpr float fading = 0.5f;
    co_await DamageUnitsIE();
    Tweens::Scale(Object(), _baseScale * arrivalScaleMultiplier, scaleUpDuration).Eased(scaleEase);
    co_await Seconds(scaleUpDuration + 1.5f);
    Tweens::Scale(Object(), 0, fading).Eased(Ease::OutCubic);
    co_await Seconds(fading);
    Destroy(Ref<SceneObject>(Object()));
}

Routine StormCloudSpawnable::DamageUnitsIE() {
    co_await Seconds(0.5f);
    auto target = GetRandomExposedEnemy();
    // Not awaited, so the damage falls as the flashes begin. Flash gets a position rather than the
    // unit, which may be gone before the 0.32 seconds are over.
    if (target) Start(Flash(target->Place().Position().XY() + Vec2(0, Blasts::aboveFeet)));
    SafeDamage(target, _damage);
}

// Out of the cloud into its victim, each time on another way.
Routine StormCloudSpawnable::Flash(Vec2 to) {
    constexpr int flashes = 4, bends = 7;
    constexpr float widest = 0.55f;
    for (int i = 0; i < flashes; ++i) {
        const Vec2 from = Place().Position().XY(), aside = (to - from).Normalized().Left();
        std::vector<Vec2> way{from};
        // Six bends at 1/7 to 6/7 of the way, each moved sideways by up to 0.55; with both ends
        // that makes 8 points.
        for (int bend = 1; bend < bends; ++bend)
            way.push_back(Lerp(from, to, float(bend) / bends) + aside * Random::ForTheEye().Range(-widest, widest));
        way.push_back(to);
        for (const auto& line : lightning) line->points = way;
        co_await Seconds(0.08f);
    }
    for (const auto& line : lightning) line->points.clear();
}

Ref<Agent> StormCloudSpawnable::GetRandomExposedEnemy() const {
    auto units = UnitsController::Instance();
    if (!units) return nullptr;
    std::vector<Ref<Agent>> exposed = units->OpponentsOf(playingSide);
    std::erase_if(exposed,
                  [this](const auto& unit) { return !unit || !UnitsController::IsExposed(unit, playingSide); });
    return exposed.empty() ? nullptr : GetRandom(exposed);
}

void StormCloudSpawnable::SafeDamage(Ref<Agent> target, float amount) {
    // Nobody was exposed: no damage and no sound.
    if (!target) return;
    target->TakeElectricDamage(amount, Object());
    SoundController::Play(SoundType::GuitarChord);
}

// Stops the remaining steps, the last of which would start the strike.
void StormCloudSpawnable::OnDisabled() { _moveSeq.Kill(); }
