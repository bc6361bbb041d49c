#pragma once
#include "engine/motion/transform_tweens.h"
#include "engine/ui/ui_rect.h"

// Ways that things fly: in an arc, or in waves.
namespace TweenHelpers {

// Bulges to the right of its way by `arcSize`.
Tween DOArcTo(Ref<SceneObject> object, Vec3 end, float arcSize, float duration, bool local = false);
Tween DOSineMoveTo(Ref<SceneObject> object, Vec3 end, float duration, float amplitude, float waves = 2,
                   bool local = false);

}  // namespace TweenHelpers

// Windows that open by sliding their width out.
namespace UIAnimHelpers {

// Out of the right edge, or `extraRightPixels` beyond it.
void CollapseWidthThenOpen(Ref<UiRect> rect, float windowOpenDuration, Ease ease = Ease::OutCubic,
                           float extraRightPixels = 0);
// Out of the left edge to the right edge of the parent.
void CollapseWidthFromRightThenOpen(Ref<UiRect> rect, float windowOpenDuration, Ease ease = Ease::OutCubic);

}  // namespace UIAnimHelpers
