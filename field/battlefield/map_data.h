#pragma once
#include <vector>

#include "engine/object/scene_object.h"

// Where things stand on a battle map.
class MapData : public Component {
public:
    std::vector<Ref<SceneObject>> castleSpawnPoints;  // the player's, then the enemy's
    std::vector<Ref<SceneObject>> powerUpPoints;      // the first is that of the ground power-up
    Ref<SceneObject> middleTowerPoint;
};
