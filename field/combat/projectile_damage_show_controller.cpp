#include "field/combat/projectile_damage_show_controller.h"

#include "field/battle/battle_controller.h"
#include "field/castle/castle_manager.h"
#include "field/castle/damage/castle_desctructable.h"
#include "field/combat/projectile_indicator.h"

void ProjectileDamageShowController::OnInitialized() {
    spawnedPositions.resize(size_t(poolSize));
    positionUsed.resize(size_t(poolSize));
    if (!damageIndicator) return;
    DestructibleSprite::pixelsTurned.Add(this, &ProjectileDamageShowController::SettleSoon);
    for (int i = 0; i < poolSize; ++i) {
        spawnedIndicators.push_back(Instantiate(damageIndicator, Ref(Object())));
        spawnedIndicators.back()->SetActive(false);
    }
}

bool ProjectileDamageShowController::IsMarkedAt(Vec2 position) const {
    for (size_t i = 0; i < spawnedPositions.size(); ++i)
        if (positionUsed[i] && (spawnedPositions[i] - position).LengthSquared() < POSITION_THRESHOLD_SQR) return true;
    return false;
}

void ProjectileDamageShowController::SpawnIndicator(Vec2 position, float radius, PlayingSide playingSide) {
    auto battle = BattleController::Instance();
    auto castle = battle ? battle->castles[playingSide == PlayingSide::Player ? 1 : 0] : nullptr;
    if (!castle || spawnedIndicators.empty() || IsMarkedAt(position)) return;

    const auto slot = size_t(std::exchange(loopingPoolIndex, (loopingPoolIndex + 1) % poolSize));
    spawnedPositions[slot] = position;
    positionUsed[slot] = true;
    auto& mark = spawnedIndicators[slot];
    // One that lay on a castle which is gone is gone with it.
    if (!mark) mark = Instantiate(damageIndicator);
    mark->SetActive(true);
    mark->transform.SetLocalScale({radius, radius, radius});
    mark->SetParent(castle->Object());
    mark->transform.SetPosition(position);
    unsettledFrames = untilAllHasFallen;
}

void ProjectileDamageShowController::SettleSoon(Ref<DestructibleSprite>, const std::vector<int>&) {
    unsettledFrames = untilAllHasFallen;
}

void ProjectileDamageShowController::OnFrame() {
    constexpr int pace = 5;
    auto battle = BattleController::Instance();
    if (!battle || unsettledFrames == 0 || --unsettledFrames % pace != 0) return;
    for (const auto& castle : battle->castles) {
        if (!castle) continue;
        const auto walls = castle->StandingPieces();
        for (const auto& soot : castle->Object()->GetAllInChildren<ProjectileIndicator>()) soot->LieOn(walls);
    }
}
