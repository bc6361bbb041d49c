#include "home/retention/forge/forge_bank.h"

#include "core/game_settings.h"
#include "home/progression/cards/chest_controller.h"
#include "home/retention/forge/forge_controller.h"

bool ForgeBank::IsEndless() { return Ravelok::ForgeFeatures::GetConfig()->pastCollectableRewards == -1; }

ForgeBank ForgeBank::Count() {
    ForgeBank sum;
    auto forge = ForgeController::Instance();
    if (!forge) return sum;
    for (const auto& reward : IsEndless() ? forge->GetCollectedForgeRewards() : forge->GetPastPassRewards()) {
        if (reward.rewardType == ForgeRewardType::Coin) sum.coins += reward.rewardAmount;
        if (reward.rewardType == ForgeRewardType::Wood) sum.wood += reward.rewardAmount;
        if (reward.rewardType == ForgeRewardType::Gem) sum.gems += reward.rewardAmount;
        if (reward.rewardType != ForgeRewardType::Chest) continue;
        ChestRewardSummary inside;
        if (auto chests = ChestController::Instance())
            chests->TryGetRewardSummary(reward.chestType, reward.arenaIndex + 1, inside);
        sum.coins += inside.Gold;
        sum.cards += inside.Cards;
    }
    return sum;
}

int ForgeBank::Of(CurrencyType type) const {
    switch (type) {
        case CurrencyType::Coin:
            return coins;
        case CurrencyType::Wood:
            return wood;
        case CurrencyType::Gems:
            return gems;
        default:
            return 0;
    }
}
