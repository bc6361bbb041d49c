#include "home/progression/arenas/arena_milestone_point.h"

#include "engine/ui/label.h"
#include "home/progression/arenas/arena_progression_panel.h"
#include "home/progression/cards/chest_controller.h"
#include "player/arenas/arena_data.h"
#include "player/catalogue/units_holder.h"
#include "player/purse/currency_controller.h"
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
    rewardAmountField->Object()->SetActive(reward.rewardType != RewardType::Chest);
    const auto currency = [](CurrencyType type) {
        return CurrencyController::Instance()->GetCurrencyVisualData(type)->GetSprite(1);
    };
    if (reward.rewardType == RewardType::Chest) {
        const auto chest = ChestController::Instance()->GetChestData(reward.chestType);
        rewardImage->SetSprite(claimed ? chest->chestOpen : chest->chestClosed);
    } else if (reward.rewardType == RewardType::Gem) {
        rewardImage->SetSprite(currency(CurrencyType::Gems));
        rewardAmountField->SetText(std::to_string(reward.gems));
    } else if (reward.rewardType == RewardType::Wood) {
        rewardImage->SetSprite(currency(CurrencyType::Wood));
        rewardAmountField->SetText(std::to_string(reward.wood));
    } else if (reward.rewardType == RewardType::CardPieces) {
        rewardImage->SetSprite(UnitsHolder::Instance()->GetUnitDataByIndex(reward.cardUnitId)->unitIcon);
        rewardAmountField->SetText("+" + std::to_string(reward.cardPieces));
    } else if (reward.rewardType == RewardType::WildCards) {
        rewardImage->SetSprite(currency(CurrencyType::WildCard));
        rewardAmountField->SetText(std::to_string(reward.cardPieces));
    }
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
