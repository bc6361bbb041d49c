/*
 * Keeps the currency fields of the bar up to date while it is open, and handles its home and
 * settings buttons. Open and Close form a pair: the one begins to listen to the currency
 * controller, the other stops.
 */
#include "ui/shell/top_bar_panel_iap.h"

#include "castle/editor/castle_panel.h"
#include "core/economy/currency_controller.h"
#include "retention/tutorial/tutorial_controller.h"
#include "store/iap/store_controller.h"
#include "ui/panel_controller.h"
#include "ui/shell/settings_panel.h"
#include "ui/shell/top_bar_panel.h"

void TopBarPanelIAP::Init() {
    Panel::Init();
    UpdateCurrencyFields();
}

void TopBarPanelIAP::Open(float animTime, bool animateFade) {
    Panel::Open(animTime, animateFade);
    // Changes made while the bar was closed were not heard, so the fields are written afresh
    // before listening begins.
    UpdateCurrencyFields();
    CurrencyController::Instance()->onShownChanged.Add(this, &TopBarPanelIAP::AnimateCurrencyChange);
}

void TopBarPanelIAP::Close(float animTime, bool animateFade) {
    Panel::Close(animTime, animateFade);
    // Unlike Open, closing copes with a currency controller that is already gone.
    if (auto currencies = CurrencyController::Instance())
        currencies->onShownChanged.Remove(this, &TopBarPanelIAP::AnimateCurrencyChange);
}

// Home closes whatever may lie over the menu, castle and store alike, and passes over those that
// do not exist. The tutorial hears of it last.
void TopBarPanelIAP::OnHomeClicked() {
    if (auto castle = PanelController::Instance()->GetPanel<CastlePanel>()) castle->ForceClose();
    TopBarPanel::OpenMenuPanel();
    if (auto store = Tessaro::Internal::IAP::StoreController::Instance()) store->CloseShop(false);
    if (auto tutorial = TutorialController::Instance()) tutorial->CompleteTutorial(6, false);
}

void TopBarPanelIAP::OnSettingsClicked() { PanelController::Instance()->OpenSinglePanel<SettingsPanel>(); }
