#pragma once
#include <vector>

#include "core/global_events.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"

class CastleManager;

// What a ball of goo leaves on a castle: many drops, more with every level.
class GooSplatPointGroup : public Component {
public:
    std::vector<Ref<SceneObject>> gooPointParentsLevels;  // the drops of each level; set in the template

    PlayingSide playingSide = PlayingSide::None;
    int level = 1;
    Ref<SceneObject> pointParent;

    void Init(PlayingSide _playingSide, int _level, Ref<CastleManager> castleManager, Vec3 directionOfProjectile);

private:
    Routine InitGooPoints(Ref<CastleManager> castleManager);
};
