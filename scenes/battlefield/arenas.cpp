#include "scenes/battlefield/arenas.h"

#include "core/known_things.h"
#include "engine/base/format.h"
#include "engine/data/assets.h"
#include "engine/draw/material.h"
#include "engine/draw/renderers.h"
#include "field/battlefield/arena_background.h"
#include "field/battlefield/sdf_sprite_generator.h"
#include "player/arenas/arena_database.h"
#include "scenes/battlefield/sheets.h"

namespace {

// The colours of the ground, from its surface down.
struct Ground {
    Color grass, shade, soil, earth;
    static void Fields(auto& field) {
        field("grass", &Ground::grass)("shade", &Ground::shade)("soil", &Ground::soil)("earth", &Ground::earth);
    }
};

struct Piece {
    std::string picture;
    Color tint;
    Vec2 place;  // of scenery behind the ground, from the middle of the map and the ground's base
    float scale = 1;
    std::vector<Vec2> slime;  // in place of a picture: the drops of a puddle
    static void Fields(auto& field) {
        field("slime", &Piece::slime);
        field("picture", &Piece::picture, Known::Picture)("tint", &Piece::tint)("place", &Piece::place);
        field("scale", &Piece::scale);
    }
};

struct Arena {
    std::string name;
    EnviromentalEffectType weather{};
    Ground ground;
    std::vector<Color> water;
    std::vector<Piece> props, scenery;
    ArenaBackgroundSO background;
    float curveGround = 0;  // the chance of it
    static void Fields(auto& field) {
        field("name", &Arena::name)("weather", &Arena::weather)("ground", &Arena::ground)("water", &Arena::water);
        field("props", &Arena::props)("scenery", &Arena::scenery)("background", &Arena::background);
        field("curveGround", &Arena::curveGround);
    }
};

struct ArenaList {
    std::vector<Arena> arenas;
    static void Fields(auto& field) { field("arenas", &ArenaList::arenas); }
    void Check() const { OwnFiles::ExpectSome(arenas, "arenas"); }
};

// Each band covers the upper part of the one before; the shader lets their lower edges hang down in tufts.
GroundProfile ProfileOf(const Ground& ground) {
    const Color ink = Color::Hex(0x2B2140);
    return {
        {{0.1f, 1.55f, ground.soil}, {-0.09f, 1.0f, ink}, {0.04f, 0.9f, ground.shade}, {0.04f, 0.56f, ground.grass}},
        Color::Clear()};
}

void PourSlime(SceneObject& object, const Piece& piece, int sheet) {
    auto goo = object.Add<GooRenderer>();
    goo->look.fillColor = piece.tint;
    goo->sortingLayer = sheet;
    object.Add<SDFSpriteGenerator_SR>()->controlPoints = piece.slime;
}

void Paint(SceneObject& object, const Piece& piece, int sheet) {
    if (!piece.slime.empty()) return PourSlime(object, piece, sheet);
    auto picture = object.Add<SpriteRenderer>();
    picture->SetSprite(Sprite::Find(piece.picture));
    picture->SetColor(piece.tint);
    picture->material = Material::Of("Battlefield/Prop");
    picture->sortingLayer = sheet;
    object.transform.SetLocalScale({piece.scale, piece.scale, 1});
}

Ref<SceneObject> MakeScenery(const Arena& arena) {
    if (arena.scenery.empty()) return nullptr;
    auto scenery = SceneObject::Create("Scenery " + arena.name);
    for (const Piece& piece : arena.scenery) {
        auto object = SceneObject::Create(piece.picture, scenery);
        Paint(*object, piece, Sheets::Scenery);
        object->transform.SetLocalPosition(piece.place);
    }
    scenery->SetActive(false);
    return scenery;
}

ArenaMapsData DressingOf(const Arena& arena) {
    ArenaMapsData dressing;
    for (const Piece& piece : arena.props) {
        auto prop = SceneObject::CreateTemplate(piece.picture);
        Paint(*prop, piece, Sheets::Props);
        dressing.props.push_back(prop);
    }
    dressing.background = MakeScenery(arena);
    dressing.ssProfile = ProfileOf(arena.ground);
    dressing.bgColor = arena.ground.earth;
    dressing.waterColor = arena.water;
    dressing.enviromentalEffect = arena.weather;
    dressing.curveGroundChance = arena.curveGround;
    return dressing;
}

}  // namespace

void AddArenaLooks(MapController& maps) {
    auto list = Assets<ArenaList>::Load("config/arenas_dressing");
    if (!list) return;
    if (const auto arenas = ArenaDatabase::Load(); arenas && arenas->arenas.size() != list->arenas.size())
        Log::Error(Format("config/arenas_dressing.json has looks for {0} arenas, config/arenas.json has {1} arenas",
                          list->arenas.size(), arenas->arenas.size()));
    for (const Arena& arena : list->arenas) {
        maps.arenaMapProps.push_back(DressingOf(arena));
        auto background = std::make_shared<ArenaBackgroundSO>(arena.background);
        for (ArenaBackgroundLayer& layer : background->layers) layer.sprite = Sprite::Find(layer.picture);
        maps.arenaBackgrounds.push_back(background);
    }
}
