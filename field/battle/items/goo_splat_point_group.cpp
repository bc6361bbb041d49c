#include "field/battle/items/goo_splat_point_group.h"

#include <algorithm>

#include "field/battle/items/goo_splat_point.h"
#include "field/castle/castle_manager.h"

void GooSplatPointGroup::Init(PlayingSide _playingSide, int _level, Ref<CastleManager> castleManager,
                              Vec3 directionOfProjectile) {
    playingSide = _playingSide;
    level = _level;
    pointParent = gooPointParentsLevels[size_t(std::clamp(level, 0, int(gooPointParentsLevels.size()) - 1))];
    if (directionOfProjectile.Length() > 1e-5f) Place().SetUp(directionOfProjectile);
    Start(InitGooPoints(castleManager));
}

// Three drops a frame.
Routine GooSplatPointGroup::InitGooPoints(Ref<CastleManager> castleManager) {
    const auto drops = pointParent->Children();
    for (const auto& drop : drops) drop->SetActive(false);
    for (size_t i = 0; i < drops.size() && castleManager; ++i) {
        drops[i]->SetParent(castleManager->gooPointsHolder);
        drops[i]->SetActive(true);
        drops[i]->Get<GooSplatPoint>()->Init(playingSide, level);
        if (i % 3 == 2) co_await Seconds(0.0005f);
    }
    Destroy(Ref<SceneObject>(Object()));
}
