#pragma once
#include "engine/object/scene_object.h"

class TowerGenerator;

// The tower that some maps raise between the castles. It is empty until then, and stands where the map puts it. What
// there is to win on its floors is told by `powerUps`.
Ref<TowerGenerator> AddTower();
