#include "home/progression/arenas/arena_progression_panel.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/tween.h"
#include "ui/panel_controller.h"

namespace {

constexpr float wideScreen = 2.4f;
constexpr float homeHiddenX = 400;

}  // namespace

void ArenaProgressionPanel::Init() {
    Panel::Init();
    const Vec2 screen = Canvas::ScreenSize();
    if (screen.x / screen.y >= wideScreen) arenaWindowRadius = 2;
    scrollRect->onMoved.Add(this, &ArenaProgressionPanel::OnMoved);
    for (const auto& button : {buttonA, buttonB, buttonC, buttonD}) button->Init();
}

void ArenaProgressionPanel::Open(float animTime, bool) {
    Panel::Open(animTime, true);
    if (arenaRenderActiveState.empty()) Prepare();
    Refill();
    ToggleHomeButton(true);
    if (openAtCurrentProgress)
        ScrollToTarget(activeCastleHandleData.rect, false, viewportOpenX);
    else
        ScrollToTarget(nextBigUnlockData.rect, false, viewportFocusX);
    OnMoved();
}

void ArenaProgressionPanel::Close(float animTime, bool) {
    if (isOpen) {
        ToggleHomeButton(false);
        for (const auto& button : {buttonA, buttonB, buttonC, buttonD}) button->Close();
    }
    Panel::Close(animTime, true);
}

// Hundreds of milestones, which the menu needn't wait for.
void ArenaProgressionPanel::Prepare() {
    for (const auto& island : arenas) {
        island->Prepare(milestoneTemplate);
        arenaRenderActiveState.try_emplace(island.Get(), island->RenderRoot()->IsActive());
    }
}

void ArenaProgressionPanel::ForceClose() { PanelController::Instance()->CloseSinglePanel(this); }

void ArenaProgressionPanel::Refill() {
    nextBigUnlockData = {};
    nextBigUnlockArenaIndex = -1;
    for (const auto& island : arenas) island->SetData();
    for (const auto& island : arenas) island->UpdateMilestonePointsRewardPositions(activeCastleHandleData);
}

void ArenaProgressionPanel::SetActiveCastleHandle(const ActiveCastleHandleData& castle) {
    activeCastleHandleData = castle;
}

// Islands are filled in their order: the first one that tells of it is the next to be reached.
void ArenaProgressionPanel::SetNextBigUnlockData(const NextBigUnlockData& data) {
    if (nextBigUnlockData.rect) return;
    nextBigUnlockData = data;
    const auto island = data.rect->GetInParents<APArenaItem>();
    const auto found = std::ranges::find(arenas, island);
    nextBigUnlockArenaIndex = found == arenas.end() ? -1 : int(found - arenas.begin());
    for (const auto& display : nextBigUnlockDisplays) display->Show(data.unlock);
}

// Slides in from the right edge.
void ArenaProgressionPanel::ToggleHomeButton(bool on) {
    if (!homeButton) return;
    auto rect = homeButton->Get<UiRect>();
    homeButton->isInteractable = on;
    homeButton->Object()->SetActive(on);
    Tweens::Kill(rect);
    const Vec2 goal{on ? 0 : homeHiddenX, rect->AnchoredPosition().y};
    Tweens::To(rect, &UiRect::AnchoredPosition, &UiRect::SetAnchoredPosition, goal, 0.5f)
        .Eased(on ? Ease::OutBack : Ease::InBack);
}

// What is in sight.

void ArenaProgressionPanel::OnMoved() {
    UpdateShortcuts();
    ActivateIslands();
}

int ArenaProgressionPanel::SideOf(const Ref<UiRect>& target) const {
    if (!target) return 0;
    const auto window = viewport->WorldCorners(), box = target->WorldCorners();
    if (window[0].x >= box[2].x) return -1;
    return window[2].x <= box[0].x ? 1 : 0;
}

void ArenaProgressionPanel::UpdateShortcuts() {
    // A finger may still drag the map while it closes.
    if (!isOpen || !IsActiveAndEnabled()) return;
    const auto show = [](const Ref<AnimatedShortcut>& button, bool isShown) {
        isShown ? button->Show() : button->Hide();
    };
    const int castle = SideOf(activeCastleHandleData.rect), reward = SideOf(nextBigUnlockData.rect);
    show(buttonA, castle < 0);
    show(buttonB, castle > 0);
    show(buttonC, reward > 0);
    show(buttonD, reward < 0);
}

float ArenaProgressionPanel::FocusLine(float viewportX) const {
    return viewport->Local().x + viewport->Size().x * std::clamp(viewportX, 0.f, 1.f);
}

int ArenaProgressionPanel::FocusedIsland() const {
    const auto distance = [&](const Ref<APArenaItem>& island) {
        auto rect = island->Get<UiRect>();
        const Vec3 middle = rect->Place().ToWorld(rect->Local().Centre());
        return std::abs(viewport->Place().ToLocal(middle).x - FocusLine(viewportFocusX));
    };
    return int(std::ranges::min_element(arenas, {}, distance) - arenas.begin());
}

void ArenaProgressionPanel::ActivateIslands() {
    if (arenas.empty() || !viewport || !content) return;
    const int focused = FocusedIsland();
    for (int i = 0; i < int(arenas.size()); ++i) {
        const auto& island = arenas[size_t(i)];
        SetIsland(island, !virtualizeArenas || island->arenaIndex == activeCastleHandleData.arenaIndex ||
                              std::abs(i - focused) <= arenaWindowRadius || i == nextBigUnlockArenaIndex ||
                              SideOf(island->Get<UiRect>()) == 0);
    }
}

void ArenaProgressionPanel::SetIsland(const Ref<APArenaItem>& island, bool isActive) {
    bool& state = arenaRenderActiveState[island.Get()];
    if (state == isActive) return;
    state = isActive;
    island->RenderRoot()->SetActive(isActive);
    if (isActive && IsActiveAndEnabled()) Start(RefreshLater(island));
}

Routine ArenaProgressionPanel::RefreshLater(Ref<APArenaItem> island) {
    co_await NextFrame();
    if (island && island->RenderRoot()->IsActiveInHierarchy())
        island->UpdateMilestonePointsRewardPositions(activeCastleHandleData);
}

// Scrolling.

void ArenaProgressionPanel::ScrollToTarget(Ref<UiRect> target, bool smooth, float viewportX) {
    if (!target) return;
    scrollRoutine.Stop();
    scrollRoutine = Start(ScrollIE(target, smooth, viewportX));
}

Routine ArenaProgressionPanel::ScrollIE(Ref<UiRect> target, bool smooth, float viewportX) {
    co_await NextFrame();
    if (!target) co_return;
    const std::vector<Ref<AnimatedShortcut>> buttons{buttonA, buttonB, buttonC, buttonD};
    for (const auto& button : buttons) button->SetInteractable(false);
    const Vec3 middle = target->Place().ToWorld(target->Local().Centre());
    const Vec2 start = content->AnchoredPosition();
    const Vec2 end = start + Vec2(FocusLine(viewportX) - viewport->Place().ToLocal(middle).x, 0);
    for (float t = Time::Delta() * scrollSpeed; smooth && t < 1; t += Time::Delta() * scrollSpeed) {
        scrollRect->Lead(LerpUnclamped(start, end, t));
        OnMoved();
        co_await NextFrame();
    }
    scrollRect->Lead(end);
    OnMoved();
    for (const auto& button : buttons) button->SetInteractable(true);
}
