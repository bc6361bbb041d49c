#pragma once
#include "field/combat/shots/poison_cloud.h"

// Ice that lasts for a while, and bites who stands near.
class IceBlock : public PoisonCloud {};
