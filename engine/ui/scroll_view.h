#pragma once
#include "engine/ui/pointer.h"
#include "engine/ui/ui_rect.h"

// A window onto content that is larger than itself. A finger moves it, it glides on after
// the release, and it springs back when it was pulled beyond its end.
class ScrollView : public Component, public HearsDrags {
public:
    Ref<UiRect> content;
    bool isHorizontal = false, isVertical = true;
    bool isElastic = true;  // otherwise it stops at its ends
    bool hasInertia = true;
    float deceleration = 0.135f;  // the share of speed that is left after a second
    bool followsTouch = true;     // off while a routine moves the content

    Wiring<> onMoved;
    Wiring<> onHeld, onLetGo;

    // 0 is the left or lower end, 1 the right or upper one. A list begins at the top: 1.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);
    // A routine leads the content somewhere: it glides no more, and a finger that holds it is stronger.
    void Lead(Vec2 anchoredPosition);
    Vec2 velocity;  // units a second

    bool OnTouched() override;
    void OnDragBegun(const PointerTouch& touch) override;
    void OnDragged(const PointerTouch& touch) override;
    void OnDragEnded(const PointerTouch&) override;
    void OnWheel(float steps) override;
    void OnLateFrame() override;
    void OnEnabled() override { velocity = {}; }

private:
    // How far the content may move from where its lower left corner meets the window's.
    Vec2 Slack() const;
    Vec2 Corner() const;
    void MoveTo(Vec2 corner);
    Vec2 Beyond(Vec2 corner) const;

    bool isHeld = false, isThrown = false;
    Vec2 heldCorner, heldAt;  // the content and the finger when the drag began
};
