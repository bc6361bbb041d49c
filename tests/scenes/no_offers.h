#pragma once
#include "home/store/offers/pop_up_controller.h"
#include "ui/pop_up.h"

// No offer lies over what a test looks at, until the menu opens again.
inline void RefuseOffers() {
    auto offers = PopUpController::Instance();
    if (!offers) return;
    offers->StopAllRoutines();
    for (const auto& offer : offers->offers) offer.popUp->Close();
    for (const auto& popUp : offers->otherPopUps) popUp->Close();
}
