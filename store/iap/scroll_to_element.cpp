#include "store/iap/scroll_to_element.h"

#include "store/iap/store_controller.h"

void ScrollToElement::OpenPanelScrollTo(int, ShopPartType) {
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    if (store && !store->isOpen) store->OpenShop();
}
