#pragma once
#include "engine/draw/renderers.h"
#include "field/battlefield/arena_background.h"

// Shows what lies behind an arena: writes its record into the values that the background's shader reads.
class ParallaxBackgroundController : public Component {
public:
    Ref<SpriteRenderer> spriteRenderer;  // the one on this object when unset
    // Writes into the shared material, so that what is changed there by hand stays.
    bool dontUpdateInPlayMode = false;

    void Init();
    void ApplyBackground(std::shared_ptr<const ArenaBackgroundSO> background, bool useBattleYOffset = false);

    // All eight layers; those that the background lacks are emptied.
    static void Write(Material& values, const ArenaBackgroundSO& background, float offsetY);

    // The world's height on which the layers stand.
    void SetBaseY(float y);
    float GetBaseY();
    // The way that all layers have gone by besides the camera's.
    void SetTransitionOffsetX(float x);
    float GetTransitionOffsetX();
    // Beyond these nothing is drawn; two zeros are no bounds.
    void SetClipRangeX(float minX, float maxX);

    static std::shared_ptr<Texture> GetSafeTexture(std::shared_ptr<Texture> texture);

    void OnEnabled() override;
    void OnFrame() override;

private:
    bool IsShared() const { return dontUpdateInPlayMode; }
    // Where values are written now; none when there is nothing to write into.
    Material* Values();

    bool _lastDontUpdateInPlayMode = false;
};
