// Who stands in a castle, and where.
#include <algorithm>

#include "core/game_settings.h"
#include "core/save/save_controller.h"
#include "engine/math/random.h"
#include "field/battle/roster/spawn_point.h"
#include "field/battle/roster/units_controller.h"
#include "field/bots/human_like_castle_builder.h"
#include "field/castle/castle_maker.h"
#include "field/castle/enemy_castle.h"
#include "player/cards/card_controller.h"
#include "player/career/bot_controller.h"
#include "player/catalogue/units_holder.h"
#include "player/lessons/tutorial_controller.h"
#include "ui/math_utility.h"

using Ravelok::HumanLikeBots::HumanLikeCastleBuilder;

namespace {

constexpr const char* unitsKey = "UnitsInCastle";
constexpr Vec2 nowhere{-1, -1};

bool IsSame(Vec2 a, Vec2 b) { return (a - b).LengthSquared() < 1e-10f; }

}  // namespace

int CastleMaker::MostEnemies() {
    auto player = Of(PlayingSide::Player);
    const int own = player ? int(player->unitsInCastle.size()) : 0;
    return own < 2 ? 2 : std::min(own, Ravelok::DeckConfig::GetConfig()->deckSize);
}

void CastleMaker::LoadUnits() {
    if (auto save = SaveController::Instance())
        unitsInCastle = save->Load<std::vector<UnitCastlePosition>>(unitsKey, false, unitsInCastle);
    auto cards = CardController::Instance();
    auto units = UnitsHolder::Instance();
    if (!cards || !units) return;
    // Each of the deck once, where it stood, and nobody else. Who has no place yet is given one.
    std::vector<UnitCastlePosition> crew;
    for (const auto& card : cards->GetEquippedCards()) {
        const int unit = units->GetUnitIndexById(card->cardID);
        const auto placed = std::ranges::find(unitsInCastle, unit, &UnitCastlePosition::unitIndex);
        crew.push_back(placed == unitsInCastle.end() ? UnitCastlePosition{unit, nowhere} : *placed);
    }
    constexpr auto unit = &UnitCastlePosition::unitIndex;
    if (std::ranges::is_permutation(crew, unitsInCastle, {}, unit, unit)) return;
    unitsInCastle = crew;
    SaveUnits();
}

void CastleMaker::SaveUnits() const {
    if (auto save = SaveController::Instance()) save->Save(unitsKey, false, unitsInCastle);
}

int CastleMaker::GetUnitIndexByPosition(Vec2 point) const {
    const auto found = std::find_if(unitsInCastle.begin(), unitsInCastle.end(),
                                    [&](const UnitCastlePosition& placed) { return IsSame(placed.position, point); });
    return found == unitsInCastle.end() ? -1 : found->unitIndex;
}

void CastleMaker::HouseUnits() {
    std::vector<Vec2> free;
    for (const auto& place : spawnPoints) free.push_back(place->Get<SpawnPoint>()->index);
    std::vector<UnitCastlePosition*> homeless;
    for (UnitCastlePosition& placed : unitsInCastle) {
        const auto room =
            std::find_if(free.begin(), free.end(), [&](Vec2 cell) { return IsSame(cell, placed.position); });
        if (room == free.end())
            homeless.push_back(&placed);
        else
            free.erase(room);
    }
    if (homeless.empty() || free.empty()) return;
    for (size_t i = 0; i < std::min(homeless.size(), free.size()); ++i) homeless[i]->position = free[i];
    SaveUnits();
}

// The player chooses where each unit stands; for the enemy it is the order of the places that decides.
void CastleMaker::OrderSpawnPoints() {
    if (Side() != PlayingSide::Enemy) return;
    auto tutorial = TutorialController::Instance();
    if (!tutorial || !tutorial->IsBeginner()) MathUtility::Shuffle(spawnPoints);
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
    const bool isEnemy = Side() == PlayingSide::Enemy;
    const bool isLearning = tutorial && tutorial->IsBeginner();
    const bool isFirstBattle = isLearning && tutorial->IsStaged(StagedBattle::Aiming);
    if (!isEnemy) HouseUnits();

    int spawned = 0;
    for (const auto& place : spawnPoints) {
        if (isFirstBattle && spawned > 0) break;
        if (isEnemy && spawned >= MostEnemies()) break;
        const Vec2 cell = place->Get<SpawnPoint>()->index;
        if (isEnemy && isLearning && cell.y > 1.1f) continue;
        if (!isEnemy && isFirstBattle && GetUnitIndexByPosition(cell) != 0) continue;
        if (SpawnUnitAt(place)) ++spawned;
    }
}

bool CastleMaker::SpawnUnitAt(const Ref<SceneObject>& place) {
    auto units = UnitsController::Instance();
    auto point = place->Get<SpawnPoint>();
    const bool isEnemy = Side() == PlayingSide::Enemy;
    const int unit = isEnemy ? -1 : GetUnitIndexByPosition(point->index);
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
