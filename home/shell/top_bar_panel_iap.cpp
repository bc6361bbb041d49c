#include "home/shell/top_bar_panel_iap.h"

#include "home/shell/settings_panel.h"
#include "home/store/iap/store_controller.h"
#include "player/purse/currency_controller.h"
#include "ui/panel_controller.h"

void TopBarPanelIAP::Init() {
    Panel::Init();
    UpdateCurrencyFields();
}

void TopBarPanelIAP::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    UpdateCurrencyFields();
    CurrencyController::Instance()->onShownChanged.Add(this, &TopBarPanelIAP::AnimateCurrencyChange);
}

void TopBarPanelIAP::Close(float animTime, bool animateFade) {
    Panel::Close(animTime, animateFade);
    if (auto currencies = CurrencyController::Instance())
        currencies->onShownChanged.Remove(this, &TopBarPanelIAP::AnimateCurrencyChange);
    // Another screen takes the shop's place.
    if (auto store = Tessaro::Internal::IAP::StoreController::Instance(); store && store->shopOpened)
        store->CloseShop(false);
}

void TopBarPanelIAP::OnSettingsClicked() { PanelController::Instance()->OpenSinglePanel<SettingsPanel>(); }
