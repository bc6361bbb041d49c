#include "field/combat/shots/wheel_freeze.h"

#include "engine/motion/tween.h"

void WheelFreeze::OnWoken() { sprites = Object()->GetAllInChildren<SpriteRenderer>(SceneObject::Inactive::Included); }

void WheelFreeze::Tint(Color color) {
    for (const auto& sprite : sprites)
        if (sprite) Tweens::To(sprite, &SpriteRenderer::GetColor, &SpriteRenderer::SetColor, color, 0.3f);
}
