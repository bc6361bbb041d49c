#pragma once
#include "engine/base/log.h"
#include "sdk/payments/iap.h"

// What would be told to the networks whose advertisements bring players. Nobody comes to a
// desktop game that way, so it is only written to the log.

namespace Mistvale::IAA {

struct Tracking {
    // The player has done what keeps players: watched a video to its end.
    static void TrackKeyBehaviour() { Log::Info("[IAA.Tracking] track event: game_addiction"); }
};

}  // namespace Mistvale::IAA

namespace Mistvale::IAP {

struct Tracking {
    static void TrackOrder(const Order&) { Log::Info("[IAP.Tracking.Debugging] TrackOrder: doing nothing"); }
};

}  // namespace Mistvale::IAP
