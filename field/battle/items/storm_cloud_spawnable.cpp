#include "field/battle/items/storm_cloud_spawnable.h"

#include <algorithm>

#include "core/sound_players/sound_controller.h"
#include "engine/math/random.h"
#include "engine/motion/transform_tweens.h"
#include "field/battle/roster/units_controller.h"
#include "field/combat/units/agent.h"

void StormCloudSpawnable::Init(PlayingSide _playingSide, int _level) {
    playingSide = _playingSide;
    level = _level;
    _baseScale = Place().LocalScale();
    targetPosition = Place().Position();
    Start(DelaySetDamage());
}

Routine StormCloudSpawnable::DelaySetDamage() {
    co_await Seconds(0.1f);
    auto units = UnitsController::Instance();
    float health = 0;
    if (units)
        health = playingSide == PlayingSide::Enemy ? units->GetAverageHealthForPlayerUnits()
                                                   : units->GetAverageHealthForEnemyUnits();
    _damage = health * 0.2f + health * float(level) * 0.05f;
}

void StormCloudSpawnable::SetTargetAndTravel(Vec3 target) {
    targetPosition = target;
    TryStartTravel(true);
}

void StormCloudSpawnable::TryStartTravel(bool forceRestart) {
    SoundController::Play(SoundType::SwooshBarrage, {.pitch = 0.5f});
    const float way = (targetPosition - Place().Position()).Length();
    if ((!forceRestart && _moveSeq.IsRunning()) || way < 0.01f) return;
    _moveSeq.Kill();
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
    SafeDamage(GetRandomExposedEnemy(), _damage);
}

Ref<Agent> StormCloudSpawnable::GetRandomExposedEnemy() const {
    auto units = UnitsController::Instance();
    if (!units) return nullptr;
    std::vector<Ref<Agent>> exposed = playingSide == PlayingSide::Player ? units->enemyUnits : units->playerUnits;
    std::erase_if(exposed,
                  [this](const auto& unit) { return !unit || !UnitsController::IsExposed(unit, playingSide); });
    return exposed.empty() ? nullptr : exposed[size_t(Random::Range(0, int(exposed.size())))];
}

void StormCloudSpawnable::SafeDamage(Ref<Agent> target, float amount) {
    if (!target) return;
    target->TakeElectricDamage(amount, Object());
    SoundController::Play(SoundType::GuitarChord);
}

void StormCloudSpawnable::OnDisabled() { _moveSeq.Kill(); }
