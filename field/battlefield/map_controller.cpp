#include "field/battlefield/map_controller.h"

#include "core/game_settings.h"
#include "core/localization/localization.h"
#include "core/save/save_controller.h"
#include "engine/math/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/circle_collider.h"
#include "engine/physics/physics.h"
#include "field/battlefield/curve_ground.h"
#include "field/battlefield/map_data.h"
#include "field/battlefield/moving_level.h"
#include "field/battlefield/parallax_background_controller.h"
#include "field/battlefield/prop.h"
#include "field/battlefield/tobrin_procedural_terrain.h"
#include "field/battlefield/unit_recording_override_controller.h"
#include "field/battlefield/water_level_terrain_gen.h"
#include "player/arenas/arena_progression_controller.h"
#include "player/lessons/tutorial_controller.h"

namespace {

constexpr const char* canSpawnSpecialLevel = "CanSpawnSpecialLevel";
constexpr const char* previousSpecialIndex = "PreviousSpecialIndex";
constexpr const char* previousMapArenaIndex = "PreviousMapArenaIndex";

// What a film of the game is recorded on; none usually.
const UROArena* Recording() {
    auto recording = UnitRecordingOverrideController::Instance();
    return recording && recording->Inited ? &recording->URO_ARENA : nullptr;
}

SaveController& Save() { return *SaveController::Instance(); }

}  // namespace

Ref<SceneObject> MapController::ActiveMap() const {
    return mapIndex >= 0 && mapIndex < int(maps.size()) ? maps[size_t(mapIndex)] : nullptr;
}

void MapController::InitMap() {
    float hillFactor = mapIndex == ChosenPerMatch || DEBUG_FORCE_SPECIAL_MAP ? ChooseMap() : 1;
    if (const UROArena* recording = Recording()) mapIndex = recording->GetMapIndex();
    SetSpecialMapData();
    for (const Ref<SceneObject>& map : maps) {
        map->SetActive(map == ActiveMap());
        if (!map->IsActive()) continue;
        if (auto hills = map->Get<TobrinProceduralTerrain>()) hills->GenerateTerrain(hillFactor, isTowerLevel);
        if (auto islands = map->GetInChildren<WaterLevelTerrainGen>()) islands->GenerateTerrain(1);
        if (auto curves = map->Get<CurveGround>()) curves->GenerateTerrain();
    }
    for (const Ref<SceneObject>& powerUp : powerUps) powerUp->SetActive(false);
}

float MapController::ChooseMap() {
    mapIndex = Hills;
    const bool isSpecial = RollsForSpecialLevel();
    float hillFactor = isSpecial ? ChooseSpecialLevel() : 1;
    if (!isSpecial && IsCurveGroundDrawn()) mapIndex = Curves;
    if (auto tutorial = TutorialController::Instance()) {
        if (tutorial->IsStaged(StagedBattle::Aiming)) mapIndex = Tutorial;
        if (tutorial->IsStaged(StagedBattle::ChoosingUnits)) hillFactor = 0.3f;
    }
    return hillFactor;
}

bool MapController::IsCurveGroundDrawn() const {
    const auto arena = size_t(CurrentArena());
    const float chance = arena < arenaMapProps.size() ? arenaMapProps[arena].curveGroundChance : 0;
    return chance > 0 && Random::Value() < chance;
}

// After a special level, the next match is a usual one. Each match from then on may be special again.
bool MapController::RollsForSpecialLevel() {
    bool isAllowed = Save().Load(canSpawnSpecialLevel, false, true) && Ravelok::ArenaConfig::GetConfig()->specialLevels;
    if (!isAllowed && !DEBUG_FORCE_SPECIAL_MAP) {
        Save().Save(canSpawnSpecialLevel, false, true);
        return false;
    }
    int arena = CurrentArena();
    float chance = Remap(float(std::clamp(arena, 1, 5)), 1, 5, 15, 35);
    if (arena >= 1 && chance >= float(Random::Range(0, 100))) {
        Save().Save(canSpawnSpecialLevel, false, false);
        return true;
    }
    return DEBUG_FORCE_SPECIAL_MAP;
}

// Never the same kind twice in a row.
float MapController::ChooseSpecialLevel() {
    int previous = Save().Load(previousSpecialIndex, false, -1), kind;
    do kind = Random::Range(0, 3);
    while (kind == previous);
    Save().Save(previousSpecialIndex, false, kind);
    isWaterArena |= kind == 0;
    isMovingLevel |= kind == 1;
    isTowerLevel |= kind == 2;
    if (kind == 0) mapIndex = Water;
    return kind == 0 ? 1 : 0.6f;
}

void MapController::SetSpecialMapData() {
    const char* key = isTowerLevel    ? "gameMode_tower"
                      : isWaterArena  ? "gameMode_islands"
                      : isMovingLevel ? "gameMode_movers"
                                      : nullptr;
    std::string name = key ? Quillon::Distribution::Localization::GetTranslation(key) : "";
    onModeChosen(key != nullptr, name);
}

void MapController::SetProps(int arenaIndex) {
    Ref<SceneObject> map = ActiveMap();
    int index = ChooseDressing(arenaIndex);
    if (const UROArena* recording = Recording()) index = recording->GetArenaIndex();
    const ArenaMapsData& dressing = arenaMapProps.at(size_t(index));

    float baseY = 0;
    if (auto ground = map->Get<CrateredGround>()) baseY = ground->lowestY;
    if (auto islands = map->Get<WaterLevelTerrainGen>()) {
        baseY = islands->shoreY;  // all that is far away rises from the sea, not from its bottom
        if (waterMaterial && dressing.waterColor.size() >= 2) {
            waterMaterial->SetColor("_Color", dressing.waterColor[0]);
            waterMaterial->SetColor("_TopColor", dressing.waterColor[1]);
        }
    }
    ShowBackground(index, true, baseY);
    if (Ravelok::ArenaConfig::GetConfig()->extraPowerUps && CurrentArena() != 0)
        rightBound->transform.SetPosition(rightBound->transform.Position() + Vec3(25, 0));
    Vec3 place = map->Child(map->ChildCount() - 1)->transform.Position();
    ShowBackdrop(index, baseY != 0 ? Vec3(place.x, baseY) : place);
    if (dressing.background) StandOnGround(*dressing.background);
    if (arenaSwitchMap) arenaSwitchMap->SetActive(false);
    Dress(map, dressing);
    ScatterProps(index);
    // The weather of an own arena has come along from the menu.
    if (auto weather = EnviromentalEffectsController::Instance(); weather && index != arenaIndex)
        weather->PlayEnviromentalEffect(dressing.enviromentalEffect);
    if (!isMovingLevel || !movingLevel) return;
    if (auto ground = movingLevel->Get<MovingLevel>()) ground->grass = dressing.ssProfile.bands.back().color;
    movingLevel->SetActive(true);
}

// Arenas beyond the last one with a dressing of its own borrow another each time.
int MapController::ChooseDressing(int arenaIndex) {
    const int own = int(arenaMapProps.size());
    if (arenaIndex < own) return arenaIndex;
    int previous = Save().Load(previousMapArenaIndex, false, own - 1), drawn;
    do drawn = Random::Range(0, own);
    while (drawn == previous && own > 1);
    Save().Save(previousMapArenaIndex, false, drawn);
    return drawn;
}

bool MapController::HasBackground(int arena) const {
    return arena >= 0 && arena < int(arenaBackgrounds.size()) && arenaBackgrounds[size_t(arena)];
}

void MapController::ShowBackground(int dressing, bool isBattle, float baseY) {
    if (!currentArenaBackground || !HasBackground(dressing)) return;
    currentArenaBackground->ApplyBackground(arenaBackgrounds[size_t(dressing)], isBattle);
    currentArenaBackground->Object()->SetActive(true);
    currentArenaBackground->SetBaseY(baseY);
}

void MapController::ShowBackdrop(int dressing, Vec3 place) {
    for (const ArenaMapsData& other : arenaMapProps)
        if (other.background) other.background->SetActive(false);
    Ref<SceneObject> backdrop = arenaMapProps.at(size_t(dressing)).background;
    if (!backdrop) return;
    backdrop->transform.SetPosition(place);
    backdrop->SetActive(true);
    SetChildrenAlpha(backdrop, 1, true);
}

// None of what stands behind the hills is buried in them, nor floats at its lower side or above a dip. Over the sea it
// stands on the water.
void MapController::StandOnGround(const SceneObject& backdrop) const {
    for (const Ref<SceneObject>& piece : backdrop.Children()) {
        const float x = piece->transform.Position().x, halfFoot = 0.6f * piece->transform.LocalScale().x;
        float left = 0, middle = 0, right = 0;
        if (TryGetTerrainYAtX(x - halfFoot, left) && TryGetTerrainYAtX(x, middle) &&
            TryGetTerrainYAtX(x + halfFoot, right))
            piece->transform.SetPosition(
                {x, std::max(backdrop.transform.Position().y, std::min({left, middle, right}))});
    }
}

// The line brings its grass, the body below it the earth.
void MapController::Dress(Ref<SceneObject> map, const ArenaMapsData& dressing) {
    if (auto line = map->Child(0)->Get<SplineShape>()) {
        line->profile = dressing.ssProfile;
        line->RebuildShape();
    }
    if (auto body = map->Child(1)->Get<SplineShape>()) {
        body->profile.earth = dressing.bgColor;
        body->RebuildShape();
    }
}

void MapController::ScatterProps(int index) {
    const ArenaMapsData& dressing = arenaMapProps.at(size_t(index));
    auto data = ActiveMap()->Get<MapData>();
    if (dressing.props.empty() || !data || data->powerUpPoints.empty()) return;
    float powerUpX = data->powerUpPoints[0]->transform.Position().x;
    for (float x = -120; x <= 120;) {
        x += Random::Range(1.f, 2.5f);
        if (Random::Range(0, 8) == 0) x += Random::Range(1.5f, 2.5f);
        if (index == 0 || std::abs(x - powerUpX) >= 2) PlaceProp(dressing, x);
    }
}

void MapController::PlaceProp(const ArenaMapsData& dressing, float x) {
    auto ground = Physics::Ray({x, 10}, {0, -1}, Physics::Unlimited, layerMask);
    if (!ground || ground->collider->Object()->tag == "Obstacle") return;
    Ref<SceneObject> original = GetRandom(dressing.props);
    auto prop = Instantiate(original, ground->point - Vec2(0, 0.1f), {}, propsParent);
    prop->tag = "Prop";
    prop->layer = Layers::Props;
    prop->Add<CircleCollider>();
    prop->Add<Prop>();
    prop->transform.SetLocalScale(prop->transform.LocalScale() * Random::Range(1.f, 1.5f));
    prop->transform.SetUp(Vec2(ground->normal.x * 0.5f, ground->normal.y).Normalized());
}

bool MapController::TryGetTerrainYAtX(float x, float& y) const {
    y = 0;
    for (const Physics::Hit& hit : Physics::RayAll({x, 50}, {0, -1}, Physics::Unlimited, layerMask)) {
        if (!hit.collider || hit.collider->Object()->tag == "Obstacle") continue;
        y = hit.point.y;
        return true;
    }
    return false;
}

Routine MapController::DisableColldiersAtStart(Ref<SceneObject> powerup) {
    auto colliders = powerup->GetAllInChildren<Collider>(SceneObject::Inactive::Included);
    for (const auto& collider : colliders) collider->SetEnabled(false);
    co_await Seconds(1);
    for (const auto& collider : colliders)
        if (collider) collider->SetEnabled(true);
}
