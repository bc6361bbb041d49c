#include "combat/projectile_indicator.h"

#include "engine/math/numbers.h"

void ProjectileIndicator::OnFrame() {
    if (!matchTransparency || !sprite || !castleSpriteRend) return;
    const float alpha = castleSpriteRend->GetColor().a;
    if (alpha == _lastCastleAlpha) return;
    _lastCastleAlpha = alpha;
    sprite->SetColor(Color::White().WithAlpha(Clamp01(1 - (1 - alpha) * fadeSpeedMultiplier)));
}
