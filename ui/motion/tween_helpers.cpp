#include "ui/motion/tween_helpers.h"

#include <cmath>

#include "engine/math/angle.h"
#include "engine/motion/smooth_path.h"
#include "engine/ui/layout.h"

namespace {

Vec3 PlaceOf(const SceneObject& object, bool local) {
    const Transform& place = object.transform;
    return local ? place.LocalPosition() : place.Position();
}

void Put(SceneObject& object, Vec3 at, bool local) {
    local ? object.transform.SetLocalPosition(at) : object.transform.SetPosition(at);
}

// The right-hand side of a way.
Vec3 RightOf(Vec3 way) {
    Vec2 direction = way.XY().Normalized();
    return {direction.y, -direction.x, 0};
}

Ref<UiRect> ParentOf(const UiRect& rect) {
    Ref<SceneObject> parent = rect.Object()->Parent();
    return parent ? parent->Get<UiRect>() : nullptr;
}

void LayOut(UiRect& parent) {
    if (auto layout = parent.Get<LayoutGroup>()) layout->LayOutNow();
}

}  // namespace

Tween TweenHelpers::DOArcTo(Ref<SceneObject> object, Vec3 end, float arcSize, float duration, bool local) {
    auto begin = [=] {
        Vec3 start = PlaceOf(*object, local);
        SmoothPath path({start, (start + end) / 2 + RightOf(end - start) * arcSize, end});
        return [=](float share) { Put(*object, path.At(share), local); };
    };
    return Tweens::Play(object, duration, begin).Eased(Ease::InOutSine);
}

Tween TweenHelpers::DOSineMoveTo(Ref<SceneObject> object, Vec3 end, float duration, float amplitude, float waves,
                                 bool local) {
    auto begin = [=] {
        Vec3 start = PlaceOf(*object, local), side = RightOf(end - start);
        return [=](float share) {
            Put(*object, start + (end - start) * share + side * (std::sin(share * 2 * Pi * waves) * amplitude), local);
        };
    };
    return Tweens::Play(object, duration, begin).Eased(Ease::Linear);
}

void UIAnimHelpers::CollapseWidthThenOpen(Ref<UiRect> rect, float windowOpenDuration, Ease ease,
                                          float extraRightPixels) {
    Ref<UiRect> parent = rect ? ParentOf(*rect) : nullptr;
    if (!parent) return;
    Tweens::Complete(rect);  // who opens it again meanwhile gets it as wide as before
    LayOut(*parent);
    Vec2 low = rect->OffsetMin(), high = rect->OffsetMax();
    Vec2 closedLow{parent->Size().x + high.x + extraRightPixels, low.y}, closedHigh{high.x + extraRightPixels, high.y};
    rect->SetOffsets(closedLow, closedHigh);
    Tweens::Between<float>(rect, 0, 1, windowOpenDuration, [=](float share) {
        rect->SetOffsets(LerpUnclamped(closedLow, low, share), LerpUnclamped(closedHigh, high, share));
    }).Eased(ease);
}

void UIAnimHelpers::CollapseWidthFromRightThenOpen(Ref<UiRect> rect, float windowOpenDuration, Ease ease) {
    Ref<UiRect> parent = rect ? ParentOf(*rect) : nullptr;
    if (!parent) return;
    LayOut(*parent);
    Vec2 low = rect->OffsetMin(), high = rect->OffsetMax();
    float closed = low.x - parent->Size().x;
    Tweens::Kill(rect);
    rect->SetOffsets(low, {closed, high.y});
    Tweens::Between<float>(rect, closed, 0, windowOpenDuration, [=](float right) {
        rect->SetOffsets(low, {right, high.y});
    }).Eased(ease);
}
