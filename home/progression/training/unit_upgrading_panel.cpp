#include "home/progression/training/unit_upgrading_panel.h"

#include <limits>

#include "core/localization/localization.h"
#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/ui_particles.h"
#include "home/progression/cards/unit_panel.h"
#include "home/progression/training/timed_units_upgrade_controller.h"
#include "player/cards/card_controller.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

using Quillon::Distribution::Localization;

namespace {

constexpr int secondsWorthGems = 16, secondsWorthAVideo = 60;

std::string Level(int level) { return Format("{0} {1}", Localization::GetTranslation("generic_lv"), level + 1); }

}  // namespace

void UnitUpgradingPanel::Init() {
    Panel::Init();
    instantUpgradeButton->onClickNow.Add(this, &UnitUpgradingPanel::OnInstantUpgradeWithGems);
}

void UnitUpgradingPanel::Close(float animTime, bool animateFade) {
    StopRefreshing();
    isTraining = false;
    Panel::Close(animTime, animateFade);
}

void UnitUpgradingPanel::ForceClose() {
    StopRefreshing();
    PanelController::Instance()->CloseSinglePanel(this);
}

const TimedUnitData* UnitUpgradingPanel::Job() const {
    return cachedCardData ? TimedUnitsUpgradeController::Instance()->GetUnitUpgradingData(cachedCardData->cardID)
                          : nullptr;
}

void UnitUpgradingPanel::SetData(const MenuUnitItem::Card& cardData) {
    cachedCardData = cardData;
    const auto job = Job();
    if (!job) return ForceClose();
    isTraining = true;
    TrainingStarts();
    currentLevelField->SetText(Level(cardData->level));
    nextLevelField->SetText(Level(cardData->targetUpgradeLevel));
    uiTrainerPanel->SetData(job->trainerIndex);
    upgradedUnit->SetData(cardData, true, MenuUnitItem::PlainLock);
    ResetRefreshState();
    RefreshAll();
    StartRefreshing();
}

void UnitUpgradingPanel::TrainingStarts() {
    titleField->SetText(Localization::GetTranslation("unitUpgrading_title"));
    for (const auto& object : {checkGO, continueButton, emptySpace}) object->SetActive(false);
    stopwatchGO->SetActive(true);
    instantUpgradeButton->Object()->SetActive(true);
}

void UnitUpgradingPanel::TrainingDone() {
    for (const auto& field : {titleField, timeLeftField})
        field->SetText(Localization::GetTranslation("unitUpgrading_trainingDone"));
    stopwatchGO->SetActive(false);
    checkGO->SetActive(true);
    upgradedUnit->SetData(cachedCardData, true, MenuUnitItem::PlainLock);
    emptySpace->SetActive(false);
    instantUpgradeButton->Object()->SetActive(false);
    if (rvButton) rvButton->SetActive(false);
    continueButton->SetActive(true);
}

// Keeping up with time and purse.

void UnitUpgradingPanel::ResetRefreshState() {
    lastSecondsRemaining = std::numeric_limits<int>::min();
    lastGemsCost = -1;
    lastCanAfford = false;
}

void UnitUpgradingPanel::RefreshAll() {
    if (!isTraining) return;
    RefreshTimeLeft();
    if (!isTraining) return;
    RefreshInstantUpgrade();
    RefreshRewardedVideoButton();
}

void UnitUpgradingPanel::StartRefreshing() {
    StopRefreshing();
    refreshCoroutine = Start(Refresh());
}

Routine UnitUpgradingPanel::Refresh() {
    while (isTraining && IsActiveAndEnabled()) {
        RefreshAll();
        co_await RealSeconds(1);
    }
}

void UnitUpgradingPanel::OnFrame() {
    if (isTraining) RefreshTimeLeft();
}

// The end is told once, whether this panel or the controller has noticed it first.
void UnitUpgradingPanel::RefreshTimeLeft() {
    const auto job = Job();
    const int seconds = job ? int((job->endTrainingTime - Mistvale::NetworkDateTime::Now()).TotalSeconds()) : 0;
    if (seconds <= 0) {
        if (job) return;  // its last moment
        isTraining = false;
        TrainingDone();
        // Beginners need not close it themselves.
        if (auto tutorial = TutorialController::Instance();
            tutorial && tutorial->tutorialIndex <= MenuLesson::LeaveUnits)
            ForceClose();
        return;
    }
    if (seconds == lastSecondsRemaining) return;
    lastSecondsRemaining = seconds;
    timeLeftField->SetText(FormatNumber::FormatTime(seconds));
}

void UnitUpgradingPanel::RefreshInstantUpgrade() {
    const auto job = Job();
    const bool isWorthIt = job && lastSecondsRemaining >= secondsWorthGems;
    instantUpgradeButton->Object()->SetActive(isWorthIt);
    emptySpace->SetActive(!isWorthIt);
    if (!isWorthIt) return;
    cachedGemsCost = TimedUnitsUpgradeController::Instance()->GetGemsToInstantlyUnlock(job->endTrainingTime);
    const bool canAfford = CurrencyController::Instance()->CanPay({.gems = cachedGemsCost});
    if (cachedGemsCost == lastGemsCost && canAfford == lastCanAfford) return;
    gemsCostField->SetText((canAfford ? "" : "<color=red>") + FormatNumber::Format(cachedGemsCost));
    lastGemsCost = cachedGemsCost;
    lastCanAfford = canAfford;
}

void UnitUpgradingPanel::RefreshRewardedVideoButton() {
    if (!rvButton) return;
    const auto job = Job();
    rvButton->SetActive(job && !job->usedRewardedVideo && lastSecondsRemaining >= secondsWorthAVideo);
    if (auto line = rvButton->GetInParents<LayoutGroup>()) line->LayOutSoon();
}

// Having it sooner.

void UnitUpgradingPanel::OnInstantUpgradeWithGems() {
    if (!Job() || !CurrencyController::Instance()->Pay({.gems = cachedGemsCost}, PlacementType::Unit_Upgrade)) return;
    if (auto analytics = AnalyticsController::Instance())
        analytics->TrackGemCostEvent(cachedGemsCost, "跳过角色升级时间");
    TimedUnitsUpgradeController::Instance()->FullyUpgrade(cachedCardData->cardID);
    ForceClose();
}

void UnitUpgradingPanel::OnReduceTimeRVButtonClicked() {
    if (const auto job = Job()) {
        auto jobs = TimedUnitsUpgradeController::Instance();
        const int left = int((job->endTrainingTime - Mistvale::NetworkDateTime::Now()).TotalSeconds());
        jobs->ReduceUpgradingTimer(cachedCardData->cardID, float(left) * 0.5f);
        jobs->SetUpgradingUsedRewardedVideo(cachedCardData->cardID, true);
        SetData(cachedCardData);
    }
    if (auto page = PanelController::Instance()->GetPanel<UnitPanel>()) page->UpdateUpgradeEndTime();
}

void UnitUpgradingPanel::TriggerReduceTimeParticle() {
    if (reducedTimeParticle) reducedTimeParticle->Play();
}
