#include "home/store/iap/resources_pack_store_controller.h"

#include "core/save/save_controller.h"
#include "engine/ui/controls.h"
#include "home/store/iap/store_controller.h"
#include "player/arenas/arena_progression_controller.h"

namespace {

constexpr const char* arenaKey = "LastBoughtArena";
constexpr const char* boughtKey = "isBoughtForCurrentArena";

}  // namespace

void StorePanel_Generic::OnJustBought() {
    purchaseButton->isInteractable = false;
    if (Object()->IsActiveInHierarchy()) Start(DelayTurnToGrayscale(delayTurnToGrayScale));
}

Routine StorePanel_Generic::DelayTurnToGrayscale(float delay) {
    co_await Seconds(delay);
    TurnToGrayscale();
}

void StorePanel_Generic::TurnToGrayscale() {
    greying.TurnToGrayscale();
    purchaseButton->isInteractable = false;
}

void StorePanel_Generic::OfferAgain() {
    greying.GiveColoursBack();
    purchaseButton->isInteractable = true;
}

void ResourcesPack_StoreController::OnInitialized() { CheckForRefresh(); }

void ResourcesPack_StoreController::OnResourcesPackBought() {
    SaveController::Instance()->Save(boughtKey, false, true);
    SaveController::Instance()->Save(arenaKey, false, CurrentArena());
    isAvailableToBuy = false;
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    if (resourcesPack_StorePanel && store && store->shopOpened) resourcesPack_StorePanel->OnJustBought();
}

void ResourcesPack_StoreController::CheckForRefresh() {
    auto save = SaveController::Instance();
    if (save->Load<int>(arenaKey, false) < CurrentArena()) save->Save(boughtKey, false, false);
    isAvailableToBuy = !save->Load<bool>(boughtKey, false);
    if (!resourcesPack_StorePanel) return;
    isAvailableToBuy ? resourcesPack_StorePanel->OfferAgain() : resourcesPack_StorePanel->TurnToGrayscale();
}
