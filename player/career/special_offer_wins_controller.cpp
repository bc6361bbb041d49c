#include "player/career/special_offer_wins_controller.h"

#include "core/save/save_controller.h"

namespace {
constexpr const char* key = "FreeGames";
}

void SpecialOfferWinsController::OnInitialized() {
    freeGames = SaveController::Instance()->Load<int>(key, false, 0);
    factor = float(freeGames) / float(maxFreeGames);
}

void SpecialOfferWinsController::DetectPurchase() {
    freeGames = maxFreeGames;
    factor = 1;
    SaveController::Instance()->Save(key, false, freeGames);
}

void SpecialOfferWinsController::DetectProgression() {
    auto save = SaveController::Instance();
    freeGames = std::max(save->Load<int>(key, false, 0) - 1, 0);
    save->Save(key, false, freeGames);
}
