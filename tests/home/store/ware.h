#pragma once
#include <utility>

#include "home/store/iap/item_data_so.h"

// Something for money, where the test decides how a purchase ends.
struct Ware : Tessaro::Internal::IAP::IAPItemDataSO {
    void Purchase(SuccessCallback callback) override { waiting = std::move(callback); }
    // The buyer isn't kept, since he often knows this ware.
    void Answer(bool isPaid) { std::exchange(waiting, nullptr)(isPaid); }

private:
    SuccessCallback waiting;
};
