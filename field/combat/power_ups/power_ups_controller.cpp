#include "field/combat/power_ups/power_ups_controller.h"

#include "core/sound_players/sound_controller.h"
#include "engine/base/log.h"
#include "engine/math/random.h"
#include "field/battlefield/cratered_ground.h"
#include "field/battlefield/map_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/tower_generator.h"
#include "field/combat/blasts.h"
#include "field/combat/power_ups/power_up_controller.h"
#include "player/arenas/arena_progression_controller.h"

namespace {

void Announce() { SoundController::Play(SoundType::MilestoneUnlock); }

}  // namespace

void PowerUpsController::OnWoken() { instance = this; }

void PowerUpsController::OnStarted() {
    for (const auto& tower : SceneObject::FindAll<TowerGenerator>(SceneObject::Inactive::Included))
        tower->powerUps = towerPowerUps;
}

// ---- Between the castles

std::vector<MiddlePowerUpType> PowerUpsController::GetPossibleMiddlePowerUpsToSpawn(GroundPowerUpType type) const {
    for (const auto& rule : powerUpSpawnableRules)
        if (rule.groundPowerUpType == type) return rule.canSpawnWithTheseMiddlePUps;
    return {};
}

// It must go with what lies on the ground.
size_t PowerUpsController::ChooseMiddlePowerUp() const {
    const auto any = size_t(Random::Range(0, int(powerUpPrefabs.size())));
    auto strip = activePlayerGroundPowerUp ? activePlayerGroundPowerUp : activeEnemyGroundPowerUp;
    if (!strip) return any;
    const auto possible = GetPossibleMiddlePowerUpsToSpawn(strip->Get<GroundPowerUp>()->type);
    if (possible.empty()) return any;
    const MiddlePowerUpType chosen = GetRandom(possible);
    auto found = std::ranges::find(powerUpPrefabs, chosen, &PowerUpPrefabsHolder::type);
    return found == powerUpPrefabs.end() ? any : size_t(found - powerUpPrefabs.begin());
}

void PowerUpsController::SpawnRandomPowerUp() {
    if (powerUpPrefabs.empty()) return;
    const size_t chosen = ChooseMiddlePowerUp();
    activePowerUpType = powerUpPrefabs[chosen].type;
    activePowerUp = Instantiate(powerUpPrefabs[hardcodedPowerup == -1 ? chosen : size_t(hardcodedPowerup)].prefab);
    activePowerUp->Get<PowerUpController>()->Init();
    Announce();
}

void PowerUpsController::SpawnPowerUpWithMovementType(PowerUpMovementType type) {
    if (powerUpPrefabs.empty()) return;
    activePowerUp = Instantiate(
        (hardcodedPowerup == -1 ? GetRandom(powerUpPrefabs) : powerUpPrefabs[size_t(hardcodedPowerup)]).prefab);
    activePowerUp->Get<PowerUpController>()->Init(type);
    Announce();
}

void PowerUpsController::PowerUpDestroyed() {
    activePowerUp = nullptr;
    activePowerUpType = MiddlePowerUpType::None;
}

// ---- On the ground

GroundPowerUpType PowerUpsController::GetPossibleGroundPowerUp(MiddlePowerUpType type) const {
    std::vector<GroundPowerUpType> possible;
    for (const auto& rule : powerUpSpawnableRules)
        if (std::ranges::count(rule.canSpawnWithTheseMiddlePUps, type)) possible.push_back(rule.groundPowerUpType);
    if (possible.empty()) return GroundPowerUpType::Multiplication;
    auto arenas = ArenaProgressionController::Instance();
    const bool isBeginner = arenas && arenas->GetCurrentArenaIndex() < 2;
    if (auto hard = std::ranges::find(possible, GroundPowerUpType::Subdivision);
        isBeginner && possible.size() > 1 && hard != possible.end())
        possible.erase(hard);
    return GetRandom(possible);
}

Ref<SceneObject> PowerUpsController::ChooseGroundPowerUp() const {
    const auto find = [this](GroundPowerUpType type) -> Ref<SceneObject> {
        for (const auto& strip : groundPowerUps)
            if (strip->Get<GroundPowerUp>()->type == type) return strip;
        return nullptr;
    };
    if (activePowerUp)
        if (auto fitting = find(GetPossibleGroundPowerUp(activePowerUpType))) return fitting;
    return GetRandom(groundPowerUps);
}

Ref<GroundPowerUp> PowerUpsController::SpawnRandomGroundPowerUp() {
    constexpr float least = 8, most = 40;
    auto player = Blasts::CastleOf(PlayingSide::Player), enemy = Blasts::CastleOf(PlayingSide::Enemy);
    auto map = MapController::Instance();
    if (groundPowerUps.empty() || !player || !enemy || !map) return nullptr;
    auto strip = ChooseGroundPowerUp();

    const Vec2 playerFoot = player->GetMinMaxXBottom(), enemyFoot = enemy->GetMinMaxXBottom();
    const float middle = (playerFoot.y + enemyFoot.x) / 2;
    float room = most;
    for (const auto& bound : {map->leftBound, map->rightBound})
        if (bound) room = std::min(room, std::abs(middle - bound->transform.Position().x));
    room = std::max(room, least);
    const bool isUnderCastles = strip->Get<GroundPowerUp>()->type == GroundPowerUpType::Subdivision;
    const float distance =
        isUnderCastles ? std::abs(middle - (playerFoot.x + playerFoot.y) / 2) : Random::Range(least, room);
    Log::Info("ground power up spawn: " + std::to_string(distance) + ", max dist: " + std::to_string(room));

    auto playerStrip = LayStrip(strip, middle - distance, PlayingSide::Player);
    auto enemyStrip = LayStrip(strip, middle + distance, PlayingSide::Enemy);
    activePlayerGroundPowerUp = playerStrip->Object();
    activeEnemyGroundPowerUp = enemyStrip->Object();
    After(0.5, [this] { RevealGroundPowerUps(); });
    return playerStrip;
}

Ref<GroundPowerUp> PowerUpsController::LayStrip(Ref<SceneObject> strip, float x, PlayingSide side) {
    auto laid = Instantiate(strip, Vec3(x, 0))->Get<GroundPowerUp>();
    laid->playingSide = side;
    laid->SpawnSpline();
    // Every crater changes the ground below it.
    auto map = MapController::Instance()->ActiveMap();
    if (auto ground = map ? map->GetInChildren<CrateredGround>() : nullptr)
        ground->reshaped.Add(laid, &GroundPowerUp::SpawnSpline);
    return laid;
}

void PowerUpsController::RevealGroundPowerUps() {
    for (const auto& strip : {activePlayerGroundPowerUp, activeEnemyGroundPowerUp})
        if (strip) strip->Get<GroundPowerUp>()->Reveal();
}

void PowerUpsController::RemoveGroundPowerUp(int index) {
    auto strip = index == 0 ? activePlayerGroundPowerUp : index == 1 ? activeEnemyGroundPowerUp : nullptr;
    if (strip) strip->Get<GroundPowerUp>()->DestroyGroundPowerUp();
}
