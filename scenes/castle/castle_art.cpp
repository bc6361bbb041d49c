#include "scenes/castle/castle_art.h"

#include "engine/draw/renderers.h"
#include "field/battle/roster/spawn_point.h"
#include "field/castle/castle_build_elements.h"
#include "field/castle/castle_building_blocks.h"
#include "field/castle/room_decor.h"
#include "field/combat/units/unit_platform.h"

namespace {

constexpr int levels = 8;

// Behind the walls; units stand between the furniture and the walls.
constexpr int tileOrder = -7;
constexpr int furnitureOrder = -5;
constexpr int unitOrder = -3;

constexpr float floorHeight = -0.22f;  // just above the base of the castle

std::shared_ptr<const Sprite> Find(const std::string& name) { return Sprite::Find("castle/" + name); }

CastleBuildElements::Pictures OfAllLevels(const std::string& name) {
    CastleBuildElements::Pictures pictures;
    for (int level = 1; level <= levels; ++level) pictures.push_back(Find(name + "_" + std::to_string(level)));
    return pictures;
}

Ref<SpriteRenderer> AddPicture(const Ref<SceneObject>& parent, const std::string& name, const std::string& picture,
                               Vec2 position, int order) {
    auto renderer = SceneObject::Create(name, parent)->Add<SpriteRenderer>();
    renderer->Place().SetLocalPosition(position);
    renderer->SetSprite(Find(picture));
    renderer->order = order;
    return renderer;
}

// The stand stays level while the castle leans, and the cog below it shows how much that is.
void AddSpawnPoint(const Ref<SceneObject>& room) {
    auto place = SceneObject::Create("SPAWN POINT", room);
    place->transform.SetLocalPosition({0, floorHeight, 0});
    place->Add<SpawnPoint>();
    place->Add<SortingGroup>()->order = unitOrder;
    auto stand = AddPicture(place, "Stand", "room_stand", {0, -0.05f}, -1)->Object()->Add<UnitPlatform>();
    auto cog = SceneObject::Create("Cog", stand->Object())->Add<SpriteRenderer>();
    cog->SetSprite(Sprite::Find("locomotion/cog"));
    cog->order = -2;
    cog->Place().SetLocalPosition({0, -0.1f});
    cog->Place().SetLocalScale({0.28f, 0.28f, 1});
    stand->gear = cog->Object();
}

// Sixteen tiles and the place of one unit.
Ref<SceneObject> MakeRoom() {
    auto room = SceneObject::CreateTemplate("Room");
    for (float y : {-0.375f, -0.125f, 0.125f, 0.375f})
        for (float x : {-0.375f, -0.125f, 0.125f, 0.375f}) AddPicture(room, "Tile", "room_full", {x, y}, tileOrder);
    auto decor = room->Add<RoomDecor>();
    decor->hangingWall = AddPicture(room, "IGNORE Hanging wall", "room_hanging", {}, tileOrder + 1)->Object();
    decor->niche = AddPicture(room, "IGNORE Niche", "room_niche", {0, floorHeight + 0.325f}, furnitureOrder);
    decor->colors = {Color::Hex(0xF6D7A8), Color::Hex(0xF2B9A4), Color::Hex(0xC6DDAE), Color::Hex(0xB4CDEB)};
    for (const char* thing : {"room_lamp", "room_picture", "room_shelf", "room_lamp", "room_shield"})
        decor->things.push_back(AddPicture(room, "IGNORE Thing", thing, {0, 0.27f}, furnitureOrder + 1)->Object());
    AddSpawnPoint(room);
    return room;
}

}  // namespace

void AddCastleArt(CastleBuildElements& elements) {
    using enum AttachDirection;
    elements.elements = {
        {OfAllLevels("wall_up_down"), WallType::wall, {up, down}},
        {OfAllLevels("wall_left_up_down"), WallType::wall, {left, up, down}},
        {OfAllLevels("wall_right_up_down"), WallType::wall, {right, up, down}},
        {OfAllLevels("wall_left_right_up_down"), WallType::wall, {left, right, up, down}},
        {OfAllLevels("wall_right_up"), WallType::wall, {right, up}},  // hang beside the castle
        {OfAllLevels("wall_left_up"), WallType::wall, {left, up}},
        {OfAllLevels("topper_down"), WallType::topper, {down}},
        {OfAllLevels("topper_left_down"), WallType::topper, {left, down}},
        {OfAllLevels("topper_right_down"), WallType::topper, {right, down}},
        {OfAllLevels("topper_left_right_down"), WallType::topper, {left, right, down}},
    };
    elements.roofs = OfAllLevels("roof_cold");
    elements.roofsEnemy = OfAllLevels("roof_warm");
    elements.towers = OfAllLevels("tower");
    elements.window = OfAllLevels("window");
    elements.smallWindow = OfAllLevels("small_window");
    elements.specialToppers = OfAllLevels("roof_topper");
    elements.wallDecor = OfAllLevels("wall_decor");
    elements.door = Find("door");
    elements.scafolding = Find("scaffolding");
}

void AddCastleArt(CastleBuildingBlocks& blocks) {
    using enum InteriorTiles::InteriorPieces;
    blocks.leftBottom = Find("base_left");
    blocks.leftBottomSpecial = Find("base_left_special");
    blocks.centerBottom = Find("base_center");
    blocks.rightBottom = Find("base_right");
    blocks.rightBottomSpecial = Find("base_right_special");
    blocks.freezeLeft = Find("frost_left");
    blocks.freezeMiddle = Find("frost_middle");
    blocks.freezeRight = Find("frost_right");
    blocks.fullInterior = MakeRoom();
    blocks.interiorSprites = {
        {full, Find("room_full")},
        {left, Find("room_left")},
        {right, Find("room_right")},
        {top, Find("room_top")},
        {bottom, Find("room_bottom")},
        {topLeftEC, Find("room_top_left")},
        {topLeftC, Find("room_top_left")},
        {topRightEC, Find("room_top_right")},
        {topRightC, Find("room_top_right")},
        {bottomLeftEC, Find("room_bottom_left")},
        {bottomLeftC, Find("room_bottom_left")},
        {bottomRightEC, Find("room_bottom_right")},
        {bottomRightC, Find("room_bottom_right")},
    };
}
