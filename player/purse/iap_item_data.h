#pragma once
#include <cstdint>
#include <string>

#include "engine/base/device_clock.h"

namespace Tessaro::Internal::IAP {

// One purchase for money, as the save document keeps it.
struct IAPItemData {
    static constexpr const char* SaveKey = "PurchasedIAPItems";  // of their list

    std::string productID;
    int64_t timeOfPurcahse = 0;  // local time in ticks of 100 ns; saved under this very name
    bool hasValidTransaction = false;
    bool refunded = false;

    // Something that has just been paid.
    static IAPItemData Now(const std::string& productID) {
        return {productID, DeviceClock::Now().Ticks(), true, false};
    }

    bool IsOwned() const { return hasValidTransaction && !refunded; }

    static void Fields(auto& field) {
        using D = IAPItemData;
        field("productID", &D::productID)("timeOfPurcahse", &D::timeOfPurcahse);
        field("hasValidTransaction", &D::hasValidTransaction)("refunded", &D::refunded);
    }
};

}  // namespace Tessaro::Internal::IAP
