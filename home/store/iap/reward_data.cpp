#include "home/store/iap/reward_data.h"

#include "core/game_settings.h"
#include "core/sound_players/sound_controller.h"
#include "engine/math/numbers.h"
#include "home/progression/cards/chest_controller.h"
#include "home/progression/cards/chest_reward_manager.h"
#include "home/progression/cashier.h"
#include "home/result/card_rewards_panel.h"
#include "home/result/resources_pack_wins_controller.h"
#include "home/retention/forge/forge_bank.h"
#include "home/retention/forge/forge_pass_controller.h"
#include "home/store/iap/card_reward_utils.h"
#include "home/store/iap/iap_arena_scaling_config_so.h"
#include "home/store/iap/no_rv_store_controller.h"
#include "home/store/iap/resources_pack_store_controller.h"
#include "home/store/iap/store_controller.h"
#include "home/store/offers/iap_offers_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/cards/card_controller.h"
#include "ui/format_number.h"
#include "ui/panel_controller.h"
#include "ui/vibrations_controller.h"

namespace Tessaro::Internal::IAP {

namespace {

constexpr int piecesOfUnit = 100;

// None as long as packs don't grow by the table.
std::shared_ptr<const Ravelok::IAPArenaScalingConfigSO> Growth() {
    if (!Ravelok::EconomySettings::GetConfig()->useNewEconomyForIAPs) return nullptr;
    return Ravelok::IAPArenaScalingConfigSO::Instance();
}

// What was paid for never lapses: pieces that a card has no room for come as wild cards. Tells how many.
int HandPieces(const std::string& unit, int amount) {
    const int tooMany = CardController::Instance()->AddPieces(unit, amount);
    if (tooMany > 0) Cashier::Hand({RewardType::WildCards, tooMany}, {});
    return tooMany;
}

}  // namespace

void HandUnits(std::vector<CardValuePair> cards) {
    int wildCards = 0;
    for (auto& [card, count] : cards) {
        // Pieces that nobody can use yet would be a poor purchase. What the unit's arena brings instead are wild cards.
        if (!card->isUnlocked) CardController::Instance()->UnlockSpecificCard(card);
        const int tooMany = HandPieces(card->cardID, count);
        count -= tooMany;
        wildCards += tooMany;
    }
    std::erase_if(cards, [](const CardValuePair& share) { return share.count == 0; });
    if (auto panel = CardRewardsPanel::Instance) panel->SetData(cards, wildCards);
}

std::string CurrencyRewardData::GetFormatedAmount() const { return FormatNumber::Format(GetAmount()); }

void CurrencyRewardData::GrantReward(Ref<SceneObject> position) {
    if (auto store = StoreController::Instance()) store->HandOver(*this, position);
}

int SoftCurrencyRewardData::GetAmount() const {
    const int arena = CurrentArena();
    if (auto growth = Growth()) return growth->ApplySoftCurrencyScaling(amount, arena);
    return RoundToInt(amountMultiplier * float(amount) * float(arena) + float(amount));
}

int HardCurrencyRewardData::GetAmount() const {
    auto growth = currencyType == CurrencyType::WildCard ? Growth() : nullptr;
    return growth ? growth->ApplyWildCardScaling(amount, CurrentArena()) : amount;
}

int BankedRewardData::GetAmount() const { return ForgeBank::Count().Of(currencyType); }

ChestRewardData::Contents ChestRewardData::GetAmount(Chests::ChestType chestType) {
    auto chests = ChestController::Instance();
    ChestRewardSummary summary;
    if (chests) chests->TryGetRewardSummary(chestType, CurrentArena(), summary);
    return {summary.Gold, summary.Cards};
}

// The chest takes the shop's place on the screen, and gives it back.
void ChestRewardData::ActivateChestPack(Chests::ChestType chestType) {
    auto chests = ChestController::Instance();
    chests->Rewards()->IsOpeningFromStore = true;
    Cashier::Hand(Reward::ChestOf(chestType, CurrentArena()), {});
    chests->ShowChestOpening();
    auto store = StoreController::Instance();
    store->CloseShopWithDelay(true);
    store->UpdateUIItems();
    VibrationsController::VibrateVictory();
}

void ChestRewardData::GrantReward(Ref<SceneObject>) {
    ActivateChestPack(chestType);
    SoundController::Play(SoundType::PurchaseChimes);
}

void CardRewardData::GrantReward(Ref<SceneObject>) {
    HandPieces(unitID, amount);
    if (auto store = StoreController::Instance()) store->UpdateUIItems();
}

void BuySpecialUnit::GrantReward(Ref<SceneObject>) {
    if (auto card = CardController::Instance()->GetUnitCardData(unitID)) HandUnits({{card, piecesOfUnit}});
}

void BuyUltimateUnitPack::GrantReward(Ref<SceneObject>) {
    HandUnits(IAP_OffersController::Instance()->cardValuePairsUltimateUnitPack);
}

void BuySpecialOffer::GrantReward(Ref<SceneObject>) {
    HandUnits(IAP_OffersController::Instance()->cardValuePairsSpecialOffer);
}

void BuyForgePass::GrantReward(Ref<SceneObject>) {
    HandUnits(CardRewardUtils::RedistributeUniform(ForgeBank::Count().cards));
    ForgePassController::Instance()->OnForgePassPurchased();
}

void BuyResourcesPack::GrantReward(Ref<SceneObject>) {
    ResourcesPack_StoreController::Instance()->OnResourcesPackBought();
    ResourcesPackWinsController::Instance()->DetectPurchase();
}

void RemoveAdsRewardData::GrantReward(Ref<SceneObject>) { NoRV_StoreController::Instance()->OnNoRVPurchased(); }

}  // namespace Tessaro::Internal::IAP
