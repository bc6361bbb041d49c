#include "home/progression/arenas/menu_daily_win_rewards_tracker.h"

#include <algorithm>

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/motion/transform_tweens.h"
#include "engine/object/show.h"
#include "engine/ui/label.h"
#include "home/progression/arenas/daily_win_rewards_controller.h"
#include "home/progression/arenas/menu_daily_win_rewards_info_message.h"
#include "home/progression/cards/chest_controller.h"
#include "home/result/chest_opening_panel.h"
#include "home/shell/day_watch.h"
#include "player/arenas/arena_progression_controller.h"
#include "ui/panel_controller.h"

namespace {

constexpr float wide = 130, narrow = 80;

}  // namespace

void DailyWinRewardItem::SetData(Chests::ChestType chestType, bool collected) {
    rewardImage->SetSprite(ChestController::Instance()->GetChestData(chestType)->chestClosed);
    ToggleCollected(collected);
    ToggleLocked(false);
}

void DailyWinRewardItem::ToggleLocked(bool on) {
    lockedOverlay->SetActive(on);
    if (on) SetActive(false);
}

void MenuDailyWinRewardsTracker::OnInitialized() {
    auto days = DailyWinRewardsController::Instance();
    if (!days || !row || !itemTemplate) return;
    for (int i = 0; i < days->numberOfRewardsPerSequence; ++i)
        dailyWinRewardItems.push_back(Instantiate(itemTemplate, row)->Get<DailyWinRewardItem>());
    days->OnRewardGranted.Add(this, &MenuDailyWinRewardsTracker::ShowRewardClaim);
    DayWatch::onDayBegun.Add(this, &MenuDailyWinRewardsTracker::SetData);
}

void MenuDailyWinRewardsTracker::SetData() {
    if (dailyWinRewardItems.empty()) return;
    auto days = DailyWinRewardsController::Instance();
    days->EnsureDayIsCurrent();
    const int claimed = days->claimedToday, items = int(dailyWinRewardItems.size());
    const bool isOver = claimed >= days->numberOfRewardsPerSequence;
    if (isOver && days->arenaIndex != CurrentArena()) days->OnNewArena();
    for (int i = 0; i < items; ++i) {
        const auto& item = dailyWinRewardItems[size_t(i)];
        item->SetData(isOver ? days->GetRewardTypeForNextSeq(i) : days->GetRewardType(i), i < claimed);
        item->SetActive(!isOver && i == claimed);
    }
    ApplyWidths(std::clamp(claimed, 0, items - 1));
    allRewardsLocked = false;
    Show(timer, isOver);
    Show(headerText, !isOver);
    Show(rvRefreshButton, false);
    Show(glow, !isOver && days->currentSequence > 1);
    descriptionField->SetText("");
    if (isOver) ShowRoundOver(days->currentSequence + 1 != days->numberOfSequencesPerDay);
    if (infoMessage) infoMessage->ForceHide();
}

void MenuDailyWinRewardsTracker::ShowRoundOver(bool canGoOn) {
    Show(glow, canGoOn);
    Show(rvRefreshButton, canGoOn);
    ShowTimeLeft();
    if (!canGoOn) return;
    for (const auto& item : dailyWinRewardItems) {
        item->ToggleCollected(false);
        item->ToggleLocked(true);
    }
    ApplyWidths(0);
    allRewardsLocked = true;
}

void MenuDailyWinRewardsTracker::ShowTimeLeft() const {
    descriptionField->SetText(Quillon::Distribution::Localization::GetTranslation("dailyChests_reset") + " " +
                              DailyWinRewardsController::Instance()->GetTimeRemainingFormatted());
}

void MenuDailyWinRewardsTracker::OnFrame() {
    if (timer && timer->IsActiveInHierarchy()) ShowTimeLeft();
}

void MenuDailyWinRewardsTracker::LayOut() {
    if (auto layout = row->Get<LayoutGroup>()) layout->LayOutSoon();
}

void MenuDailyWinRewardsTracker::ApplyWidths(int activeIndex) {
    for (int i = 0; i < int(dailyWinRewardItems.size()); ++i)
        dailyWinRewardItems[size_t(i)]->layoutElement->minimumWidth = i == activeIndex ? wide : narrow;
    LayOut();
}

// The window that offers it may be older than the day.
void MenuDailyWinRewardsTracker::OnRefreshDailiesClicked() {
    if (allRewardsLocked) DailyWinRewardsController::Instance()->ForceImmediateReset();
    SetData();
}

// The claim.

void MenuDailyWinRewardsTracker::ShowRewardClaim() {
    SoundController::Play(SoundType::PopPositiveTwo);
    const size_t claimed = size_t(DailyWinRewardsController::Instance()->claimedToday);
    if (claimed == 0 || claimed > dailyWinRewardItems.size()) return;
    const auto next = claimed < dailyWinRewardItems.size() ? dailyWinRewardItems[claimed] : nullptr;
    PlayClaimSequence(dailyWinRewardItems[claimed - 1], next, [this] {
        if (auto chests = PanelController::Find<ChestOpeningPanel>())
            chests->OnSequenceDone.Add(this, &MenuDailyWinRewardsTracker::RefreshDataAfterChestOpening);
    });
}

void MenuDailyWinRewardsTracker::PlayClaimSequence(Ref<DailyWinRewardItem> collected, Ref<DailyWinRewardItem> next,
                                                   std::function<void()> onComplete) {
    claim.Kill();
    collected->ToggleCollected(true);
    collected->SetActive(false);
    Ref<SceneObject> check = collected->collectedCheck, chest = collected->rewardImage->Object();
    check->transform.SetLocalScale(Vec3::Zero());
    chest->transform.SetLocalScale(Vec3::One());
    const auto widen = [this](const Ref<DailyWinRewardItem>& item, float from, float to) {
        return Tweens::Between<float>(item, from, to, 0.25f,
                                      [=, this](float width) {
                                          item->layoutElement->minimumWidth = width;
                                          LayOut();
                                      })
            .Eased(Ease::OutCubic);
    };
    Sequence sequence(this);
    sequence.Append(Tweens::Scale(check, 2, 0.25f).Eased(Ease::OutBack))
        .Join(Tweens::Scale(chest, 1.2f, 0.25f).Eased(Ease::OutBack))
        .Append(Tweens::Scale(check, 1, 0.25f).Eased(Ease::OutCubic))
        .Join(Tweens::Scale(chest, 1, 0.25f).Eased(Ease::OutCubic))
        .Join(widen(collected, wide, narrow));
    if (next) {
        next->ToggleLocked(false);
        Ref<SceneObject> plate = next->backgroundRect->Object();
        plate->transform.SetLocalScale(Vec3::One());
        sequence.Join(widen(next, narrow, wide))
            .Append(Tweens::Scale(plate, 0, 0.2f).Eased(Ease::InBack))
            .Call([next, plate] {
                plate->transform.SetLocalScale(Vec3::One());
                next->SetActive(true);
            });
    }
    sequence.Call(std::move(onComplete));
    claim = sequence;
}

void MenuDailyWinRewardsTracker::RefreshDataAfterChestOpening() {
    if (auto chests = PanelController::Find<ChestOpeningPanel>())
        chests->OnSequenceDone.Remove(this, &MenuDailyWinRewardsTracker::RefreshDataAfterChestOpening);
    SetData();
}
