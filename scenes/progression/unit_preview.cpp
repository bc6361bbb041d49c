#include "engine/draw/camera.h"
#include "engine/draw/renderers.h"
#include "engine/particles/particle_system.h"
#include "progression/cards/unit_preview_panel.h"
#include "progression/cards/unit_preview_stage.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"

using namespace ProgressionPieces;

namespace {

constexpr Vec3 stagePlace{3000, -3000, -10};  // where no other camera looks
constexpr float stageHeight = 8, ground = -2.9f;
constexpr int width = 1400, height = 700;

Ref<SceneObject> AddSprite(const char* name, Ref<SceneObject> parent, Vec2 at, float tall, int order) {
    auto object = SceneObject::Create(name, parent);
    auto sprite = Sprite::Find(name);
    object->transform.SetLocalPosition(Vec3(at.x, at.y, 0));
    object->transform.SetLocalScale(Vec3::One() * (tall / sprite->Size().y));
    auto renderer = object->Add<SpriteRenderer>();
    renderer->SetSprite(sprite);
    renderer->order = order;
    return object;
}

Ref<SceneObject> AddPlace(const char* name, Ref<SceneObject> parent, Vec2 at) {
    auto place = SceneObject::Create(name, parent);
    place->transform.SetLocalPosition(Vec3(at.x, at.y, 0));
    return place;
}

Ref<SceneObject> MakeShot() {
    auto shot = SceneObject::CreateTemplate("Shot");
    auto picture = shot->Add<SpriteRenderer>();
    picture->SetSprite(Sprite::Find("projectiles/wrecker_bomb"));
    picture->order = 30;
    return shot;
}

Ref<ParticleSystem> AddBlast(Ref<SceneObject> set) {
    auto blast = AddPlace("Blast", set, {})->Add<ParticleSystem>();
    blast->emitter = {.picture = "effects/star",
                      .duration = 0.1f,
                      .life = {0.3f, 0.6f},
                      .speed = {2, 6},
                      .size = {0.3f, 0.8f},
                      .angle = {0, 360},
                      .tintFrom = Palette::Coins,
                      .tintTo = Color::Hex(0xFF7A3C),
                      .sizeOverLife = Curve::Linear(0, 1, 1, 0)};
    blast->emitter.bursts.push_back({0, 14});
    blast->Object()->Add<ParticleRenderer>()->order = 40;
    return blast;
}

Ref<UnitPreviewStage> MakeStage() {
    auto object = SceneObject::Create("UnitPreview");
    object->transform.SetPosition(stagePlace);
    auto stage = object->Add<UnitPreviewStage>();
    stage->camera = object->Add<Camera>();
    stage->camera->size = stageHeight / 2;
    stage->camera->target = std::make_shared<Texture>(width, height, Texture::Format::Bytes);
    auto set = SceneObject::Create("Set", object);
    set->transform.SetLocalPosition({0, 0, 10});
    AddSprite("screens/key", set, {}, stageHeight, -10);
    stage->actorPlace = AddPlace("Actor", set, {-4.6f, ground});
    stage->muzzle = AddPlace("Muzzle", set, {-3.6f, ground + 1.1f});
    stage->wall = AddPlace("Wall", set, {4.6f, ground});
    for (int floor = 0; floor < 2; ++floor)
        for (int side = 0; side < 2; ++side)
            AddSprite(floor == side ? "blocks/warm_wall" : "blocks/warm_window", stage->wall,
                      {1.5f * float(side), 0.75f + 1.5f * float(floor)}, 1.5f, 5);
    stage->shot = MakeShot();
    stage->blast = AddBlast(set);
    return stage;
}

}  // namespace

void AddUnitPreview(Ui layer) {
    Ref<UnitPreviewPanel> panel;
    auto card = AddDialog(layer, "UnitPreview", {1280, 800}, panel);
    panel->unitNameField = card.Title("");
    auto frame = card.Panel("Frame", Look::Inset).Fill(40, 50, 40, 130).Untouchable();
    panel->picture = frame.Picture("ui/white").Fill(10, 10, 10, 10).Untouchable();
    panel->picture->SetAspect(ImageView::Aspect::Cover);
    panel->makeStage = MakeStage;
}
