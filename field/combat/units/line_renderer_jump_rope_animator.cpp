#include "field/combat/units/line_renderer_jump_rope_animator.h"

#include <cmath>

#include "engine/draw/renderers.h"
#include "engine/math/angle.h"
#include "engine/math/direction.h"
#include "engine/math/numbers.h"

void LineRendererJumpRopeAnimator::OnEnabled() {
    line = Get<LineRenderer>();
    time = startOffset;
}

void LineRendererJumpRopeAnimator::OnLateFrame() {
    if (loopDurationSeconds > 0) time -= Time::Delta() / loopDurationSeconds;
    Draw(time - std::floor(time));
}

void LineRendererJumpRopeAnimator::Draw(float phase) {
    const Vec2 outwards{handOutwardOffset, 0};
    const Vec2 left = Place().ToLocal(leftHand->transform.Position()).XY() - outwards;
    const Vec2 right = Place().ToLocal(rightHand->transform.Position()).XY() + outwards;
    const float height = Lerp(bottomHeight, topHeight, std::sin(Pi * phase));
    line->points.clear();
    for (int i = 0; i < detail; ++i) {
        const float share = float(i) / float(detail - 1), bend = std::sin(Pi * share);
        line->points.push_back(left + (right - left) * share + Vec2(outwardX * (2 * share - 1), height) * bend);
    }
    line->order = phase < 0.5f ? frontSortingOrder : backSortingOrder;
    PlaceHandle(leftHandHandleSprite, 0, 1);
    PlaceHandle(rightHandHandleSprite, line->points.size() - 1, -1);
}

// It points along the rope.
void LineRendererJumpRopeAnimator::PlaceHandle(const Ref<SpriteRenderer>& handle, size_t end, int inwards) const {
    constexpr int tangentSamples = 3;
    const Vec2 hand = line->points[end], way = line->points[size_t(int(end) + inwards * tangentSamples)] - hand;
    handle->Place().SetLocalPosition(hand);
    handle->Place().SetLocalAngle(AngleOf(way));
}
