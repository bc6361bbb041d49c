#include "home/workshop/works/timed_building_in_progress_panel.h"

#include "core/localization/localization.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_particles.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/editor/price_text.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "home/workshop/works/ui_engineer_panel.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"
#include "player/reports/analytics_controller.h"
#include "sdk/network_date_time.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"

using Mistvale::NetworkDateTime;
using Quillon::Distribution::Localization;

namespace {

constexpr float secondsWorthAVideo = 30;

}  // namespace

void TimedBuildingInProgressPanel::Init() { Panel::Init(); }

void TimedBuildingInProgressPanel::Close(float animTime, bool animateFade) {
    inited = false;
    auto editor = CastleBuildingController::Instance();
    if (isOpen && editor) editor->MoveCameraToCastleBuilding();
    Panel::Close(animTime, animateFade);
}

void TimedBuildingInProgressPanel::ForceClose() { PanelController::Instance()->CloseSinglePanel(this); }

const TimedPartData* TimedBuildingInProgressPanel::FindJob() const {
    auto jobs = TimedCastleBuildingController::Instance();
    return typeIndex != 0 ? jobs->GetUpgradingPartData(position) : jobs->GetBuildingPartData(position);
}

void TimedBuildingInProgressPanel::SetData(int type, Vec2 cell, int engineer) {
    typeIndex = type;
    position = cell;
    engineerIndex = engineer;
    if (engineerPanel) engineerPanel->SetData(engineerIndex);
    const auto job = FindJob();
    if (!job) return ForceClose();
    endTime = job->endBuildingTime;
    const bool isUpgrade = typeIndex != 0;
    titleText->SetText(Localization::GetTranslation(isUpgrade ? "castle_upgrading" : "castle_building") + "...");
    gemsButtonTitle->SetText(Localization::GetTranslation(isUpgrade ? "castle_instantUpgrade" : "castle_instantBuild"));
    ShowGems();
    CastleBuildingController::Instance()->MoveCameraToCell(position, castleZoomPosition);
    if (auto tutorial = TutorialController::Instance()) tutorial->StopExposingCustomObject();
    if (auto screen = CastlePanel::Instance()) screen->showingTutorial = false;

    inited = true;
    const bool isLong = (endTime - NetworkDateTime::Now()).TotalSeconds() > secondsWorthAVideo;
    if (rewardedButton) rewardedButton->SetActive(isLong && !job->usedRewardedVideo);
    SetTimeText();
}

void TimedBuildingInProgressPanel::ShowGems() {
    gems = TimedCastleBuildingController::Instance()->GetGemsToInstantlyUnlock(endTime);
    PriceText::Show(gemsText, gems, CurrencyType::Gems);
}

void TimedBuildingInProgressPanel::OnFrame() {
    if (inited) SetTimeText();
}

void TimedBuildingInProgressPanel::SetTimeText() {
    const TimeSpan left = endTime - NetworkDateTime::Now();
    if (rewardedButton && left.TotalSeconds() <= secondsWorthAVideo) rewardedButton->SetActive(false);
    if (left <= TimeSpan()) {
        // Nobody needs to learn where works are found that are over.
        TutorialController::Instance()->StopExposingCustomObject();
        return ForceClose();
    }
    timeLeftText->SetText(FormatNumber::TimeLeft(left, "hh? mm? ss"));
}

void TimedBuildingInProgressPanel::InstantUnlockWithGems() {
    const bool isUpgrade = typeIndex != 0;
    const auto placement =
        isUpgrade ? PlacementType::Castle_Part_Upgrade_Instant_Unlock : PlacementType::Castle_Part_Build_Instant_Unlock;
    if (!CurrencyController::Instance()->Pay({.gems = gems}, placement)) return;
    auto jobs = TimedCastleBuildingController::Instance();
    if (auto analytics = AnalyticsController::Instance()) analytics->TrackGemCostEvent(gems, "跳过建筑等待时间");
    if (isUpgrade)
        jobs->FullyCompleteUpgrade(position);
    else
        jobs->FullyCompleteBuild(position);
    RefreshEndTime();
    SetTimeText();
}

void TimedBuildingInProgressPanel::Minus30Min() {
    auto jobs = TimedCastleBuildingController::Instance();
    const DateTime now = NetworkDateTime::Now();
    const auto job = FindJob();
    if (!job) return ForceClose();
    if (endTime > now) endTime = job->endBuildingTime;
    const float half = std::max(0.f, float((endTime - now).TotalSeconds())) * 0.5f;
    const bool isUpgrade = typeIndex != 0;
    if (isUpgrade)
        jobs->ReduceUpgradingTimer(position, half);
    else
        jobs->ReduceBuildingTimer(position, half);
    RefreshEndTime();
    if (isUpgrade)
        jobs->SetUpgradingUsedRewardedVideo(position, true);
    else
        jobs->SetBuildingUsedRewardedVideo(position, true);
    if (rewardedButton) rewardedButton->SetActive(false);
    TriggerReduceTimeParticle();
}

void TimedBuildingInProgressPanel::RefreshEndTime() {
    if (!inited) return;
    if (const auto job = FindJob()) endTime = job->endBuildingTime;
    ShowGems();
}

void TimedBuildingInProgressPanel::TriggerReduceTimeParticle() {
    if (reducedTimeParticle) reducedTimeParticle->Play();
}
