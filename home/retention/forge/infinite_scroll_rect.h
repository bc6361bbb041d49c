#pragma once
#include <functional>
#include <map>
#include <vector>

#include "engine/math/curve.h"
#include "engine/ui/scroll_view.h"

// An endless strip of equal items: 0, 1, 2 and so on. Only a few items exist. Those that leave
// the window on one side come in again on the other, showing another number; and whenever the
// view nears the end of its content, all of it is shifted back unseen.
class InfiniteScrollRect : public Component {
public:
    // Set by the scene.
    Ref<ScrollView> scroll;
    Ref<UiRect> content, itemPrefab;
    Ref<SceneObject> blockerGO;  // keeps touches away while it rolls by itself
    float cellWidth = 200, spacing = 10, startPadding = 200;
    int buffer = 2, extraWidthSlots = 30;
    float recenterMarginSlots = 10;
    bool useInertia = true;
    float decelerationRate = 0.135f, maxVelocity = 6000;
    bool resetVelocityOnBeginDrag = true, resetVelocityOnEndDrag = false;
    Curve focusCurve = Curve::EaseInOut(0, 0, 1, 1);
    std::function<void(Ref<UiRect> item, int index)> OnBind;
    Event<> OnViewChanged;

    std::vector<Ref<UiRect>> pool;  // from left to right
    int visibleCount = 0, leftIndex = 0;
    float stride = 0, viewportWidth = 0, leftEdgeX = 0;

    void Init();
    void Refresh();
    // Otherwise than in the middle, it comes to stand near the left edge.
    void FocusOnIndex(int index, bool centerInViewport) { FocusOnIndexInstant(index, centerInViewport); }
    void FocusOnIndexInstant(int index, bool centerInViewport);
    void FocusOnIndexSmooth(int index, float duration, bool centerInViewport);
    // To where the forge has got.
    void FocusToCurrent();
    void UpdateCurrentPool();

    // The left edge of an item, seen from that of the window.
    float PlaceInView(int index) const { return leftEdgeX + stride * float(index - leftIndex) - ViewLeft(); }

    void OnLateFrame() override;

private:
    void BuildPool();
    void BringUpToDate();
    void Bind(const Ref<UiRect>& item, int index) const;
    void OnScrolled();
    void KeepStartInView();
    void Recenter();
    void UpdateVisibility();
    void OnBeginDrag();
    void OnEndDrag();
    Routine RollTo(int index, float duration, bool centerInViewport);
    float ViewLeft() const { return -content->AnchoredPosition().x; }
    void ScrollContentTo(float viewLeft) { content->SetAnchoredPosition({-viewLeft, content->AnchoredPosition().y}); }
    void PlaceItem(const Ref<UiRect>& item, float x) const { item->SetAnchoredPosition({x, 0}); }

    std::map<const UiRect*, bool> _poolRenderState;
    float runtimeCellWidth = 0, _originX = 0, _lastViewportWidth = 0;
    bool _initialized = false, _isDragging = false;
    RoutineHandle _focusRoutine;
};
