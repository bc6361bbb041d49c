#pragma once
#include <algorithm>
#include <vector>

#include "core/known_things.h"
#include "engine/data/json.h"
#include "engine/object/ref.h"
#include "home/store/events/monetization_event_config_base.h"
#include "home/store/iap/item_data_so.h"
#include "player/purse/currency_type.h"

class SceneObject;

namespace ChainOffer {

// Saves know the numbers.
enum class ChainOfferRewardType { Coins, Gems, Wood, Chest, WildCards };
constexpr ChainOfferRewardType LastNamed(ChainOfferRewardType) { return ChainOfferRewardType::WildCards; }

// Something that a step or a milestone gives. Amounts are those of the first arenas and grow with
// the arena in which the player began the chain.
struct ChainOfferRewardData {
    ChainOfferRewardType type = ChainOfferRewardType::Coins;
    int amount = 100;  // a chest is always one
    Chests::ChestType chestType = Chests::ChestType::Bronze;
    std::string iconOverride;  // a picture, instead of the usual one

    // A chest is shown being opened, or waits for ChestController::ShowChestOpening.
    void GrantReward(bool showChestScreen = true, bool isFreeReward = true) const;
    // What the player really gets.
    int GetScaledAmount(bool isFreeReward) const;
    static CurrencyType ChainOfferRewardTypeToCurrencyType(ChainOfferRewardType type);
    // For reports: "100 Coins", "Gold Chest".
    std::string GetDisplayText(bool isFreeReward = true) const;

    static void Fields(auto& field) {
        using R = ChainOfferRewardData;
        field("type", &R::type)("amount", &R::amount)("chestType", &R::chestType);
        field("iconOverride", &R::iconOverride, Known::Picture);
    }
};

struct ChainOfferTokenMilestone {
    int tokensRequired = 100;  // from the milestone before
    ChainOfferRewardData reward;

    static void Fields(auto& field) {
        field("tokensRequired", &ChainOfferTokenMilestone::tokensRequired)("reward", &ChainOfferTokenMilestone::reward);
    }
};

enum class ChainOfferStepType { Free, Paid };
constexpr ChainOfferStepType LastNamed(ChainOfferStepType) { return ChainOfferStepType::Paid; }

// One link of the chain: a gift, or something to buy. Only its first two rewards count.
struct ChainOfferStepData {
    static constexpr size_t RewardsThatCount = 2;

    ChainOfferStepType stepType = ChainOfferStepType::Free;
    std::string productID;                                               // that a paid step sells
    std::shared_ptr<Tessaro::Internal::IAP::IAPItemDataSO> iapItemData;  // the shop's item for it
    std::vector<ChainOfferRewardData> rewards;
    int tokenRewardAmount = 0;

    bool IsFree() const { return stepType == ChainOfferStepType::Free; }
    bool IsPaid() const { return stepType == ChainOfferStepType::Paid; }
    void GrantRewards(bool showChestScreen = true) const;
    // For reports.
    std::string GetRewardsSummary() const;

    void Check() const {
        if (IsPaid() && productID.empty()) throw JsonError("a paid step sells a product", "productID");
    }
    static void Fields(auto& field) {
        using S = ChainOfferStepData;
        field("stepType", &S::stepType)("productID", &S::productID, Known::Product)("rewards", &S::rewards);
        field("tokenRewardAmount", &S::tokenRewardAmount);
    }
};

// An event that is a chain of steps, taken one after the other: gifts lead to things to buy, and
// those to better gifts. Some chains have tokens of their own that fill a bar with milestones.
struct ChainOfferConfigSO : MonetizationEvents::MonetizationEventConfigBase {
    // How it looks; made by the scene.
    Ref<SceneObject> bannerPrefab, backgroundPrefab, stepItemPrefab;

    bool useEventTokens = false;
    std::vector<ChainOfferTokenMilestone> tokenMilestones;
    std::string tokenName = "Tokens";
    std::string tokenIcon, progressBarTokenIcon;  // pictures; the bar has the same one unless it is given its own
    std::vector<ChainOfferStepData> steps;

    int TotalSteps() const { return int(steps.size()); }
    int GetFreeStepsCount() const { return int(std::ranges::count_if(steps, &ChainOfferStepData::IsFree)); }
    int GetPaidStepsCount() const { return TotalSteps() - GetFreeStepsCount(); }
    bool IsValidStepIndex(int index) const { return index >= 0 && index < TotalSteps(); }
    // None outside of the chain.
    const ChainOfferStepData* GetStep(int index) const;

    // The last milestone stands for all tiers behind it. 0 and none without tokens.
    int GetTokensRequiredForTier(int tier) const;
    int GetTotalTokensRequired() const { return GetTokensRequiredForTier(0); }
    const ChainOfferRewardData* GetTokenRewardForTier(int tier) const;
    int GetTokenTierCount() const { return useEventTokens ? int(tokenMilestones.size()) : 0; }

    // The name of the picture that shows this reward.
    std::string GetRewardIcon(const ChainOfferRewardData& reward) const;

    static void Fields(auto& field) {
        using C = ChainOfferConfigSO;
        MonetizationEventConfigBase::Fields(field);
        field("useEventTokens", &C::useEventTokens)("tokenMilestones", &C::tokenMilestones);
        field("tokenName", &C::tokenName)("tokenIcon", &C::tokenIcon, Known::Picture);
        field("progressBarTokenIcon", &C::progressBarTokenIcon, Known::Picture)("steps", &C::steps);
    }

private:
    const ChainOfferTokenMilestone* MilestoneOfTier(int tier) const;
};

// All chains of the game, from config/chain_offers.
std::vector<std::shared_ptr<ChainOfferConfigSO>> LoadChainOffers();

}  // namespace ChainOffer
