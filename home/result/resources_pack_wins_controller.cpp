#include "home/result/resources_pack_wins_controller.h"

#include "core/save/save_controller.h"
#include "field/castle/castle_save.h"

namespace {

constexpr const char* gamesKey = "FreeGamesResources";
constexpr const char* sizeKey = "FreeGamesCastleSize";
constexpr const char* upgradesKey = "FreeGamesCastleUpgrades";

}  // namespace

void ResourcesPackWinsController::OnInitialized() {
    auto save = SaveController::Instance();
    freeGames = save->Load<int>(gamesKey, false, 0);
    castleSize = save->Load<int>(sizeKey, false, 0);
    castleUpgrades = save->Load<std::vector<int>>(upgradesKey, false);
    factor = float(freeGames) / float(maxFreeGames);
}

void ResourcesPackWinsController::DetectPurchase() {
    auto save = SaveController::Instance();
    freeGames = maxFreeGames;
    factor = 1;
    save->Save(gamesKey, false, freeGames);

    CastleGrid castle = CastleSave::Load().value_or(CastleGrid::NewGame());
    castleUpgrades.clear();
    for (CastleGrid::Cell cell : castle.Blocks()) castleUpgrades.push_back(castle.At(cell) - 1);
    castleSize = int(castleUpgrades.size());
    save->Save(sizeKey, false, castleSize);
    save->Save(upgradesKey, false, castleUpgrades);
}
