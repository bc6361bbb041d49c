#include "home/store/chain_offer/chain_offer_config_so.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/data/assets.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cashier.h"
#include "home/result/chest_opening_panel.h"
#include "home/store/chain_offer/chain_offer_controller.h"
#include "home/store/events/arena_reward_scaler.h"
#include "player/purse/economy_scaler.h"
#include "ui/panel_controller.h"

using MonetizationEvents::ArenaRewardScaler;
using MonetizationEvents::RewardIconDefaultsSO;

namespace ChainOffer {
namespace {

int Arena() {
    auto chains = ChainOfferController::Instance();
    return chains ? chains->GetRewardScalingArenaIndex() : ChainOfferController::GetCurrentArenaIndexForRewardScaling();
}

struct File {
    RewardIconDefaultsSO rewardIcons;
    std::vector<ChainOfferConfigSO> chains;
    static void Fields(auto& field) { field("rewardIcons", &File::rewardIcons)("chains", &File::chains); }
};

}  // namespace

CurrencyType ChainOfferRewardData::ChainOfferRewardTypeToCurrencyType(ChainOfferRewardType type) {
    switch (type) {
        case ChainOfferRewardType::Gems:
            return CurrencyType::Gems;
        case ChainOfferRewardType::Wood:
            return CurrencyType::Wood;
        case ChainOfferRewardType::WildCards:
            return CurrencyType::WildCard;
        case ChainOfferRewardType::Coins:
        case ChainOfferRewardType::Chest:
            break;
    }
    return CurrencyType::Coin;
}

int ChainOfferRewardData::GetScaledAmount(bool isFreeReward) const {
    if (type == ChainOfferRewardType::Chest) return amount;
    if (EconomyScaler::IsNewEconomyEnabled() && EconomyScaler::IsInitialized())
        return EconomyScaler::Scale(amount, ChainOfferRewardTypeToCurrencyType(type), Arena());
    const bool isPremium = type == ChainOfferRewardType::Gems || type == ChainOfferRewardType::WildCards;
    return ArenaRewardScaler::IsInitialized()
               ? ArenaRewardScaler::GetScaledAmount(amount, Arena(), isFreeReward, isPremium)
               : amount;
}

void ChainOfferRewardData::GrantReward(bool showChestScreen, bool isFreeReward) const {
    constexpr RewardType types[] = {RewardType::Coin, RewardType::Gem, RewardType::Wood, RewardType::Chest,
                                    RewardType::WildCards};
    Cashier::Hand({EntryOf(types, type), GetScaledAmount(isFreeReward), "", chestType, Arena()}, {});
    if (type != ChainOfferRewardType::Chest || !showChestScreen) return;
    ChestController::Instance()->ShowChestOpening();
    // Afterwards the player comes back to the event, not to the shop.
    if (auto panel = PanelController::Find<ChestOpeningPanel>()) panel->SetShouldOpenShopAfterClose(false);
}

std::string ChainOfferRewardData::GetDisplayText(bool isFreeReward) const {
    constexpr const char* forms[] = {"{0} Coins", "{0} Gems", "{0} Wood", "{0} Chest", "{0} Wild Cards"};
    if (type == ChainOfferRewardType::Chest) return Format("{0} Chest", NameOf(chestType));
    return Format(EntryOf(forms, type), GetScaledAmount(isFreeReward));
}

void ChainOfferStepData::GrantRewards(bool showChestScreen) const {
    for (size_t i = 0; i < std::min(rewards.size(), RewardsThatCount); ++i)
        rewards[i].GrantReward(showChestScreen, IsFree());
}

std::string ChainOfferStepData::GetRewardsSummary() const {
    std::string summary;
    for (size_t i = 0; i < std::min(rewards.size(), RewardsThatCount); ++i)
        summary += (i ? ", " : "") + rewards[i].GetDisplayText(IsFree());
    return summary.empty() ? "No rewards" : summary;
}

const ChainOfferStepData* ChainOfferConfigSO::GetStep(int index) const {
    return IsValidStepIndex(index) ? &steps[size_t(index)] : nullptr;
}

const ChainOfferTokenMilestone* ChainOfferConfigSO::MilestoneOfTier(int tier) const {
    if (!GetTokenTierCount()) return nullptr;
    return &tokenMilestones[size_t(std::clamp(tier, 0, GetTokenTierCount() - 1))];
}

int ChainOfferConfigSO::GetTokensRequiredForTier(int tier) const {
    const auto* milestone = MilestoneOfTier(tier);
    return milestone ? milestone->tokensRequired : 0;
}

const ChainOfferRewardData* ChainOfferConfigSO::GetTokenRewardForTier(int tier) const {
    const auto* milestone = MilestoneOfTier(tier);
    return milestone ? &milestone->reward : nullptr;
}

std::string ChainOfferConfigSO::GetRewardIcon(const ChainOfferRewardData& reward) const {
    if (!reward.iconOverride.empty() || !rewardIconDefaults) return reward.iconOverride;
    const RewardIconDefaultsSO& icons = *rewardIconDefaults;
    switch (reward.type) {
        case ChainOfferRewardType::Coins:
            return icons.coinsIcon;
        case ChainOfferRewardType::Gems:
            return icons.gemsIcon;
        case ChainOfferRewardType::Wood:
            return icons.woodIcon;
        case ChainOfferRewardType::Chest:
            return icons.GetChestIcon(reward.chestType);
        case ChainOfferRewardType::WildCards:
            return icons.wildCardsIcon;
    }
    return icons.fallbackIcon;
}

std::vector<std::shared_ptr<ChainOfferConfigSO>> LoadChainOffers() {
    std::vector<std::shared_ptr<ChainOfferConfigSO>> chains;
    const auto file = Assets<File>::Load("config/chain_offers");
    if (!file) return chains;
    const auto icons = std::make_shared<RewardIconDefaultsSO>(file->rewardIcons);
    for (const ChainOfferConfigSO& chain : file->chains) {
        auto& config = *chains.emplace_back(std::make_shared<ChainOfferConfigSO>(chain));
        config.rewardIconDefaults = icons;
        for (ChainOfferStepData& step : config.steps)
            if (step.IsPaid()) step.iapItemData = Tessaro::Internal::IAP::IAPItemDataSO::FindProduct(step.productID);
    }
    return chains;
}

}  // namespace ChainOffer
