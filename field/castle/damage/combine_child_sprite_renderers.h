#pragma once
#include <memory>
#include <vector>

#include "engine/object/scene_object.h"

class CastleMaker;
class CastleMovement;
class Material;
class SpriteRenderer;
struct Sprite;

// Bakes the base of a castle into one picture, which can't be shot to pieces but shows how the castle fares: cracks
// spread over it, in the end it darkens, and its wheels begin to smoke.
class CombineChildSpriteRenderers : public Component {
public:
    int MaxTextureSize = 4096;
    bool ShrinkToFit = true;
    int chunkSizePixels = 256;  // of one unit, and of one chunk
    bool DisableChildren = true;
    std::shared_ptr<const Sprite> CombinedSprite;
    std::shared_ptr<Material> customMaterial;
    Ref<CastleMaker> castleMaker;
    Ref<CastleMovement> castleMovement;
    std::vector<Ref<SceneObject>> explosionPositions;  // one at every block of the base

    // What the material shows, and what it is on its way to.
    float factorInc = 0.1f, darknessInc = 1;
    float targetFactorInc = 0.1f, targetDarknessInc = 1;
    bool dead = false;

    void Combine();
    void UnloadCombined();
    void SetHealthFactor(float factor);
    static float WheelDamage(float lostHealth);

    void OnStarted() override;
    void OnFrame() override;

private:
    Ref<SpriteRenderer> parentRenderer;
    std::vector<Ref<SpriteRenderer>> childrenCache;
};
