#pragma once
#include "core/mono_singleton.h"
#include "engine/motion/sequence.h"
#include "home/progression/arenas/daily_win_reward_item.h"

class Label;
class MenuDailyWinRewardsInfoMessage;

// The row of chests that today's wins pay, in the menu.
class MenuDailyWinRewardsTracker : public MonoSingleton<MenuDailyWinRewardsTracker> {
public:
    // Set by the scene.
    Ref<SceneObject> itemTemplate, row;
    Ref<Label> descriptionField;
    Ref<SceneObject> headerText, timer, glow, rvRefreshButton;
    Ref<MenuDailyWinRewardsInfoMessage> infoMessage;

    std::vector<Ref<DailyWinRewardItem>> dailyWinRewardItems;
    bool allRewardsLocked = false;  // this round is over, and the next one not begun

    void SetData();
    void ShowRewardClaim();
    void PlayClaimSequence(Ref<DailyWinRewardItem> collected, Ref<DailyWinRewardItem> next,
                           std::function<void()> onComplete);
    bool IsClaiming() const { return claim.IsRunning(); }
    void ApplyWidths(int activeIndex);
    void OnRefreshDailiesClicked();
    void RefreshDataAfterChestOpening();

    void OnFrame() override;

protected:
    void OnInitialized() override;

private:
    void ShowRoundOver(bool canGoOn);
    void ShowTimeLeft() const;
    void LayOut();

    Tween claim;
};
