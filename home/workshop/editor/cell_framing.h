#pragma once
#include "engine/math/vector.h"
#include "engine/object/ref.h"

class UiRect;

// Shows one cell of the player's castle beside a card that tells about it.
namespace CellFraming {

void Frame(Vec2 cell, const Ref<UiRect>& screenArea);

}  // namespace CellFraming
