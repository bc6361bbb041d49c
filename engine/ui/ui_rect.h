#pragma once
#include <array>

#include "engine/math/rect.h"
#include "engine/object/component.h"

// The rectangle that an element of the user interface fills. It hangs on its parent's
// rectangle by two anchors, given as fractions of it: where both are the same, the element
// keeps its size; where they differ, it stretches with the parent.
class UiRect : public Component {
public:
    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    // Fills the parent, but for these margins.
    void Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0);

    // The point that is placed and turned about, as a fraction of the size.
    Vec2 Pivot() const { return pivot; }
    void SetPivot(Vec2 newPivot);

    // Where the pivot lies, seen from its place between the anchors.
    Vec2 AnchoredPosition() const { return Place().LocalPosition().XY() - reference; }
    void SetAnchoredPosition(Vec2 position);

    // How much larger this is than the space between the anchors.
    Vec2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vec2 delta);
    Vec2 Size() const { return size; }
    void SetSize(Vec2 newSize) { SetSizeDelta(sizeDelta + newSize - size); }

    // From the lower anchor to the lower left corner, from the upper one to the upper right.
    Vec2 OffsetMin() const { return AnchoredPosition() - sizeDelta * pivot; }
    Vec2 OffsetMax() const { return AnchoredPosition() + sizeDelta * (Vec2::One() - pivot); }
    void SetOffsets(Vec2 min, Vec2 max);

    // The rectangle in the element's own space, whose origin is the pivot.
    Rect Local() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }
    // Lower left, upper left, upper right, lower right.
    std::array<Vec3, 4> WorldCorners() const;
    bool ContainsWorldPoint(Vec2 point) const { return Local().Contains(Place().ToLocal(point).XY()); }

    // Whoever draws or lays out by the size listens here.
    Event<> onResized;

    void OnParentChanged() override { Refresh(); }
    void OnWoken() override { Refresh(); }
    // Follows the parent's rectangle again; the children follow this one.
    void Refresh();

private:
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
    Vec2 pivot{0.5f, 0.5f};
    Vec2 sizeDelta{100, 100};
    Vec2 size{100, 100};
    Vec2 reference;  // the pivot's place between the anchors, in the parent's space
};
