#pragma once
#include "core/mono_singleton.h"
#include "home/store/iap/offer_greying.h"

class Button;

// The panel of an offer that can be bought again some day. Until then it is grey.
class StorePanel_Generic : public Component {
public:
    // Set by the scene.
    OfferGreying greying;
    Ref<Button> purchaseButton;
    float delayTurnToGrayScale = 1;  // what was bought is still celebrated

    void OnJustBought();
    void TurnToGrayscale();
    void OfferAgain();

private:
    Routine DelayTurnToGrayscale(float delay);
};

// The offer of a pack of resources, once an arena.
class ResourcesPack_StoreController : public MonoSingleton<ResourcesPack_StoreController> {
public:
    Ref<StorePanel_Generic> resourcesPack_StorePanel;  // set by the scene
    bool isAvailableToBuy = false;

    void OnResourcesPackBought();
    // A new arena brings a new pack.
    void CheckForRefresh();

protected:
    void OnInitialized() override;
};
