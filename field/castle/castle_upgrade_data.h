#pragma once
#include "engine/object/component.h"

// Tells a shot how hard the castle is where it strikes. Lies on the layer "CastleUpgradeData".
class CastleUpgradeData : public Component {
public:
    int index = 0;  // the block's level, counted from 0
};
