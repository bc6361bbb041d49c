#pragma once
#include "home/store/iap/ui_item.h"
#include "ui/pop_up.h"

// A window that sells one product. It goes as soon as that was bought.
class OfferPopUp : public PopUp {
public:
    Ref<Tessaro::Internal::IAP::IAPUIItem> tile;  // set by the scene

    void OnStarted() override {
        PopUp::OnStarted();
        tile->SetData();
        tile->OnPurchaseCompleteEvent.Add(this, [this](bool isPaid) {
            if (isPaid) Close();
        });
    }
    // What it sells may have been bought elsewhere meanwhile.
    void OnEnabled() override {
        if (tile) tile->UpdateUIData();
    }
};
