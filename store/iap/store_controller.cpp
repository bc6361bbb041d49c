#include "store/iap/store_controller.h"

#include "core/economy/currency_controller.h"

void Tessaro::Internal::IAP::StoreController::CloseShop(bool cameFromMarketSection) {
    isOpen = false;
    if (!cameFromMarketSection)
        if (auto currencies = CurrencyController::Instance()) currencies->UpdateAllShownToActual();
    if (blocker) blocker->SetActive(false);
}
