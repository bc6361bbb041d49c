#include "combat/poison_projectile.h"

#include "battle/battle_controller.h"
#include "castle/castle_manager.h"
#include "combat/poison_cloud.h"

void PoisonProjectile::OnProjectileHit(bool hasHitcastle, bool isPortal) {
    auto battle = BattleController::Instance();
    // It may be told of its end more than once.
    if (battle && !destroyed) {
        const bool isEnemyTurn = battle->currentPlayerIndex != 0;
        auto cloud = Instantiate(posionCloudPrefab, Place().Position())->Get<PoisonCloud>();
        cloud->enemyLayers = Layers::Mask({isEnemyTurn ? Layers::Player : Layers::Enemy});
        cloud->damagePerTick = damageProjectile;
        auto castle = battle->castles[isEnemyTurn ? 0 : 1];
        if (hasHitcastle && castle) cloud->Object()->SetParent(castle->Object());
        battle->AddPoisonCloud(cloud);
    }
    Projectile::OnProjectileHit(hasHitcastle, isPortal);
}
