#include "home/retention/leaderboard/end_of_week_reward_panel.h"

#include "core/localization/localization.h"
#include "core/sound_players/sound_controller.h"
#include "engine/base/format.h"
#include "engine/motion/sequence.h"
#include "engine/motion/transform_tweens.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "home/progression/menu_panel.h"
#include "home/retention/leaderboard/end_of_week_reward_ui_item.h"
#include "home/retention/leaderboard/weekly_leaderboard_controller.h"
#include "ui/panel_controller.h"

void EndOfWeekRewardPanel::OnDemandInit() {
    PrepareRewards();
    isInited = true;
}

void EndOfWeekRewardPanel::PrepareRewards() {
    for (const auto& item : rewardItems) Destroy(Ref<SceneObject>(item->Object()));
    rewardItems.clear();
    for (const EndOfWeekReward& reward : WeeklyLeaderboardController::Instance()->endOfWeekRewards) {
        auto item = Instantiate(rewardPrefab, rewardsRect->Object())->Get<EndOfWeekRewardUIItem>();
        item->SetData(reward);
        rewardItems.push_back(item);
    }
}

void EndOfWeekRewardPanel::Open(float animTime, bool animateFade) {
    claimBtn->isInteractable = false;
    tapToClaimCG->opacity = 0;
    if (!isInited) OnDemandInit();
    Panel::Open(animTime, animateFade);
    PlayRewardRevealSequence(WeeklyLeaderboardController::Instance()->endOfWeekAchievedReward.achievedRank);
}

void EndOfWeekRewardPanel::PlayRewardRevealSequence(int achievedRank) {
    SoundController::Play(SoundType::WLB_RewardsPanel);
    auto words = Quillon::Distribution::Localization::GetTranslation("wlb_rewards_desc");
    finalRankField->SetText(Format("{0} {1}", words, achievedRank));

    reveal.Kill();
    Sequence steps(this);
    const auto grow = [](const Ref<SceneObject>& object, float seconds) {
        object->transform.SetLocalScale({});
        return Tweens::Scale(object, 1, seconds);
    };
    steps.Append(grow(titleField->Object(), 0.25f).Eased(Ease::OutQuint));
    steps.Append(grow(finalRankField->Object(), 0.25f).Eased(Ease::OutQuint));
    for (size_t i = 0; i < rewardItems.size(); ++i) {
        Ref<SceneObject> row = rewardItems[i]->Object();
        bool isReached = rewardItems[i]->cachedData.minimalRank >= achievedRank;
        row->SetActive(isReached);
        if (isReached) steps.Insert(0.5 + 0.15 * double(i), grow(row, 0.3f).Eased(Ease::OutBack));
    }
    if (auto rows = rewardsRect->Get<LayoutGroup>()) rows->LayOutNow();
    steps.Wait(0.25);
    steps.Append(Tweens::To(tapToClaimCG, &CanvasGroup::opacity, 1, 0.25f));
    steps.Call([this] { claimBtn->isInteractable = true; });
    reveal = steps;
}

void EndOfWeekRewardPanel::ForceClose() { PanelController::Instance()->SetActivePanels({typeid(MenuPanel)}); }
