#pragma once
#include "engine/draw/renderers.h"

// Lets a mark of soot fade with the damage picture of its castle.
class ProjectileIndicator : public Component {
public:
    Ref<SpriteRenderer> sprite;
    Ref<SpriteRenderer> castleSpriteRend;
    bool matchTransparency = false;
    float fadeSpeedMultiplier = 2;

    void OnFrame() override;

private:
    float _lastCastleAlpha = -1;
};
