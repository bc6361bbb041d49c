#pragma once
#include "home/store/platform/redeem_canvas.h"
#include "ui/on_demand_pop_up.h"

// The game's window for redeem codes: what a code brings is the player's at once.
class CDKExchangePanel : public OnDemandPopUp {
public:
    Ref<Mistvale::Redeem::RedeemCanvas> canvas;  // set by the scene

    void OnEnabled() override;
};
