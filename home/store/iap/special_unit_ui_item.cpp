#include "home/store/iap/special_unit_ui_item.h"

#include "home/progression/cards/unit_preview_panel.h"
#include "player/cards/card_controller.h"

namespace Tessaro::Internal::IAP {

std::string SpecialUnitUIItem::UnitId() const {
    auto unit = dynamic_cast<BuySpecialUnit*>(itemDataSO->rewards.front().get());
    return unit ? unit->unitID : "";
}

bool SpecialUnitUIItem::IsBought() const {
    auto cards = CardController::Instance();
    auto card = cards ? cards->GetUnitCardData(UnitId()) : nullptr;
    return (card && card->isUnlocked) || BundleIAPUIItem::IsBought();
}

void SpecialUnitUIItem::Preview() { UnitPreviewPanel::Preview(UnitId()); }

}  // namespace Tessaro::Internal::IAP
