#pragma once
#include "engine/object/component.h"

class LineRenderer;
class SpriteRenderer;

// The rope that a unit skips in its training: it swings from hand to hand in time with the jumps, in front of the unit
// on its way down and behind it on its way up. All is measured in the space of the rope.
class LineRendererJumpRopeAnimator : public Component {
public:
    Ref<SceneObject> leftHand, rightHand;
    Ref<SpriteRenderer> leftHandHandleSprite, rightHandHandleSprite;

    float handOutwardOffset = 0;
    int detail = 24;                           // points of the rope
    float topHeight = 1, bottomHeight = 0.2f;  // of its middle, above the hands
    float outwardX = 0.25f;                    // how far its halves bulge
    float loopDurationSeconds = 0.25f;         // of one jump
    float startOffset = 0;                     // 0 is below the feet, a half above the head
    int frontSortingOrder = 10, backSortingOrder = 0;

    void OnEnabled() override;
    void OnLateFrame() override;

private:
    void Draw(float phase);
    void PlaceHandle(const Ref<SpriteRenderer>& handle, size_t end, int inwards) const;

    Ref<LineRenderer> line;
    float time = 0;
};
