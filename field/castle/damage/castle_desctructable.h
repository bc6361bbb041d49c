#pragma once
#include "engine/destructible/destructible_sprite.h"
#include "engine/math/color.h"

class CastleManager;

// A piece of a baked castle. A shot may cut it in two: what still reaches the castle's foot stands, all else falls,
// shatters and fades. What stands is the castle's health.
class CastleDesctructable : public Component {
public:
    bool isOriginal = true;  // the whole castle, before it has begun to count
    Ref<SceneObject> background;
    float minPercentToFracture = 1.5f, minPercentForEffects = 10;  // of the whole castle
    Ref<CastleManager> castleManager;
    bool isFractured = false, hasFractured = false;  // it was shattered; it has begun to fall

    // Of the castle that was baked last.
    static int FullPixelCount() { return fullPixelCount; }

    int GetPixelsCount() const;
    bool IsStanding() const;
    // All pieces share one picture, but each has its own colour.
    void FadeTo(Color color, float seconds);

    void InitializeOriginalCastle();
    void ProcessFragment();
    void ActivateFallingFragment(Vec2 polCenter, bool skipFracture);

    void OnWoken() override;
    void OnStarted() override;

private:
    struct ColliderBounds {
        Vec2 centre, lowest;
        int count = 0;
    };

    Routine DecideNextFrame();
    void ProcessSplit(PixelRect) { ProcessFragment(); }
    ColliderBounds CalculateColliderBounds() const;
    bool IsGrounded(Vec2 fragmentBottom) const;
    void TryFractureFragment(Vec2 polCenter);
    void ApplyExplosionForce(Vec2 polCenter);
    void Tumble();
    void ScheduleFadeOut();
    void FadeOut();

    static inline int fullPixelCount = 0;
    bool isFading = false;
};
