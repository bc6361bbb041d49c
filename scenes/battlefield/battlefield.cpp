#include "scenes/battlefield/battlefield.h"

#include "engine/data/assets.h"
#include "field/battlefield/backdrop_renderers.h"
#include "field/battlefield/curve_ground.h"
#include "field/battlefield/decal_spawner.h"
#include "field/battlefield/explosion_decal.h"
#include "field/battlefield/map_controller.h"
#include "field/battlefield/map_data.h"
#include "field/battlefield/moving_level.h"
#include "field/battlefield/parallax_background_controller.h"
#include "field/battlefield/parallax_background_material_driver.h"
#include "field/battlefield/parallax_resolution_scaler.h"
#include "field/battlefield/tobrin_procedural_terrain.h"
#include "field/battlefield/water_level_terrain_gen.h"
#include "scenes/battlefield/arenas.h"
#include "scenes/battlefield/battle_effects.h"
#include "scenes/battlefield/sheets.h"

namespace {

constexpr int groundEnd = 130;  // of a battle map, to both sides
constexpr float menuGroundY = -4.8f;
constexpr float castleDistance = 15;  // from the middle
constexpr float waterLine = 1.2f;

Ref<SceneObject> AddPoint(const char* name, Ref<SceneObject> parent, Vec2 place) {
    auto point = SceneObject::Create(name, parent);
    point->transform.SetLocalPosition(place);
    return point;
}

Ref<SplineShape> AddShape(const char* name, Ref<SceneObject> map, int sheet, const char* shader) {
    auto shape = SceneObject::Create(name, map)->Add<SplineShape>();
    shape->sortingLayer = sheet;
    shape->material = Material::Of(shader);
    shape->floor = -60;
    shape->Object()->layer = Layers::Ground;
    return shape;
}

struct Ground {
    Ref<SplineShape> line, earth;
};

Ground AddGround(Ref<SceneObject> map) {
    Ground ground{AddShape("Ground", map, Sheets::Grass, "Battlefield/Ground"),
                  AddShape("Earth", map, Sheets::Earth, "Battlefield/Earth")};
    ground.line->Object()->tag = "Terrain";
    ground.line->Object()->Add<SplineCollider>();
    ground.line->profile.earth = Color::Clear();  // the body below brings it
    return ground;
}

Ref<SceneObject> AddCraterTemplate() {
    auto crater = SceneObject::CreateTemplate("Crater");
    auto picture = crater->Add<SpriteRenderer>();
    picture->sortingLayer = Sheets::Craters;
    auto look = crater->Add<ExplosionDecal>();
    look->sr = picture;
    for (const char* name : {"battlefield/crater_1", "battlefield/crater_2", "battlefield/crater_3"})
        look->explosionDecals.push_back(Sprite::Find(name));
    return crater;
}

// They run from the edge of the grass into the earth.
Ref<DecalSpawner> AddCracks(const Ref<SceneObject>& map) {
    auto crack = SceneObject::CreateTemplate("Crack");
    auto picture = crack->Add<SpriteRenderer>();
    picture->sortingLayer = Sheets::Grass;
    picture->order = 3;
    picture->SetColor(Color::White().WithAlpha(0.7f));
    auto look = crack->Add<ExplosionDecal>();
    look->sr = picture;
    for (const char* name : {"battlefield/crack_1", "battlefield/crack_2", "battlefield/crack_3"})
        look->explosionDecals.push_back(Sprite::Find(name));
    auto cracks = SceneObject::Create("Cracks", map)->Add<DecalSpawner>();
    cracks->crackPrefab = crack;
    cracks->crackParent = cracks->Object();
    return cracks;
}

template <class Generator>
Ref<Generator> AddGenerator(Ref<SceneObject> map, Ref<SceneObject> crater) {
    Ground ground = AddGround(map);
    auto generator = map->Add<Generator>();
    generator->spriteShape = ground.line;
    generator->bottomSpriteShape = ground.earth;
    generator->minX = -groundEnd;
    generator->maxX = groundEnd;
    generator->explosionDecals = {crater};
    generator->explosionDecalsHolder = SceneObject::Create("Craters", map);
    generator->cracks = AddCracks(map);
    generator->craterWalls = SceneObject::Create("Crater walls", map)->Add<MeshRenderer>();
    generator->craterWalls->material = Material::Of("Battlefield/Earth");
    generator->craterWalls->sortingLayer = Sheets::CraterWalls;
    return generator;
}

Ref<MapData> AddPlaces(Ref<SceneObject> map, float distance) {
    auto data = map->Add<MapData>();
    data->castleSpawnPoints = {AddPoint("Player castle", map, {-distance, 0}),
                               AddPoint("Enemy castle", map, {distance, 0})};
    data->powerUpPoints = {AddPoint("Power-up", map, {0, 0}), AddPoint("High power-up", map, {0, 8})};
    data->middleTowerPoint = AddPoint("Tower point", map, {0, 0});
    return data;
}

Ref<SceneObject> AddHills(const char* name, Ref<SceneObject> crater, float hillSize, bool hasTower) {
    auto map = SceneObject::Create(name);
    auto hills = AddGenerator<TobrinProceduralTerrain>(map, crater);
    AddPlaces(map, castleDistance);
    hills->hillSize = hillSize;
    hills->perlinNoiseScale = 0.087f;  // long slopes, on which castles needn't lean much
    hills->castleGround = {4, 17};
    if (hasTower) {
        hills->towerBounds = {AddPoint("Plateau begin", map, {-4, 0}), AddPoint("Plateau end", map, {4, 0})};
        hills->towerObj = AddPoint("Middle tower", map, {});
    }
    AddPoint("Scenery place", map, {});
    map->SetActive(false);
    return map;
}

// Where the first battle is fought. It is always the same ground: on others, who pulls like the hand that teaches it
// may shoot over the enemy's castle for ever.
Ref<SceneObject> AddMeadow(Ref<SceneObject> crater) {
    auto map = AddHills("Meadow", crater, 4, false);
    auto hills = map->Get<TobrinProceduralTerrain>();
    hills->useRandomSeed = false;
    hills->seed = 19;
    hills->castleGround = {};
    return map;
}

// How the land runs, and the seeds with which it is good to fight on.
struct CurveGroundLook {
    int octaves = 1, keys = 32;
    float frequency = 1, height = 1, persistence = 0.5f, lacunarity = 2;
    std::vector<int> seeds;
    static void Fields(auto& field) {
        field("octaves", &CurveGroundLook::octaves)("keys", &CurveGroundLook::keys);
        field("frequency", &CurveGroundLook::frequency)("height", &CurveGroundLook::height);
        field("persistence", &CurveGroundLook::persistence)("lacunarity", &CurveGroundLook::lacunarity);
        field("seeds", &CurveGroundLook::seeds);
    }
};

// The player's castle stands in the first half of the land, so its middle lies behind that of the field.
void AddCurve(CurveGround& ground, Ref<MapData> places) {
    constexpr float middle = -12;
    for (Renderer* part :
         std::initializer_list<Renderer*>{&*ground.spriteShape, &*ground.bottomSpriteShape, &*ground.craterWalls})
        part->Place().SetLocalPosition({middle, 0});
    ground.bottomSpriteShape->top = 3;

    auto curve = ground.spriteShape->Object()->Add<CurveTweaker>();
    curve->groundController = ground.bottomSpriteShape;
    curve->mapData = places;
    curve->totalLength = 2 * groundEnd;
    curve->groundDepth = 40;
    curve->minDistanceFromStart = groundEnd - 8;
    curve->minCastleDistance = 2 * castleDistance - 3;
    curve->maxCastleDistance = 2 * castleDistance + 3;

    auto look = Assets<CurveGroundLook>::Load("config/curve_ground");
    if (!look) return;
    auto generator = ground.spriteShape->Object()->Add<ProceduralTerrainGeneration>();
    generator->octaves = look->octaves;
    generator->keyFrames = look->keys;
    generator->baseFrequency = look->frequency;
    generator->baseAmplitude = look->height;
    generator->persistence = look->persistence;
    generator->lacunarity = look->lacunarity;
    generator->savedSeeds = look->seeds;
    generator->useSavedSeeds = true;
}

Ref<SceneObject> AddCurves(Ref<SceneObject> crater) {
    auto map = SceneObject::Create("Curves");
    map->SetActive(false);
    auto ground = AddGenerator<CurveGround>(map, crater);
    AddCurve(*ground, AddPlaces(map, castleDistance));
    AddPoint("Scenery place", map, {});
    return map;
}

Ref<SceneObject> AddIslands(Ref<SceneObject> crater, std::shared_ptr<Material> waterLook) {
    auto map = SceneObject::Create("Islands");
    auto islands = AddGenerator<WaterLevelTerrainGen>(map, crater);
    islands->mapData = AddPlaces(map, castleDistance);
    islands->islandWidth = islands->opponentIslandWidth = 22;
    islands->islandMaxHeight = islands->opponentIslandMaxHeight = 5;
    islands->flatTop = 0.55f;
    islands->islandCurve = Curve::Through({{0, 0}, {0.2f, 0.7f}, {0.5f, 1}, {0.8f, 0.7f}, {1, 0}});
    islands->oceanBottomHeight = -7;
    islands->noiseSize = 0.8f;
    islands->shoreY = waterLine;

    constexpr Vec2 size{float(2 * groundEnd), 30};
    auto water = AddPoint("Water", map, {0, waterLine - size.y / 2})->Add<SpriteRenderer>();
    water->SetSprite(Sprite::Of(Texture::White()));
    water->SetMode(SpriteRenderer::Mode::Sliced, size);
    water->material = waterLook;
    waterLook->SetFloat("_Height", size.y);
    water->sortingLayer = Sheets::Water;
    AddPoint("Scenery place", map, {});
    map->SetActive(false);
    return map;
}

// Flat ground below the castle of the menu. The one that rolls in begins at its left end.
Ref<SceneObject> AddMenuMap(const char* name, float left, float right) {
    auto map = SceneObject::Create(name);
    Ground ground = AddGround(map);
    for (float x = left; x <= right; x += 4) {
        float y = menuGroundY - 0.12f * (1 - std::cos(x * 0.5f));
        ground.line->line.Add({Vec2{x, y}});
        ground.earth->line.Add({Vec2{x, y - 0.25f}});
    }
    for (const auto& shape : {ground.line, ground.earth}) {
        for (int i = 0; i < shape->line.Count(); ++i) shape->line.Smooth(i);
        shape->Refresh();
    }
    AddPoint("Scenery place", map, {0, menuGroundY - 0.6f});
    return map;
}

// Where one arena ends and the next begins. Its foot hides where the two grounds meet.
void AddBorderStone(const Ref<SceneObject>& nextMap) {
    auto stone = SceneObject::Create("Border stone", nextMap);
    stone->transform.SetLocalPosition({0, menuGroundY});
    auto picture = stone->Add<SpriteRenderer>();
    picture->SetSprite(Sprite::Find("battlefield/border_stone"));
    picture->sortingLayer = Sheets::Grass;
    picture->order = 4;
}

Ref<ParallaxBackgroundController> AddBackground(const char* name, int order) {
    auto object = SceneObject::Create(name);
    object->SetActive(false);
    object->layer = Layers::Background;
    auto sky = object->Add<BackdropSky>();
    sky->sortingLayer = Sheets::Background;
    sky->order = order;
    for (int i = 0; i < ArenaBackgroundSO::MostLayers; ++i) {
        auto layer = SceneObject::Create("Layer", object)->Add<BackdropLayer>();
        layer->Object()->layer = Layers::Background;
        layer->slot = size_t(i);
        layer->material = Material::Of("Battlefield/Layer");
        layer->sortingLayer = Sheets::Background;
        layer->order = order + 1 + i;
    }
    object->Add<ParallaxBackgroundMaterialDriver>();
    auto background = object->Add<ParallaxBackgroundController>();
    background->spriteRenderer = sky;
    return background;
}

// Slow computers draw what is far away with fewer pixels.
void AddBackgroundCamera() {
    auto camera = SceneObject::Create("Background camera")->Add<Camera>();
    camera->SetEnabled(false);
    camera->Object()->Add<ParallaxResolutionScaler>();
}

Ref<SceneObject> AddMovingGround() {
    auto rig = SceneObject::Create("Moving ground");
    rig->SetActive(false);
    auto level = rig->Add<MovingLevel>();
    auto paint = [](SceneObject& object, const char* picture, int order) {
        auto renderer = object.Add<SpriteRenderer>();
        renderer->SetSprite(Sprite::Find(picture));
        renderer->sortingLayer = Sheets::Grass;
        renderer->order = order;
        return renderer;
    };
    level->movingGearGO = SceneObject::CreateTemplate("Gear");
    level->movingGearGO->Add<MovingLevelGear>();
    paint(*level->movingGearGO, "battlefield/gear", 4);
    level->movingPlatformGO = SceneObject::CreateTemplate("Platform");
    level->movingPlatformGO->layer = Layers::Ground;
    level->movingPlatformGO->tag = "Terrain";
    level->movingPlatformGO->Add<BoxCollider>();
    auto platform = level->movingPlatformGO->Add<MovingLevelPlatform>();
    platform->spriteRenderer = paint(*level->movingPlatformGO, "battlefield/platform", 2);
    auto turf = SceneObject::Create("Turf", level->movingPlatformGO);
    platform->turf = paint(*turf, "battlefield/platform_turf", 3);
    return rig;
}

}  // namespace

void AddBattlefield(Ref<SceneObject> controllers) {
    AddBattleEffects();
    auto maps = controllers->GetInChildren<MapController>(SceneObject::Inactive::Included);
    auto crater = AddCraterTemplate();
    maps->waterMaterial = Material::Of("Battlefield/Water");
    maps->maps = {AddMenuMap("Menu ground", -60, 60), AddHills("Hills", crater, 8, true), AddMeadow(crater),
                  AddIslands(crater, maps->waterMaterial), AddCurves(crater)};
    maps->arenaSwitchMap = AddMenuMap("Next menu ground", 0, 120);
    AddBorderStone(maps->arenaSwitchMap);
    maps->arenaSwitchMap->SetActive(false);
    maps->movingLevel = AddMovingGround();
    maps->leftBound = AddPoint("Left bound", nullptr, {-45, 0});
    maps->rightBound = AddPoint("Right bound", nullptr, {45, 0});
    maps->propsParent = SceneObject::Create("Props");
    maps->currentArenaBackground = AddBackground("Background", 0);
    maps->transitionArenaBackground = AddBackground("Next background", 20);
    AddBackgroundCamera();
    AddArenaLooks(*maps);
}
