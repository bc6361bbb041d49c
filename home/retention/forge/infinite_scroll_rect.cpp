#include "home/retention/forge/infinite_scroll_rect.h"

#include <algorithm>
#include <cmath>

#include "engine/math/numbers.h"
#include "engine/object/show.h"
#include "engine/ui/layout.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_progress_point.h"

namespace {
constexpr float focusedPlace = 360;  // from the left edge of the window
}

void InfiniteScrollRect::Init() {
    if (_initialized) return;
    content->SetAnchors({0, 0.5f}, {0, 0.5f});
    content->SetPivot({0, 0.5f});
    scroll->content = content;
    scroll->isHorizontal = true;
    scroll->isVertical = scroll->isElastic = false;
    _initialized = true;
    Refresh();
    scroll->onMoved.Add(this, &InfiniteScrollRect::OnScrolled);
    scroll->onHeld.Add(this, &InfiniteScrollRect::OnBeginDrag);
    scroll->onLetGo.Add(this, &InfiniteScrollRect::OnEndDrag);
}

void InfiniteScrollRect::Refresh() {
    viewportWidth = _lastViewportWidth = scroll->Get<UiRect>()->Size().x;
    auto said = itemPrefab->Get<LayoutElement>();
    float own = itemPrefab->AnchorMin().x == itemPrefab->AnchorMax().x ? itemPrefab->Size().x : 0;
    runtimeCellWidth = said && said->preferredWidth.value_or(0) > 0.01f ? *said->preferredWidth
                       : own > 0.01f                                    ? own
                                                                        : cellWidth;
    stride = runtimeCellWidth + spacing;
    scroll->hasInertia = useInertia;
    scroll->deceleration = decelerationRate;
    BuildPool();
}

void InfiniteScrollRect::BuildPool() {
    for (const auto& child : content->Object()->Children()) Destroy(child);
    pool.clear();
    _poolRenderState.clear();
    int fitting = int(std::ceil(viewportWidth / stride));
    visibleCount = std::max(fitting + 7, 1);
    float width = viewportWidth + startPadding + stride * float(fitting + 3 * buffer + std::max(extraWidthSlots, 0));
    content->SetSize({width, scroll->Get<UiRect>()->Size().y});
    leftIndex = 0;
    _originX = std::max(width - viewportWidth, 0.f) / 2;
    leftEdgeX = startPadding + _originX;
    ScrollContentTo(_originX);
    for (int i = 0; i < visibleCount; ++i) {
        auto item = Instantiate(itemPrefab, content->Object());
        item->SetAnchors({0, 0.5f}, {0, 0.5f});
        item->SetPivot({0, 0.5f});
        item->SetSize({runtimeCellWidth, item->Size().y});
        PlaceItem(item, leftEdgeX + stride * float(i));
        pool.push_back(item);
        Bind(item, i);
    }
    UpdateVisibility();
}

void InfiniteScrollRect::Bind(const Ref<UiRect>& item, int index) const {
    if (auto point = item->Get<ForgeProgressPoint>()) point->SetProgressType(index);
    if (OnBind) OnBind(item, index);
}

void InfiniteScrollRect::UpdateCurrentPool() {
    for (const auto& item : pool)
        if (auto point = item->Get<ForgeProgressPoint>()) point->UpdateFromCachedIndex();
}

// Rolling.

void InfiniteScrollRect::OnScrolled() {
    if (pool.empty()) return;
    const auto left = [](const Ref<UiRect>& item) { return item->AnchoredPosition().x; };
    while (left(pool.front()) + runtimeCellWidth < ViewLeft() - spacing) {
        std::ranges::rotate(pool, pool.begin() + 1);
        PlaceItem(pool.back(), leftEdgeX + stride * float(pool.size()));
        pool.back()->Object()->SetSiblingIndex(int(pool.size()) - 1);
        leftEdgeX += stride;
        ++leftIndex;
        Bind(pool.back(), leftIndex + int(pool.size()) - 1);
    }
    while (leftIndex > 0 && left(pool.back()) > ViewLeft() + viewportWidth + spacing) {
        std::ranges::rotate(pool, pool.end() - 1);
        leftEdgeX -= stride;
        --leftIndex;
        PlaceItem(pool.front(), leftEdgeX);
        pool.front()->Object()->SetSiblingIndex(0);
        Bind(pool.front(), leftIndex);
    }
    KeepStartInView();
    Recenter();
    UpdateVisibility();
    OnViewChanged();
}

void InfiniteScrollRect::KeepStartInView() {
    float start = std::max(leftEdgeX - startPadding, 0.f);
    if (leftIndex == 0 && ViewLeft() < start) ScrollContentTo(start);
}

// Not under a finger, which holds the content at a certain place: there is room for a long drag.
void InfiniteScrollRect::Recenter() {
    float width = content->Size().x, range = width - viewportWidth,
          margin = stride * std::max(recenterMarginSlots, 0.f);
    bool isNearAnEnd = ViewLeft() < margin || ViewLeft() + viewportWidth > width - margin;
    float shift = ViewLeft() - range / 2;
    if (_isDragging || range <= 0.01f || !isNearAnEnd || std::abs(shift) < stride) return;
    float back = stride * std::floor(shift / stride);
    ScrollContentTo(ViewLeft() - back);
    leftEdgeX -= back;
    for (size_t i = 0; i < pool.size(); ++i) PlaceItem(pool[i], leftEdgeX + stride * float(i));
}

void InfiniteScrollRect::UpdateVisibility() {
    for (const auto& item : pool) {
        float left = item->AnchoredPosition().x - ViewLeft();
        bool isVisible = left + runtimeCellWidth > -stride && left < viewportWidth + stride;
        auto [known, isNew] = _poolRenderState.try_emplace(item.Get(), isVisible);
        if (!isNew && known->second == isVisible) continue;
        known->second = isVisible;
        if (auto point = item->Get<ForgeProgressPoint>()) point->SetRenderActive(isVisible);
    }
}

void InfiniteScrollRect::OnBeginDrag() {
    _isDragging = true;
    if (resetVelocityOnBeginDrag) scroll->velocity = {};
}

void InfiniteScrollRect::OnEndDrag() {
    _isDragging = false;
    if (!useInertia || resetVelocityOnEndDrag) scroll->velocity = {};
    OnScrolled();  // a finger that has rested leaves nothing that would roll on
}

void InfiniteScrollRect::OnLateFrame() {
    if (!_isDragging && maxVelocity > 0) scroll->velocity.x = std::clamp(scroll->velocity.x, -maxVelocity, maxVelocity);
}

// Going somewhere.

void InfiniteScrollRect::BringUpToDate() {
    float width = scroll->Get<UiRect>()->Size().x;
    if (width <= 0.01f) return;
    if (!_initialized) return Init();
    if (std::abs(width - _lastViewportWidth) > 0.5f) Refresh();
}

void InfiniteScrollRect::FocusOnIndexInstant(int index, bool centerInViewport) {
    BringUpToDate();
    if (pool.empty()) return;
    float place = centerInViewport ? viewportWidth / 2 - runtimeCellWidth / 2 : focusedPlace;
    int slot = std::clamp(RoundToInt((place - startPadding) / stride), 0, visibleCount - 1);
    leftIndex = std::max(std::max(index, 0) - slot, 0);
    leftEdgeX = _originX + startPadding;
    for (size_t i = 0; i < pool.size(); ++i) {
        PlaceItem(pool[i], leftEdgeX + stride * float(i));
        Bind(pool[i], leftIndex + int(i));
    }
    ScrollContentTo(_originX);
    scroll->velocity = {};
    OnScrolled();
}

void InfiniteScrollRect::FocusOnIndexSmooth(int index, float duration, bool centerInViewport) {
    _focusRoutine.Stop();
    if (duration <= 0) return FocusOnIndexInstant(index, centerInViewport);
    _focusRoutine = Start(RollTo(std::max(index, 0), duration, centerInViewport));
}

Routine InfiniteScrollRect::RollTo(int index, float duration, bool centerInViewport) {
    // However the roll ends, fingers may move it again.
    struct Blocking {
        Ref<SceneObject> blocker;
        ~Blocking() { Show(blocker, false); }
    } blocking{blockerGO};
    Show(blockerGO, true);
    int start = leftIndex + int(pool.size()) / 2, shown = -1;
    for (float time = 0; time < duration; time += Time::UnscaledDelta()) {
        int next = RoundToInt(float(start) + Clamp01(focusCurve.At(time / duration)) * float(index - start));
        if (next != shown) FocusOnIndexInstant(shown = next, centerInViewport);
        co_await NextFrame();
    }
    FocusOnIndexInstant(index, centerInViewport);
}

void InfiniteScrollRect::FocusToCurrent() {
    if (auto forge = ForgeController::Instance())
        FocusOnIndexSmooth(forge->GetForgeSaveData().accumulatedExp, 0.6f, false);
}
