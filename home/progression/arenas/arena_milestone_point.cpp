#include "home/progression/arenas/arena_milestone_point.h"

#include "engine/ui/label.h"
#include "home/progression/arenas/arena_progression_panel.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cashier.h"
#include "player/arenas/arena_data.h"
#include "ui/format_number.h"
#include "ui/motion/ui_path_slider.h"

void ArenaMilestonePoint::ShowKind(bool isUnlock, bool claimed) {
    isUnlockRewardPoint = isUnlock;
    for (auto [marker, isShown] : {std::pair{normalMilestonePoint, !isUnlock}, {unlockMilestonePoint, isUnlock}}) {
        marker->SetActive(isShown);
        marker->Child(0)->SetActive(claimed);
    }
    normalRewardParent->SetActive(!isUnlock);
    unlockRewardParent->SetActive(isUnlock);
    (isUnlock ? unlockedRewardCollectedGO : normalRewardCollectedGO)->SetActive(claimed);
}

void ArenaMilestonePoint::SetArenaReward(const ArenaReward& reward, bool claimed) {
    ShowKind(false, claimed);
    const Reward won = reward.In(0);
    const bool isChest = won.type == RewardType::Chest;
    rewardAmountField->Object()->SetActive(!isChest);
    rewardAmountField->SetText((won.type == RewardType::CardPieces ? "+" : "") + FormatNumber::Format(won.amount));
    rewardImage->SetSprite(isChest && claimed ? ChestController::Instance()->GetChestData(won.chest)->chestOpen
                                              : Cashier::PictureOf(won));
}

void ArenaMilestonePoint::SetUnlockReward(int arenaIndexOfUnlock, bool claimed) {
    ShowKind(true, claimed);
    const ArenaUnlock unlock = ArenaUnlock::Of(arenaIndexOfUnlock);
    unlockReward->Show(unlock);
    if (claimed) return;
    if (auto map = GetInParents<ArenaProgressionPanel>()) map->SetNextBigUnlockData({Get<UiRect>(), unlock});
}

void ArenaMilestonePoint::SetRewardYPosition(bool moveUp) {
    const auto island = Object()->Parent()->Parent();
    if (auto path = island->GetInChildren<UIPathSlider>(SceneObject::Inactive::Included))
        Place().SetPosition(path->GetPositionOnThePath(pathProgress));
    rewardRect->SetAnchoredPosition({0, moveUp && !isUnlockRewardPoint ? 100.f : 16.f});
}
