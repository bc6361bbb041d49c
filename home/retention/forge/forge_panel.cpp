#include "home/retention/forge/forge_panel.h"

#include <algorithm>

#include "engine/math/numbers.h"
#include "engine/object/time.h"
#include "engine/ui/scroll_view.h"
#include "home/progression/utilities/new_utility_panel.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_exp_particle_panel.h"
#include "home/retention/forge/forge_level_progress_point.h"
#include "home/retention/forge/forge_rewards_manager.h"
#include "home/retention/forge/forge_star_progress_point.h"
#include "home/shell/top_bar_panel.h"
#include "ui/panel_controller.h"

namespace {

constexpr int margin = 7;  // points on both sides of what is handed out

void ShowStored(bool isShown, int left = 0) {
    const auto bar = PanelController::Find<TopBarPanel>();
    if (!bar) return;
    bar->ToggleForgeExp(isShown);
    if (isShown) bar->UpdateForgeExp(left);
}

}  // namespace

void ForgePanel::SetData(int accumulatedEXP, int storedExp) {
    cachedAccumulatedExp = std::max(accumulatedEXP, 0);
    cachedStoredExp = std::max(storedExp, 0);
}

void ForgePanel::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    scrollRect->followsTouch = false;
    if (useDebug) SetData(debugAccumulatedExp, debugStoredExp);
    BuildRow();
    playing.Stop();
    playing = Start(Play(FillDuration(cachedStoredExp)));
}

void ForgePanel::Close(float animTime, bool animateFade) {
    playing.Stop();
    handingOut.Stop();
    Panel::Close(animTime, animateFade);
    if (const auto flights = PanelController::Find<ForgeExpParticlePanel>()) flights->ClearTransported();
}

void ForgePanel::ForceClose() { PanelController::Instance()->CloseSinglePanel(this, 0.2f); }

float ForgePanel::FillDuration(int points) const {
    const float share = (float(points) - minMaxSegments.x) / (minMaxSegments.y - minMaxSegments.x);
    return Lerp(minMaxFillDuration.x, minMaxFillDuration.y, points <= 1 ? 0 : Clamp01(share));
}

// The row.

void ForgePanel::BuildRow() {
    for (int i = container->Object()->ChildCount(); i-- > 0;) Destroy(container->Object()->Child(i));
    progressPoints.clear();
    currentPointRT = endPointRT = nullptr;
    const int done = cachedAccumulatedExp, end = done + cachedStoredExp;
    const int first = std::max(done - margin, 0), last = end + margin;
    container->SetSize({pointWidth * float(last - first + 1), container->Size().y});
    for (int index = first; index <= last; ++index) {
        const auto point = AddPoint(index);
        point->SetReached(index, done);
        const auto rect = point->Get<UiRect>();
        rect->SetAnchors({0, 0.5f}, {0, 0.5f});
        rect->SetAnchoredPosition({pointWidth * (float(index - first) + 0.5f), 0});
        if (index >= done && index <= end) progressPoints.push_back(point);
        if (index == done)
            currentPointRT = rect;
        else if (index == end)
            endPointRT = rect;
    }
    scrollRect->SetNormalizedPosition({ScrollPositionOf(currentPointRT), 0});
}

Ref<IProgressPoint> ForgePanel::AddPoint(int index) {
    const auto forge = ForgeController::Instance();
    if (!forge->IsExactlyLevelPointBasedOnExp(index)) return Instantiate(starPointPrefab, container->Object());
    const auto level = Instantiate(levelPointPrefab, container->Object());
    level->SetLevelNumber(forge->GetLevelFromExp(index));
    return level;
}

// What happens on it.

Routine ForgePanel::Play(float duration) {
    co_await RealSeconds(0.5f);
    if (cachedStoredExp > 0) handingOut = Start(HandOut(duration));
    co_await RealSeconds(0.5f);
    if (endPointRT) co_await ScrollToEnd(duration);
}

Routine ForgePanel::HandOut(float duration) {
    const size_t steps = progressPoints.size() - 1;
    for (size_t i = 0; i < steps; ++i) {
        progressPoints[i + 1]->PlayExpParticle();
        ShowStored(true, cachedStoredExp - 1 - int(i));
        progressPoints[i]->AnimateFill();
        co_await Seconds(duration / float(steps));
    }
    ShowStored(false);
    co_await ShowUnlocks();
}

Routine ForgePanel::ShowUnlocks() {
    const auto found = ForgeController::Instance()->Get<ForgeRewardsManager>()->LastSimulation;
    const bool hasUnlocks = found && !(found->unlockedHelpers.empty() && found->unlockedWheels.empty());
    if (hasUnlocks) co_await Seconds(1);
    const auto panels = PanelController::Instance();
    const auto news = panels->GetPanel<NewUtilityPanel>();
    if (!hasUnlocks || !news) co_return;
    panels->OpenSinglePanel(news);
    news->SetDataAndDisplay(found);
    ForceClose();  // it lies in front of them
}

// With the point in the middle of the view, as far as the row reaches.
float ForgePanel::ScrollPositionOf(const Ref<UiRect>& point) const {
    const float room = container->Size().x, view = scrollRect->Get<UiRect>()->Size().x;
    return room <= view ? 0 : Clamp01((point->AnchoredPosition().x - view / 2) / (room - view));
}

Routine ForgePanel::ScrollToEnd(float duration) {
    const float from = scrollRect->NormalizedPosition().x, to = ScrollPositionOf(endPointRT);
    for (float way = 0; way < 1; way += Time::Delta() / std::max(duration, 0.0001f)) {
        const float eased = duration < 3 ? way * way * (3 - 2 * way) : way;
        scrollRect->SetNormalizedPosition({Lerp(from, to, eased), 0});
        co_await NextFrame();
    }
    scrollRect->SetNormalizedPosition({to, 0});
}
