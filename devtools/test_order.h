#pragma once
#include "sdk/mv.h"
#include "sdk/payments/iap.h"

// A purchase that never was, for trying out who is told of them.
inline Mistvale::IAP::Order TestOrder() {
    const Mistvale::CloudStorage::Player player = Mistvale::MV::Player();
    return {.appId = player.appId,
            .openId = player.openId,
            .productId = "dummy-product-id",
            .amount = 100,
            .status = "Completed"};
}
