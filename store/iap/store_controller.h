#pragma once
#include <string>

#include "core/mono_singleton.h"

class CanvasGroup;

namespace Tessaro::Internal::IAP {

// The shop. Its shelves are still empty, so that it stays closed to players; the bars that
// lead into it and out of it work.
class StoreController : public MonoSingleton<StoreController> {
public:
    Ref<SceneObject> blocker;  // set by the scene; keeps touches from the menu behind the shop
    bool isOpen = false;

    bool HasShelves() const { return false; }  // nothing is sold yet
    void OpenShop() {}
    void CloseShop(bool cameFromMarketSection);
    bool DidPurchaseItem(const std::string&) const { return false; }
    bool NoRVOwned() const { return false; }
    bool WasShopOpenedToday() const { return false; }

protected:
    void OnInitialized() override {}
};

}  // namespace Tessaro::Internal::IAP
