#include "home/store/iap/special_unit_ui_item.h"

#include "player/cards/card_controller.h"

bool Tessaro::Internal::IAP::SpecialUnitUIItem::IsBought() const {
    auto cards = CardController::Instance();
    auto unit = dynamic_cast<BuySpecialUnit*>(itemDataSO->rewards.front().get());
    auto card = cards && unit ? cards->GetUnitCardData(unit->unitID) : nullptr;
    return (card && card->isUnlocked) || BundleIAPUIItem::IsBought();
}
