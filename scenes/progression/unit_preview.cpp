#include "engine/draw/renderers.h"
#include "engine/particles/particle_system.h"
#include "home/progression/cards/unit_preview_panel.h"
#include "home/progression/cards/unit_preview_stage.h"
#include "scenes/kit/stage.h"
#include "scenes/progression/pieces.h"
#include "scenes/progression/screens.h"
#include "sdk/endpoints.h"
#include "ui/video_controller.h"

using namespace ProgressionPieces;

namespace {

constexpr Vec2 stagePlace{3000, -3000};  // where no other camera looks
constexpr float stageHeight = 8, ground = -3.1f, blockSize = 1.7f;
constexpr int width = 1400, height = 700;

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

Ref<UnitPreviewStage> MakeStage(const Ref<SceneObject>& shot) {
    const auto [camera, set] = Stage::Make("UnitPreview", stagePlace, stageHeight, width, height);
    auto stage = camera->Object()->Add<UnitPreviewStage>();
    stage->camera = camera;
    AddSprite("screens/range", set, {}, stageHeight, -10);
    stage->actorPlace = AddPlace("Actor", set, {-5, ground});
    stage->muzzle = AddPlace("Muzzle", set, {-4, ground + 1.1f});
    stage->wall = AddPlace("Wall", set, {3.8f, ground});
    const auto block = [&](const char* name, float column, float row) {
        AddSprite(name, stage->wall, {blockSize * column, blockSize * (row + 0.5f)}, blockSize, 5);
    };
    block("blocks/warm_gate", 0, 0);
    block("blocks/warm_wall", 1, 0);
    block("blocks/warm_window", 0, 1);
    block("blocks/warm_wall", 1, 1);
    stage->shot = shot;
    stage->blast = AddBlast(set);
    return stage;
}

}  // namespace

void AddUnitPreview(Ui layer) {
    auto [card, panel] = AddDialog<UnitPreviewPanel>(layer, "UnitPreview", {1280, 800});
    card.At(0, -30);
    panel->unitNameField = card.Title("");
    auto frame = card.Panel("Frame", Look::Inset).Fill(40, 50, 40, 130).Untouchable();
    panel->picture = frame.Picture("ui/white").Fill(10, 10, 10, 10).Untouchable();
    panel->picture->SetAspect(ImageView::Aspect::Cover);
    panel->makeStage = [shot = MakeShot()] { return MakeStage(shot); };

    auto films = SceneObject::Create("Video controller")->Add<VideoController>();
    films->VideoURL = Mistvale::Endpoints::Storage() + "/Ravelok/Video/";
    films->targetRawImage = frame.Picture("ui/white").Fill(10, 10, 10, 10).Untouchable().Hidden();
    films->targetRawImage->SetAspect(ImageView::Aspect::Cover);
    films->onShown.Add(panel, &UnitPreviewPanel::RestStage);
}
