#pragma once
#include <vector>

#include "engine/draw/renderers.h"

class CastleDesctructable;
class DestructibleRenderer;
class DestructibleSprite;

// Soot around a hole. It lies only where walls still stand, and fades with them.
class ProjectileIndicator : public Component {
public:
    Ref<MeshRenderer> soot;
    float fadeSpeedMultiplier = 2;

    // On no walls there is nothing to be seen.
    void LieOn(const std::vector<Ref<CastleDesctructable>>& walls);

    void OnFrame() override;

private:
    // Tells whether there is anything left to lie on.
    bool Spread(const DestructibleSprite& walls);
    void Draw();

    Ref<DestructibleRenderer> wall;  // that it lies on
    float shownAlpha = 1;
};
