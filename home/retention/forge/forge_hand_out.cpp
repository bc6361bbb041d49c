#include "home/retention/forge/forge_hand_out.h"

#include "home/retention/forge/forge_controller.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/retention/forge/forge_pass_rewards_alert_panel.h"
#include "home/retention/forge/forge_rewards_manager.h"
#include "home/retention/forge/menu_forge_progress_tracker.h"
#include "home/shell/agenda.h"
#include "home/shell/top_bar_panel.h"
#include "player/arenas/arena_progression_controller.h"
#include "ui/panel_controller.h"

namespace {

bool IsPassForSale() {
    auto pass = ForgePassController::Instance();
    return pass && !pass->IsForgePassActive() && CurrentArena() >= 1;
}

}  // namespace

// The scene's objects wake before the controllers have read the save.
void ForgeHandOut::OnEnabled() {
    if (InitializationController::IsInitialized()) Begin();
}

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
    hasNews = false;
    if (before.storedExp >= 1) co_await HandOutStored();
    co_await Seconds(2);
    forgeOffer->SetActive(!hasNews && IsPassForSale());
}

Routine ForgeHandOut::HandOutStored() {
    Agenda::Turn turn(Due::Forge);
    co_await turn.Come();
    auto forge = ForgeController::Instance();
    auto panels = PanelController::Instance();
    const ForgeData before = forge->GetForgeSaveData();
    auto found = forge->Get<ForgeRewardsManager>()->SimulateStoredExpRewards(before.storedExp);
    forge->CollectRewardsFromManager();
    const bool isFull = forge->ShouldShowForgePassRewardLimitAlert();
    hasNews = found->AnyUnlocks() || isFull;
    // Otherwise nobody has to wait for a few points.
    if (hasNews) turn.KeepTouches();
    if (auto bar = panels->GetPanel<TopBarPanel>()) {
        bar->ToggleForgeExp(true);
        bar->UpdateForgeExp(before.storedExp);
    }
    tracker->SetData(before.accumulatedExp, before.storedExp);
    co_await Seconds(openingSeconds);
    tracker->PlayAnimationRoutine();
    co_await Until([this] { return !tracker->IsHandingOut(); });
    if (!isFull) co_return;
    forge->MarkForgePassRewardLimitAlertShown();
    panels->OpenSinglePanel<ForgePassRewardsAlertPanel>();
}

// Who has the pass needs no offer of it.
void ForgeHandOut::OnPassActiveChanged(bool isActive) {
    if (isActive) forgeOffer->SetActive(false);
}

void ForgeHandOut::OnDisabled() {
    forgeOffer->SetActive(false);
    if (auto pass = ForgePassController::Instance()) {
        pass->OnPassActiveChanged.RemoveAllOf(tracker.Get());
        pass->OnPassActiveChanged.RemoveAllOf(this);
    }
    tracker->StopAllAnimationRoutines();
    if (auto bar = PanelController::Find<TopBarPanel>()) bar->ToggleForgeExp(false);
}
