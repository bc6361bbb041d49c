#include "home/retention/forge/forge_hand_out.h"

#include <algorithm>

#include "home/progression/menu_panel.h"
#include "home/result/conclusion_controller.h"
#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/forge/forge_pass_rewards_alert_panel.h"
#include "home/retention/forge/forge_rewards_manager.h"
#include "home/retention/forge/menu_forge_progress_tracker.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "home/shell/top_bar_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/panel_controller.h"
#include "ui/pop_up.h"

namespace {

bool IsConclusionRunning() {
    auto conclusion = ConclusionController::Instance();
    return conclusion && conclusion->IsConclusionRunning();
}

// The login calendar, an offer: they were there first.
bool IsCovered() {
    auto week = WeeklyLeaderboardController::Instance();
    return (week && week->endOfWeekAchievedReward.IsCollectable()) ||
           PanelController::Instance()->Newest() != PanelController::Find<MenuPanel>() ||
           std::ranges::any_of(SceneObject::FindAll<PopUp>(), [](const auto& popUp) { return popUp->isOpen; });
}

bool IsPassForSale() {
    auto pass = ForgePassController::Instance();
    return pass && !pass->IsForgePassActive() && CurrentArena() >= 1;
}

}  // namespace

// The scene's objects wake before the controllers have read the save.
void ForgeHandOut::OnEnabled() {
    if (InitializationController::IsInitialized()) Begin();
}

bool ForgeHandOut::IsHandingOut() const { return hasBegun && !tracker->IsAnimationComplete(); }

void ForgeHandOut::Begin() {
    if (!handOut.IsRunning()) handOut = Start(HandOut());
}

Routine ForgeHandOut::HandOut() {
    auto forge = ForgeController::Instance();
    auto panels = PanelController::Instance();
    if (!forge || !panels) co_return;
    ForgeData before = forge->GetForgeSaveData();
    tracker->SetData(before.accumulatedExp, before.storedExp);
    if (auto pass = ForgePassController::Instance()) {
        pass->OnPassActiveChanged.Add(tracker, &MenuForgeProgressTracker::OnPassActiveChanged);
        pass->OnPassActiveChanged.Add(this, &ForgeHandOut::OnPassActiveChanged);
    }
    co_await Until([] { return !IsConclusionRunning() && !IsCovered(); });

    bool isBlocked = false;
    if (before.storedExp >= 1) {
        tracker->ToggleAnimationComplete(false);
        hasBegun = true;
        auto found = forge->Get<ForgeRewardsManager>()->SimulateStoredExpRewards(before.storedExp);
        forge->CollectRewardsFromManager();
        bool isFull = forge->ShouldShowForgePassRewardLimitAlert();
        isBlocked = found->AnyUnlocks() || isFull;
        if (isBlocked) panels->ToggleBlockerObject(true);
        if (auto bar = panels->GetPanel<TopBarPanel>()) {
            bar->ToggleForgeExp(true);
            bar->UpdateForgeExp(before.storedExp);
        }
        co_await Seconds(openingSeconds);
        tracker->PlayAnimationRoutine();
        if (isFull) {
            forge->MarkForgePassRewardLimitAlertShown();
            co_await Until([this] { return tracker->IsAnimationComplete(); });
            panels->OpenSinglePanel<ForgePassRewardsAlertPanel>();
        }
    }
    co_await Seconds(2);
    forgeOffer->SetActive(!isBlocked && IsPassForSale());
}

// Who has the pass needs no offer of it.
void ForgeHandOut::OnPassActiveChanged(bool isActive) {
    if (isActive) forgeOffer->SetActive(false);
}

void ForgeHandOut::OnDisabled() {
    const bool wasHandingOut = IsHandingOut();
    hasBegun = false;
    forgeOffer->SetActive(false);
    if (auto pass = ForgePassController::Instance()) {
        pass->OnPassActiveChanged.RemoveAllOf(tracker.Get());
        pass->OnPassActiveChanged.RemoveAllOf(this);
    }
    if (!tracker->StopAllAnimationRoutines() && !wasHandingOut) return;
    if (auto currencies = CurrencyController::Instance()) currencies->UpdateAllShownToActual();
    auto panels = PanelController::Instance();
    if (!panels) return;
    panels->ToggleBlockerObject(false);
    if (auto bar = panels->GetPanel<TopBarPanel>()) bar->ToggleForgeExp(false);
}
