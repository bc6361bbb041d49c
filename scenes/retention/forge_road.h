#pragma once
#include "scenes/kit/ui.h"

// One point of the forge's road: a star or a level, with what it gives above and below.
constexpr Vec2 forgePointSize{190, 560};
Ref<UiRect> MakeForgePoint();
