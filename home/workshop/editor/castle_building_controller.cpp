#include "home/workshop/editor/castle_building_controller.h"

#include <algorithm>

#include "core/save/save_controller.h"
#include "engine/math/random.h"
#include "engine/ui/label.h"
#include "field/battle/battle_controller.h"
#include "field/battlefield/camera_controller.h"
#include "field/battlefield/map_controller.h"
#include "field/bots/human_like_bot_profile.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "field/castle/castle_save.h"
#include "field/castle/damage/sprite_merger_test.h"
#include "field/castle/damage/tower_generator.h"
#include "field/castle/drive/castle_movement.h"
#include "field/castle/enemy_castle.h"
#include "home/retention/forge/forge_controller.h"
#include "home/workshop/works/engineers_controller.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/catalogue/wheel_data.h"
#include "player/lessons/tutorial_controller.h"
#include "player/purse/currency_controller.h"

namespace {

constexpr int upgradePrices[] = {25,    100,   250,   500,   1000,  2500,  5000, 10000,
                                 25000, 50000, 50000, 50000, 50000, 50000, 50000};

bool HasEnough(int wood, int coins = 0) {
    auto purse = CurrencyController::Instance();
    return purse && purse->HasEnough(CurrencyType::Wood, wood) && purse->HasEnough(CurrencyType::Coin, coins);
}

}  // namespace

void CastleBuildingController::OnInitialized() {
    if (wheels.empty()) wheels = WheelData::All();
    CastleMaker::onBuilt.Add(this, &CastleBuildingController::OnCastleBuilt);
    if (castleMaker) castleMaker->LoadUnits();
    if (auto save = SaveController::Instance()) {
        moveUnitTutorial = save->Load<bool>("MoveUnitTutorial", false, true);
        castleUpgradeTutorial = save->Load<bool>("CastleUpgradeTutorial", false, true);
        lastUpgradedCastleLevel = save->Load<int>("LastUpgradedCastleLevel", false, -1);
    }
    TriggerShowSpawnPoints(false);
    if (castleMaker) {
        castleMaker->Build(true, true);
        if (auto engineers = EngineersController::Instance()) engineers->SpawnEngineers();
        if (auto camera = CameraController::Instance())
            camera->CastlePosition(castleMaker->Get<CastleManager>(), 0.1f, 3, 0, 0, true);
    }
    if (auto purse = CurrencyController::Instance())
        purse->onCurrencyChange.Add(this, &CastleBuildingController::CheckIfCanBuyBuilding);
}

// Before a match.

void CastleBuildingController::FullyBuildCastles() {
    RemoveCastleIndicators();
    if (std::exchange(isInterior, false)) FadeWalls(0);  // nobody fights without them
    Start(FullyBuildCastlesIE());
}

Routine CastleBuildingController::FullyBuildCastlesIE() {
    EquipEnemyWheel();
    for (int i = 0; i < 3; ++i) co_await NextFrame();

    auto tutorial = TutorialController::Instance();
    if (!tutorial || !tutorial->IsStaged(StagedBattle::Aiming)) castleMaker->RefreshUnits();
    if (auto engineers = EngineersController::Instance()) engineers->DestroyEngineers();
    co_await BuildAndBake(castleMaker, false);
    co_await BuildAndBake(enemyCastleMaker, true);

    auto battle = BattleController::Instance();
    if (battle)
        for (const auto& maker : {castleMaker, enemyCastleMaker}) battle->TriggerReady(maker->Get<CastleManager>());
    auto map = MapController::Instance();
    if (map && map->isTowerLevel && TowerGenerator::Instance()) TowerGenerator::Instance()->GenerateTower();
}

Routine CastleBuildingController::BuildAndBake(Ref<CastleMaker> castle, bool isNew) {
    castle->Build(isNew, false);
    if (auto movement = castle->GetInParents<CastleMovement>()) movement->ChangePivot();
    co_await NextFrame();
    castle->TriggerBuildCastleDestructible();
    auto baker = castle->GetInChildren<SpriteMergerTest>();
    co_await Until([baker] { return !baker || baker->IsBaked(); });
    co_await NextFrame();
}

void CastleBuildingController::EquipEnemyWheel() const {
    if (wheels.empty() || !enemyMovement) return;
    auto forge = ForgeController::Instance();
    int forgeLevel = forge ? forge->GetCurrentLevel() : 0;
    if (const auto profile = EnemyCastle::HumanLikeProfile()) forgeLevel = profile->botForgeLevel;

    auto candidates = wheels;
    std::erase_if(candidates, [&](const auto& wheel) { return wheel->unlocksAtForgeLevel > forgeLevel; });
    auto wheel = candidates.empty() ? wheels[0] : GetRandom(candidates);
    if (CurrentArena() == 0) wheel = wheels[0];
    enemyMovement->SetActiveWheel(wheel, 0);
}

// What it costs. A block that is being built counts as one that stands.

int CastleBuildingController::PriceLinear(int index, int baseStep, int bumpStep, int bumpInterval) {
    return RoundUpToNearest5(baseStep * std::max(1, 2 * index) + index / bumpInterval * bumpStep);
}

int CastleBuildingController::GetAdditionPrice() const {
    auto jobs = TimedCastleBuildingController::Instance();
    const int blocks = castleMaker->GetCastleRegular() + (jobs ? jobs->GetHowManyRegularBuilding() : 0);
    return PriceLinear(blocks - 2, 50, 200, 4);
}

int CastleBuildingController::GetSideAdditionPrice() const {
    auto jobs = TimedCastleBuildingController::Instance();
    const int width = castleMaker->GetCastleRealWidth() + (jobs ? jobs->GetHowManySideBuilding() : 0);
    return width == 2 ? 50 : width == 3 ? 1000 : 10000;
}

int CastleBuildingController::GetUpgradeWoodPrice(int index) {
    return upgradePrices[std::clamp(index, 0, int(std::size(upgradePrices)) - 1)];
}

bool CastleBuildingController::CanBuyNewBuildingChunk() const {
    return HasEnough(std::min(GetAdditionPrice(), GetSideAdditionPrice()));
}

bool CastleBuildingController::CheckIfCanBuyUpgrade() const {
    const int least = castleMaker->GetSmallesUpgradeLevel();
    const int wood = GetUpgradeWoodPrice(least - 1);
    const bool canBuy = least < CastleBuildElements::Levels() - 1 && HasEnough(wood, coinsPerWood * wood);
    if (upgradeAlert) upgradeAlert->SetActive(canBuy && isBuilder);
    return canBuy;
}

int CastleBuildingController::HowManyUpgradable() const {
    auto jobs = TimedCastleBuildingController::Instance();
    const auto cells = castleMaker->WhereCanUpgrade();
    const auto upgradable = std::count_if(cells.begin(), cells.end(), [&](Vec3 cell) {
        const int wood = GetUpgradeWoodPrice(int(cell.z) - 1);
        return !(jobs && jobs->CheckIfUpgradingAtThatPosition(cell.XY())) && HasEnough(wood, coinsPerWood * wood);
    });
    return int(upgradable) + HowManyBuildable();
}

int CastleBuildingController::HowManyBuildable() const {
    auto jobs = TimedCastleBuildingController::Instance();
    const auto cells = castleMaker->WhereCanAddElement();
    return int(std::ranges::count_if(cells, [&](Vec2 cell) {
        return !(jobs && jobs->CheckIfBuildingAtThatPosition(cell)) &&
               HasEnough(cell.y < 0.5f ? GetSideAdditionPrice() : GetAdditionPrice());
    }));
}

void CastleBuildingController::CheckIfCanBuyBuilding() {
    if (!castleMaker || !castleMaker->initedRefs) return;
    const int works = HowManyUpgradable();
    if (alert) alert->SetActive(works > 0);
    if (numberOfUpgradeAvailableMenuField) numberOfUpgradeAvailableMenuField->SetText(std::to_string(works));
    CheckIfCanBuyUpgrade();
    if (buildingAlert) buildingAlert->SetActive(HowManyBuildable() > 0 && !isBuilder);
}

// How large the castles are.

int CastleBuildingController::GetUnitIndexByPosition(Vec2 point) const {
    return castleMaker->GetUnitIndexByPosition(point);
}
int CastleBuildingController::GetCastleChunks() const { return castleMaker ? castleMaker->castleBlocksAmount : 0; }
int CastleBuildingController::GetEnemyCastleChunks() const {
    return enemyCastleMaker ? enemyCastleMaker->castleBlocksAmount : 0;
}
int CastleBuildingController::GetCastleUpgradingAmount() const { return castleMaker->GetSumOfUpgrades(); }

int CastleBuildingController::GetSumOfCastleValuesFromGrid() const {
    const CastleGrid grid = CastleSave::Load().value_or(CastleGrid::NewGame());
    int sum = 0;
    for (CastleGrid::Cell cell : grid.Blocks()) sum += grid.At(cell);
    return sum;
}

CastleBuildingController::ChunksStats CastleBuildingController::GetCastleChunksStats() const {
    ChunksStats stats;
    for (CastleGrid::Cell cell : castleMaker->grid.Blocks()) {
        ++(cell.row == 0 ? stats.groundBlocks : stats.upperBlocks);
        (cell.row == 0 ? stats.groundLevel : stats.upperLevel) += float(castleMaker->grid.At(cell));
    }
    stats.groundLevel /= float(std::max(stats.groundBlocks, 1));
    stats.upperLevel /= float(std::max(stats.upperBlocks, 1));
    return stats;
}
