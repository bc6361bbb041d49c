#pragma once
#include "engine/object/task.h"
#include "sdk/payments/iap.h"

// What the networks learn whose advertisements bring players. Nobody comes to a desktop game that way, so most of it is
// only written to the log.

namespace Mistvale::IAA {

// What a player does whom an advertisement has brought.
class Tracking {
public:
    // Plays a player of that kind, for developers: with an advertisement and a click of their own.
    static void Init();
    // Whom a developer has wished for this start.
    static void HandleTrackingParams();

    static void TrackRegister() { TrackEvent("active_register"); }
    static void TrackInAppUv() { TrackEvent("in_app_uv"); }
    // The player has done what keeps players: looked at a video.
    static void TrackKeyBehaviour() { TrackEvent("game_addiction"); }
    static void TrackCustomerEffective() { TrackEvent("customer_effective"); }
    static void TrackActive() { TrackEvent("active"); }
    static void TrackEvent(const std::string& type);
};

}  // namespace Mistvale::IAA

namespace Mistvale::IAP {

// What a player pays.
class Tracking {
public:
    static void TrackActivation();
    // Tells the service of a new player, once in the life of an installation. Whether it knows them now.
    static Task<bool> TrackRegister();
    static void TrackOrder(const Order& order);
    // What a network has still to hear of outlives the game.
    static void SaveOrders(const std::vector<Order>& orders);
    static std::vector<Order> LoadOrders();
};

}  // namespace Mistvale::IAP
