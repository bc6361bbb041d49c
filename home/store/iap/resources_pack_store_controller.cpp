#include "home/store/iap/resources_pack_store_controller.h"

#include "core/save/save_controller.h"
#include "engine/ui/controls.h"
#include "home/store/iap/store_controller.h"
#include "player/arenas/arena_progression_controller.h"

namespace {

constexpr const char* arenaKey = "LastBoughtArena";
constexpr const char* boughtKey = "isBoughtForCurrentArena";

// A new arena brings a new pack.
bool IsBought() {
    auto save = SaveController::Instance();
    return save->Load<bool>(boughtKey, false) && save->Load<int>(arenaKey, false) >= CurrentArena();
}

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

void ResourcesPack_StoreController::OnInitialized() { Offer(!IsBought()); }

void ResourcesPack_StoreController::Offer(bool isAvailable) {
    isAvailableToBuy = isAvailable;
    if (resourcesPack_StorePanel) resourcesPack_StorePanel->purchaseButton->isInteractable = isAvailable;
}

void ResourcesPack_StoreController::OnResourcesPackBought() {
    SaveController::Instance()->Save(boughtKey, false, true);
    SaveController::Instance()->Save(arenaKey, false, CurrentArena());
    isAvailableToBuy = false;
    auto store = Tessaro::Internal::IAP::StoreController::Instance();
    if (resourcesPack_StorePanel && store && store->shopOpened) resourcesPack_StorePanel->OnJustBought();
}

void ResourcesPack_StoreController::CheckForRefresh() {
    const bool isNewArena = SaveController::Instance()->Load<int>(arenaKey, false) < CurrentArena();
    if (isNewArena) SaveController::Instance()->Save(boughtKey, false, false);
    Offer(!IsBought());
    if (!isAvailableToBuy && resourcesPack_StorePanel) resourcesPack_StorePanel->TurnToGrayscale();
}
