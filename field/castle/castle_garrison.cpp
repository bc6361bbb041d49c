// Who stands in a castle, and where.
#include <algorithm>

#include "core/game_settings.h"
#include "engine/math/random.h"
#include "field/battle/roster/spawn_point.h"
#include "field/battle/roster/units_controller.h"
#include "field/bots/human_like_castle_builder.h"
#include "field/castle/castle_maker.h"
#include "field/castle/enemy_castle.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "player/career/bot_controller.h"
#include "player/lessons/tutorial_controller.h"

using Ravelok::HumanLikeBots::HumanLikeCastleBuilder;

// The player chooses where each unit stands; for the enemy it is the order of the places that decides.
void CastleMaker::OrderSpawnPoints() {
    if (Side() != PlayingSide::Enemy) return;
    auto tutorial = TutorialController::Instance();
    if (!tutorial || tutorial->tutorialIndex > 4)
        for (size_t left = spawnPoints.size(); left > 1; --left)
            std::swap(spawnPoints[left - 1], spawnPoints[size_t(Random::Range(0, int(left)))]);
    if (auto bot = BotController::Instance()) PartialSortByX(spawnPoints, bot->unitsPositionFactor);

    const auto profile = EnemyCastle::HumanLikeProfile();
    auto units = UnitsController::Instance();
    if (!profile || !units) return;
    HumanLikeCastleBuilder::SortSpawnPointsForHumanLikeBot(spawnPoints, units->enemyUnitsToSpawn, *profile);
}

void CastleMaker::PartialSortByX(Objects& points, float share) {
    if (share <= 0) return;
    const auto isFurtherRight = [](const auto& a, const auto& b) {
        return a->transform.Position().x > b->transform.Position().x;
    };
    Objects sorted = points;
    std::stable_sort(sorted.begin(), sorted.end(), isFurtherRight);
    std::vector<std::pair<float, Ref<SceneObject>>> weighted;
    for (size_t i = 0; i < points.size(); ++i) {
        const auto rank = float(std::find(sorted.begin(), sorted.end(), points[i]) - sorted.begin());
        weighted.emplace_back(Lerp(float(i), rank, share), points[i]);
    }
    std::stable_sort(weighted.begin(), weighted.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    std::transform(weighted.begin(), weighted.end(), points.begin(), [](const auto& entry) { return entry.second; });
}

void CastleMaker::SpawnUnits() {
    auto tutorial = TutorialController::Instance();
    auto menu = CastleBuildingController::Instance();
    const bool isEnemy = Side() == PlayingSide::Enemy;
    const bool isLearning = tutorial && tutorial->tutorialIndex <= 4;
    const bool isFirstBattle = isLearning && tutorial->gameElementTutorialIndex == 0;
    if (!isEnemy && menu && menu->castleMaker == this) menu->HouseUnits();
    const int own = menu ? int(menu->unitsInCastle.size()) : 0;
    const int most = own < 2 ? 2 : std::min(own, Ravelok::DeckConfig::GetConfig()->deckSize);

    int spawned = 0;
    for (const auto& place : spawnPoints) {
        if (isFirstBattle && spawned > 0) break;
        if (isEnemy && spawned >= most) break;
        const Vec2 cell = place->Get<SpawnPoint>()->index;
        if (isEnemy && isLearning && cell.y > 1.1f) continue;
        if (!isEnemy && isFirstBattle && menu && menu->GetUnitIndexByPosition(cell) != 0) continue;
        if (SpawnUnitAt(place)) ++spawned;
    }
}

bool CastleMaker::SpawnUnitAt(const Ref<SceneObject>& place) {
    auto units = UnitsController::Instance();
    auto menu = CastleBuildingController::Instance();
    auto point = place->Get<SpawnPoint>();
    const bool isEnemy = Side() == PlayingSide::Enemy;
    const int unit = !isEnemy && menu ? menu->GetUnitIndexByPosition(point->index) : -1;
    if (!units || (!isEnemy && unit < 0)) return false;
    units->SpawnUnit(place, Side(), unit, Object());
    point->occupied = true;
    return true;
}

void CastleMaker::RefreshUnits() {
    if (auto units = UnitsController::Instance()) units->RemoveAllUnits();
    for (const auto& place : spawnPoints) {
        place->Get<SpawnPoint>()->occupied = false;
        SpawnUnitAt(place);
    }
}
