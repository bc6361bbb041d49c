#pragma once
#include "home/store/iap/store_controller.h"
#include "ui/pop_up.h"

// A window that sells one product. It goes as soon as that was bought, or has come in another way.
class OfferPopUp : public PopUp {
public:
    Ref<Tessaro::Internal::IAP::IAPUIItem> tile;  // set by the scene

    void OnStarted() override {
        PopUp::OnStarted();
        tile->SetData();
        tile->OnPurchaseCompleteEvent.Add(this, [this](bool isPaid) {
            if (isPaid) Close();
        });
        auto store = Tessaro::Internal::IAP::StoreController::Instance();
        store->onBelongingsChanged.Add(this, [this] {
            if (tile->IsBought()) Close();
        });
    }
    // What it sells may have been bought elsewhere meanwhile.
    void OnEnabled() override {
        if (tile) tile->UpdateUIData();
    }
};
