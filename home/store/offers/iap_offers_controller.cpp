#include "home/store/offers/iap_offers_controller.h"

#include "engine/base/format.h"
#include "engine/ui/label.h"
#include "home/progression/cards/menu_unit_item.h"
#include "home/retention/forge/forge_bank.h"
#include "home/store/iap/forge_pass_store_controller.h"
#include "home/store/iap/mv_iap_controller.h"
#include "home/store/offers/prize_display_element.h"
#include "player/cards/card_controller.h"
#include "player/catalogue/units_holder.h"
#include "ui/format_number.h"

using namespace Tessaro::Internal::IAP;

namespace {

constexpr int piecesOfEach = 100;
constexpr size_t specialCards[] = {0, 1, 2, 19};  // as they stand in the catalogue
constexpr const char* ultimateUnits[] = {"PoisonIvy", "Pyro", "InsectMaster", "LaserMan"};

// None for anything but a currency.
const CurrencyRewardData* CurrencyAt(const Rewards& rewards, int index) {
    return index < int(rewards.size()) ? dynamic_cast<const CurrencyRewardData*>(rewards[size_t(index)].get())
                                       : nullptr;
}

// 0 when nobody sells it.
float PriceOf(const std::string& item) {
    auto sold = std::dynamic_pointer_cast<IAPItemDataSO>(ItemDataSO::Find(item));
    auto product = sold ? MVIAPController::Instance()->GetProduct(sold->productID) : nullptr;
    return product ? product->Price : 0;
}

void ShowPrize(const Ref<SceneObject>& slot, const std::string& amount) {
    if (auto prize = slot->Get<PrizeDisplayElement>()) prize->ShowAmount(amount);
}

}  // namespace

void IAP_OffersController::OnInitialized() {
    auto cards = CardController::Instance();
    for (size_t i : specialCards)
        cardValuePairsSpecialOffer.push_back({cards->GetUnitsCardsData().at(i), piecesOfEach});
    for (const char* id : ultimateUnits) {
        Known::Expect(Known::Unit, id, "config/units.json: ultimate units");
        if (auto card = cards->GetUnitCardData(std::string(id)))
            cardValuePairsUltimateUnitPack.push_back({card, piecesOfEach});
    }
    PopulateCards(cardValuePairsSpecialOffer, specialOfferIAPGrid);
    PopulateCards(cardValuePairsUltimateUnitPack, ultimateUnitPackGrid);
}

bool IAP_OffersController::IsUltimatePackWorthIt() const {
    float missing = 0;
    for (const auto& [card, count] : cardValuePairsUltimateUnitPack)
        if (!card->isUnlocked) missing += PriceOf("unit_" + card->cardID);
    return missing >= PriceOf("ultimate_units");
}

void IAP_OffersController::PopulateCards(const std::vector<CardValuePair>& cardValuePairs,
                                         Ref<SceneObject> cardsParentInUI) {
    if (!cardsParentInUI) return;
    int slot = 0;
    for (const auto& [card, count] : cardValuePairs) {
        auto prize = cardsParentInUI->Child(slot++)->Get<PrizeDisplayElement>();
        prize->menuUnitItem->SetPrizeDisplayData(UnitsHolder::Instance()->GetUnitDataById(card->cardID));
        prize->ShowAmount(Format("{0}x", count));
    }
    while (slot < cardsParentInUI->ChildCount()) cardsParentInUI->Child(slot++)->SetActive(false);
}

void IAP_OffersController::PopulateSpecialCardsInPopUp() {
    PopulateCards(cardValuePairsSpecialOffer, specialOfferPopUpCardsParent);
}

void IAP_OffersController::PopulateForgePassCardsInPopUp(bool isTemporary) {
    if (auto line = isTemporary ? tierTextForgePassTemporary : tierTextForgePass)
        line->SetText(ForgePassStoreController::RewardsLine(isTemporary));
    auto slots = isTemporary ? forgePassTemporaryPopUpCardsParent : forgePassPopUpCardsParent;
    if (!slots || slots->ChildCount() < 4) return;
    const ForgeBank bank = ForgeBank::Count();
    int slot = 0;
    for (int amount : {bank.coins, bank.wood, bank.gems, bank.cards}) {
        slots->Child(slot)->SetActive(amount != 0);
        ShowPrize(slots->Child(slot++), FormatNumber::Format(amount));
    }
}

void IAP_OffersController::PopulateResourcesPackCardsInPopUp() {
    if (!resourcesPackPopUpCardsParent || !resourcesPackPanel) return;
    for (int i = 0; i < 2; ++i)
        if (auto reward = CurrencyAt(resourcesPackPanel->itemDataSO->rewards, i))
            ShowPrize(resourcesPackPopUpCardsParent->Child(i), reward->GetFormatedAmount());
}
