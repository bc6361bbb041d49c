#include "home/workshop/works/engineers_controller.h"

#include <algorithm>
#include <cmath>

#include "core/save/save_controller.h"
#include "engine/base/wrapped.h"
#include "engine/math/random.h"
#include "field/battlefield/map_controller.h"
#include "field/castle/castle_maker.h"
#include "field/castle/castle_manager.h"
#include "home/workshop/editor/castle_building_controller.h"
#include "home/workshop/editor/castle_panel.h"
#include "home/workshop/works/engineer_manager.h"
#include "home/workshop/works/timed_castle_building_controller.h"
#include "player/reports/analytics_controller.h"

namespace {

constexpr const char* key = "EngineersData";
constexpr float strollingRoom = 3;    // beside the castle
constexpr float distanceBetween = 1;  // of those who stand still
constexpr int spotsAtBorder = 10;

template <class T, class Test>
const T* Find(const std::vector<T>& list, Test test) {
    const auto found = std::find_if(list.begin(), list.end(), test);
    return found == list.end() ? nullptr : &*found;
}

}  // namespace

void EngineersController::OnInitialized() {
    if (auto save = SaveController::Instance()) {
        // Nobody plays without engineers: without any in the save, the first ones begin.
        if (auto saved = save->Load<std::vector<EngineerData>>(key, false); !saved.empty())
            engineersData = std::move(saved);
        else
            SaveData();
    }
    MapController::onCastleStartStopFakeMoveToNewArena.Add(this, [this](bool isRolling) {
        for (const auto& figure : spawnedEngineers)
            if (auto engineer = figure->Get<EngineerManager>(); !engineer->IsBuilding())
                engineer->SetWalkInPlace(isRolling);
    });
}

void EngineersController::SaveData() const {
    if (auto save = SaveController::Instance()) save->Save(key, false, engineersData);
}

int EngineersController::CanUnlockEngineer(int arenaIndex) {
    int last = -1;
    for (size_t i = 0; i < engineersData.size(); ++i) {
        EngineerData& engineer = engineersData[i];
        if (engineer.unlocked || engineer.unlockAtArena > arenaIndex) continue;
        engineer.unlocked = true;
        last = int(i);
    }
    if (last < 0) return last;
    SaveData();
    SpawnEngineers();
    return last;
}

bool EngineersController::IsFree(int engineer) const {
    auto jobs = TimedCastleBuildingController::Instance();
    return engineersData[size_t(engineer)].unlocked && !(jobs && jobs->IsEngineerInUse(engineer));
}

int EngineersController::GetAvaiableEngineer() const {
    int best = -1;
    for (int i = 0; i < int(engineersData.size()); ++i)
        if (IsFree(i) && (best < 0 || engineersData[size_t(i)].level > engineersData[size_t(best)].level)) best = i;
    return best;
}

void EngineersController::LevelUpEngineer(int index, int gemsNeeded) {
    if (index < 0 || index >= int(engineersData.size())) return;
    EngineerData& engineer = engineersData[size_t(index)];
    ++engineer.level;
    if (auto analytics = AnalyticsController::Instance())
        analytics->TrackEngineerUpgradeEvent(engineer.engineerName, engineer.level - 1, gemsNeeded);
    SaveData();
    if (auto panel = CastlePanel::Instance()) panel->UpdateEngineersData();
    if (auto jobs = TimedCastleBuildingController::Instance()) jobs->EngineerLeveledUp(index);
}

int EngineersController::GetGemsNeededToUpgrade(int engineerLevel) const {
    return gemsToUpgrade[size_t(std::clamp(engineerLevel, 0, int(gemsToUpgrade.size()) - 1))];
}

float EngineersController::GetBuildSpeed(int engineerLevel) const {
    return buildSpeedsPerLevel[size_t(std::clamp(engineerLevel, 0, int(buildSpeedsPerLevel.size()) - 1))];
}

// Their figures.

Vec2 EngineersController::CastleBounds() const {
    const Vec2 reach = castleManager ? castleManager->GetMinMaxX() : Vec2{};
    return reach.x <= reach.y ? reach : Vec2{};
}

void EngineersController::SpawnEngineers() {
    auto jobs = TimedCastleBuildingController::Instance();
    if (!jobs || !jobs->abActive) return;
    std::vector<float> usedPlaces;
    for (int i = 0; i < int(engineersData.size()); ++i) {
        if (!engineersData[size_t(i)].unlocked) continue;
        if (jobs->IsEngineerInUse(i))
            SendToWork(i);
        else
            LetGo(i, usedPlaces);
    }
}

void EngineersController::SendToWork(int engineer) {
    auto editor = CastleBuildingController::Instance();
    if (!editor || !editor->castleMaker || !castleHolder) return;
    const Vec2 cell = TimedCastleBuildingController::Instance()->GetEngineerBuildPosition(engineer);
    const Vec3 place = castleHolder->transform.ToWorld({editor->castleMaker->GridToLocalX(cell.x), cell.y, 0});
    auto figure = GetEngineerWithIndex(engineer);
    if (!figure) figure = MakeFigure(engineer, place.XY());
    if (figure) figure->Get<EngineerManager>()->SetBuilding(true, place, false);
}

void EngineersController::LetGo(int engineer, std::vector<float>& usedPlaces) {
    if (auto figure = GetEngineerWithIndex(engineer))
        return figure->Get<EngineerManager>()->SetBuilding(false, {}, false);
    const Vec2 castle = CastleBounds();
    const auto isTooClose = [&](float x) {
        return std::any_of(usedPlaces.begin(), usedPlaces.end(),
                           [&](float used) { return std::abs(used - x) < distanceBetween; });
    };
    // There is room for everybody, but chance need not find it.
    float x = 0;
    for (int tries = 0; tries < 100; ++tries) {
        x = Random::ForTheEye().Range(castle.x - strollingRoom, castle.y + strollingRoom);
        if (!isTooClose(x)) break;
    }
    usedPlaces.push_back(x);
    auto figure = MakeFigure(engineer, {x, engineerYPosition});
    if (figure && holdIdleEngineersAtBorder) HoldAtBorder(figure, castle);
}

Ref<SceneObject> EngineersController::MakeFigure(int engineer, Vec2 position) {
    if (engineer >= int(engineerPrefabs.size())) return nullptr;
    auto figure = Instantiate(engineerPrefabs[size_t(engineer)], Vec3(position));
    auto manager = figure->Get<EngineerManager>();
    manager->Init(engineer);
    manager->SetBounds(CastleBounds());
    spawnedEngineers.push_back(figure);
    return figure;
}

void EngineersController::DestroyEngineers() {
    for (auto figure = spawnedEngineers.rbegin(); figure != spawnedEngineers.rend(); ++figure)
        if (*figure) Destroy(*figure);
    spawnedEngineers.clear();
}

Ref<SceneObject> EngineersController::GetEngineerWithIndex(int index) const {
    for (const auto& figure : spawnedEngineers)
        if (figure && figure->Get<EngineerManager>()->index == index) return figure;
    return nullptr;
}

bool EngineersController::CheckIfTargetPositionIsTooClose(Vec2 position) const {
    return std::any_of(spawnedEngineers.begin(), spawnedEngineers.end(), [&](const auto& figure) {
        return Distance(figure->template Get<EngineerManager>()->targetPosition, position) < 2;
    });
}

// Beside the castle, out of the way.

void EngineersController::HoldIdleEngineersAtBorder(bool hold) {
    holdIdleEngineersAtBorder = hold;
    const Vec2 castle = CastleBounds();
    for (const auto& figure : spawnedEngineers) {
        auto engineer = figure->Get<EngineerManager>();
        if (engineer->IsBuilding()) continue;
        if (hold)
            HoldAtBorder(figure, castle);
        else
            engineer->SetHoldAtBorder(false, 0);
    }
}

void EngineersController::HoldAtBorder(const Ref<SceneObject>& figure, Vec2 castle) {
    const float x = figure->transform.Position().x;
    const bool isLeft = std::abs(x - castle.x) < std::abs(x - castle.y);
    const float start = isLeft ? castle.x - 3 : castle.y + 3, step = isLeft ? -1.25f : 1.25f;
    float spot = start;
    for (int i = 0; i < spotsAtBorder; ++i) {
        if (IsBorderSpotOccupied(start + step * float(i), castle, 1, figure)) continue;
        spot = start + step * float(i);
        break;
    }
    figure->Get<EngineerManager>()->SetHoldAtBorder(true, spot);
}

bool EngineersController::IsBorderSpotOccupied(float x, Vec2 castle, float minSeparation,
                                               const Ref<SceneObject>& ignore) const {
    return std::any_of(spawnedEngineers.begin(), spawnedEngineers.end(), [&](const auto& figure) {
        auto other = figure->template Get<EngineerManager>();
        if (figure == ignore || other->IsBuilding()) return false;
        const float theirs = other->targetPosition.x;
        return (theirs <= castle.x - 2 || theirs >= castle.y + 2) && std::abs(theirs - x) < minSeparation;
    });
}

// Who they are.

const EngineerData& EngineersController::GetEngineerData(int index) const { return Wrapped(engineersData, index); }
const EngineerVisualData& EngineersController::GetEngineerVisualData(int index) const {
    return Wrapped(engineersVisualData, index);
}
int EngineersController::GetEngineerIndex(const EngineerData& ed) const {
    for (size_t i = 0; i < engineersData.size(); ++i)
        if (&engineersData[i] == &ed) return int(i);
    return -1;
}
const EngineerData* EngineersController::GetEngineerData(const std::string& engineerName) const {
    return Find(engineersData, [&](const auto& engineer) { return engineer.engineerName == engineerName; });
}
const EngineerVisualData* EngineersController::GetEngineerVisualData(const std::string& engineerName) const {
    return Find(engineersVisualData, [&](const auto& engineer) { return engineer.engineerName == engineerName; });
}
const EngineerData* EngineersController::GetEngineerThatUnlocksAtArenaIndex(int arenaIndex) const {
    return Find(engineersData, [&](const auto& engineer) { return engineer.unlockAtArena == arenaIndex; });
}
