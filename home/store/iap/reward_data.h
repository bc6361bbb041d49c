#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/known_things.h"
#include "engine/object/ref.h"
#include "home/result/card_rewards_panel.h"
#include "player/cards/chest_type.h"
#include "player/purse/currency_type.h"
#include "player/purse/placement_type.h"

class SceneObject;

namespace Tessaro::Internal::IAP {

// Something that a purchase brings. Each kind hands itself over:
//
//     for (const auto& reward : item->rewards) reward->GrantReward(tile);
//
// The place is where its pieces fly from; there may be none.
struct RewardData {
    PlacementType placementType = PlacementType::None;  // what the change of a currency is booked as

    virtual ~RewardData() = default;
    virtual void GrantReward(Ref<SceneObject> position) = 0;

    static void Fields(auto& field) { field("placementType", &RewardData::placementType); }
};

using Rewards = std::vector<std::shared_ptr<RewardData>>;

// These units join the player, each with so many pieces of its card. What has come is shown as soon as somebody opens
// the panel for it.
void HandUnits(std::vector<CardValuePair> cards);

struct CurrencyRewardData : RewardData {
    int amount = 0;
    CurrencyType currencyType = CurrencyType::Coin;

    // What will be given now: later arenas give more.
    virtual int GetAmount() const = 0;
    std::string GetFormatedAmount() const;
    void GrantReward(Ref<SceneObject> position) override;

    static void Fields(auto& field) {
        RewardData::Fields(field);
        field("amount", &CurrencyRewardData::amount);
    }
};

// Coins and wood.
struct SoftCurrencyRewardData : CurrencyRewardData {
    float amountMultiplier = 0;  // each arena adds so many times the amount

    int GetAmount() const override;

    static void Fields(auto& field) {
        CurrencyRewardData::Fields(field);
        field("amountMultiplier", &SoftCurrencyRewardData::amountMultiplier);
    }
};

// Gems and wild cards.
struct HardCurrencyRewardData : CurrencyRewardData {
    int GetAmount() const override;
};

// What the forge has banked of a currency. It is counted when it is handed over, since the bank goes on growing.
struct BankedRewardData : CurrencyRewardData {
    int GetAmount() const override;
};

// A chest of the player's arena. It is opened at once.
struct ChestRewardData : RewardData {
    Chests::ChestType chestType{};

    struct Contents {
        int coins = 0, cards = 0;
    };

    static Contents GetAmount(Chests::ChestType chestType);
    static void ActivateChestPack(Chests::ChestType chestType);
    void GrantReward(Ref<SceneObject> position) override;

    static void Fields(auto& field) {
        RewardData::Fields(field);
        field("chestType", &ChestRewardData::chestType);
    }
};

// Pieces of one unit's card.
struct CardRewardData : RewardData {
    std::string unitID;
    int amount = 0;

    void GrantReward(Ref<SceneObject> position) override;

    static void Fields(auto& field) {
        RewardData::Fields(field);
        field("unitID", &CardRewardData::unitID, Known::Unit)("amount", &CardRewardData::amount);
    }
};

// From now on every reward for a video comes without the video.
struct RemoveAdsRewardData : RewardData {
    void GrantReward(Ref<SceneObject> position) override;
};

// The cards that the forge has banked are paid out, and the pass begins. The bank is empty afterwards: this reward
// stands behind those that it pays.
struct BuyForgePass : RewardData {
    void GrantReward(Ref<SceneObject> position) override;
};

// Four rare units join the player.
struct BuyUltimateUnitPack : RewardData {
    void GrantReward(Ref<SceneObject> position) override;
};

// A unit joins the player before its arena is reached.
struct BuySpecialUnit : RewardData {
    std::string unitID;
    void GrantReward(Ref<SceneObject> position) override;

    static void Fields(auto& field) {
        RewardData::Fields(field);
        field("unitID", &BuySpecialUnit::unitID, Known::Unit);
    }
};

// Many pieces of four good cards.
struct BuySpecialOffer : RewardData {
    void GrantReward(Ref<SceneObject> position) override;
};

// Closes the resources pack until the next arena.
struct BuyResourcesPack : RewardData {
    void GrantReward(Ref<SceneObject> position) override;
};

}  // namespace Tessaro::Internal::IAP
