#include "field/combat/power_ups/power_up_controller.h"

#include "engine/math/numbers.h"
#include "engine/math/perlin.h"
#include "engine/math/random.h"
#include "engine/motion/ease.h"
#include "engine/physics/physics.h"
#include "engine/ui/label.h"
#include "field/battle/hud/world_space_ui.h"
#include "field/battlefield/particles_controller.h"
#include "field/castle/castle_manager.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/power_ups_controller.h"
#include "player/arenas/arena_progression_controller.h"

PowerUpMovementType PowerUpController::PickRandomMovementType() {
    using enum PowerUpMovementType;
    auto arenas = ArenaProgressionController::Instance();
    const bool isBeginner = !arenas || arenas->GetCurrentArenaIndex() <= 2;
    const float chance = Random::Value();
    if (isBeginner) return chance < 0.6f ? Linear : chance < 0.65f ? FastLinear : EaseInOut;
    return chance < 0.3f ? FastLinear : chance < 0.85f ? EaseInOut : Jittery;
}

void PowerUpController::Init(PowerUpMovementType overrideType) {
    constexpr float aboveAll = 40;
    movementType = overrideType;
    jitterSeed = Random::Range(0.f, 1000.f);
    targetOffset = 0;
    offsetFactor = 15;
    laserPauseCount = 0;
    GlobalEvents::OnLaserShootingStart.Add(this, &PowerUpController::PauseMovement);
    GlobalEvents::OnLaserShootingEnd.Add(this, &PowerUpController::UnpauseMovement);
    const float x = GetXPos();
    Place().SetPosition({x, GetRawGroundY(x) + MinYOffset + aboveAll});
    increment += float(Random::Range(0, 10000));
    startPosition = PlaceInBand();
    isInited = true;
    if (explanationText) explanationText->SetColor(explanationText->GetColor().WithAlpha(0));
}

void PowerUpController::OnFrame() {
    constexpr float untilItMoves = 3, flyingUp = 8, flyingDown = 12;
    if (!isInited) return;
    canStartTime += Time::Delta();
    if (canStartTime >= untilItMoves && laserPauseCount <= 0) increment += Time::Delta();
    offsetFactor =
        MoveTowards(offsetFactor, targetOffset, Time::Delta() * (offsetFactor < targetOffset ? flyingUp : flyingDown));
    Place().SetPosition(PlaceInBand() + Vec2(0, offsetFactor));
    if (explanationText) Explain();
}

// It comes from above and the view soon moves on: no half words look out from under the bars.
void PowerUpController::Explain() {
    constexpr float untilRead = 2.5f;
    const bool isRead = canStartTime >= untilRead;
    const bool isClear = WorldSpaceUI::IsBelowBars(explanationText->Place().Position().XY());
    const float fade = isRead && isClear ? 0.5f : 0.2f;
    const Color color = explanationText->GetColor();
    const float opacity = MoveTowards(color.a, isClear && !isRead ? 1.f : 0.f, Time::Delta() / fade);
    if (opacity != color.a) explanationText->SetColor(color.WithAlpha(opacity));
}

Vec2 PowerUpController::PlaceInBand() const {
    const float x = GetXPos();
    return {x, GetClampedMinY(x) + Clamp01(EvaluateMovement(increment * frequency)) * TravelDistance};
}

float PowerUpController::GetXPos() {
    auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
    if (!player || !enemy) return 0;
    const float left = player->GetMinMaxX().y, right = enemy->GetMinMaxX().x;
    if (std::isfinite(left) && std::isfinite(right)) return (left + right) / 2;
    return (player->Place().Position().x + enemy->Place().Position().x) / 2;
}

float PowerUpController::GetRawGroundY(float x) const {
    constexpr float sky = 50;
    auto ground = Physics::Ray({x, sky}, {0, -1}, Physics::Unlimited, layerMask);
    return ground ? ground->point.y : 0;
}

// Where the ground lies deep, it needn't follow lower than castles stand.
float PowerUpController::GetClampedMinY(float x) const {
    float lowest = Physics::Unlimited;
    for (PlayingSide side : {PlayingSide::Player, PlayingSide::Enemy})
        if (auto castle = Blasts::CastleOf(side)) lowest = std::min(lowest, castle->GetMinMaxY().x);
    const float ground = GetRawGroundY(x) + MinYOffset;
    return (std::isfinite(lowest) ? std::max(ground, lowest - MinYOffset) : ground) + MinYOffset;
}

float PowerUpController::EvaluateMovement(float raw) const {
    return movementType == PowerUpMovementType::Jittery ? EvaluateJittery(raw)
                                                        : EvaluateMovementStatic(raw, movementType);
}

float PowerUpController::EvaluateMovementStatic(float raw, PowerUpMovementType type) {
    const float there = PingPong(raw, 1);
    switch (type) {
        case PowerUpMovementType::FastLinear:
            return PingPong(1.5f * raw, 1);
        case PowerUpMovementType::EaseInOut:
            return ::Eased(Ease::InOutCubic, there);
        default:
            return there;
    }
}

float PowerUpController::EvaluateJittery(float raw) const {
    const auto noise = float(PerlinNoise(3 * raw + jitterSeed, 0.7f * jitterSeed));
    return Clamp01(PingPong(raw, 1) + 0.06f * std::sin(12 * raw) + 0.04f * std::sin(19 * raw) + 0.15f * (noise - 0.5f));
}

// A moment later: what takes its last charge still flies through it.
void PowerUpController::DestroySpecificPowerUp(Ref<SceneObject> gate) {
    for (auto& each : multiplePowerUps)
        if (each == gate) DestroyAfter(std::exchange(each, nullptr), 0.01);
    if (std::ranges::none_of(multiplePowerUps, [](auto& each) { return bool(each); })) DestroyPowerUp();
}

void PowerUpController::DestroyPowerUp() {
    if (std::exchange(destroyed, true)) return;
    for (const auto& each : toDisableOnDestroy)
        if (each) each->SetActive(false);
    if (auto particles = ParticlesController::Instance())
        particles->PlayParticle(ParticleEnums::multGateDestroy, Place().Position());
    // One on a floor of the tower is not that between the castles.
    if (auto all = PowerUpsController::instance; all && all->activePowerUp == Object()) all->PowerUpDestroyed();
    targetOffset = 100;
    DestroyAfter(Object(), 5);
}
