#pragma once
#include "ui/kit/background_look.h"

// Keeps a plate's look sound: nothing beyond its range, no outline thicker than half a small
// button, no corners that cross each other.
namespace Tessaro::BackgroundLimits {

// Every value within its range, uniform sizes copied to their edges and corners.
void KeepRanges(BackgroundLook& look);
// What a plate of this size can show of it.
BackgroundLook Fitted(const BackgroundLook& wish, Vec2 size);

}  // namespace Tessaro::BackgroundLimits
