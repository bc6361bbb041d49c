#include "field/battlefield/make_ground_destructible.h"

#include <cmath>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/destructible/destructible_renderer.h"
#include "engine/draw/camera.h"
#include "engine/physics/layers.h"

namespace {

// What a camera sees of this object alone.
std::shared_ptr<Texture> Photograph(SceneObject& object, Rect area, int width, int height) {
    int layer = object.layer;
    object.layer = Layers::Capture;
    auto picture = std::make_shared<Texture>(width, height, Texture::Format::Bytes);
    auto camera = SceneObject::Create("SS_BakeCam")->Add<Camera>();
    camera->Place().SetPosition({area.Centre(), -10});
    camera->size = area.height / 2;
    camera->background = Color::Clear();
    camera->layers = Layers::Mask({Layers::Capture});
    camera->target = picture;
    camera->Draw();
    Destroy(Ref<SceneObject>(camera->Object()));
    object.layer = layer;
    return picture;
}

}  // namespace

Ref<SpriteRenderer> MakeGroundDestructible::BakeSpriteShapeToChildSpriteRenderer(Ref<SceneObject> parent,
                                                                                 Ref<SplineShape> ssr,
                                                                                 float pixelsPerUnit) {
    if (pixelsPerUnit <= 0) {
        Log::Error("[Bake] PPU must be > 0");
        return nullptr;
    }
    Rect local = ssr->LocalBounds();
    Vec2 low = ssr->Place().ToWorld(local.Min()).XY(), high = ssr->Place().ToWorld(local.Max()).XY();
    Rect bounds = Rect::FromCorners(low, high);
    int width = int(std::ceil(pixelsPerUnit * bounds.width)), height = int(std::ceil(pixelsPerUnit * bounds.height));
    if (width < 3 || height < 3) {
        Log::Error(Format("[Bake] Invalid bounds × PPU ({0} @ {1})", Format("{0} x {1}", bounds.width, bounds.height),
                          pixelsPerUnit));
        return nullptr;
    }
    auto baked = SceneObject::Create("BakedSprite", parent)->Add<SpriteRenderer>();
    baked->SetSprite(Sprite::Of(Photograph(*ssr->Object(), bounds, width, height), pixelsPerUnit));
    baked->Place().SetPosition(bounds.Centre());
    baked->sortingLayer = ssr->sortingLayer;
    baked->order = ssr->order;
    ssr->SetEnabled(false);
    Log::Info(Format("[Bake] {0}: {1} x {2} at {3}", baked->Object()->name, width, height, pixelsPerUnit));
    return baked;
}

Routine MakeGroundDestructible::Convert() {
    Ref<SceneObject> ground = terrain ? terrain : Ref<SceneObject>(Object());
    co_await Seconds(delay);
    Ref<SpriteRenderer> picture = ground->Get<SpriteRenderer>();
    if (!picture) {
        auto shape = ground->Get<SplineShape>();
        if (!shape) {
            Log::Error("[MakeGroundDestructible] " + ground->name + " has neither a sprite nor a spline shape.");
            co_return;
        }
        picture = BakeSpriteShapeToChildSpriteRenderer(ground, shape, ppu);
        if (!picture) co_return;
    }
    // The pixels take over from the picture, and bring a collider of their own.
    Ref<SceneObject> object = picture->Object();
    auto pixels = object->Get<DestructibleSprite>();
    if (!pixels) pixels = object->Add<DestructibleSprite>();
    if (!object->Get<PolygonCollider>()) object->Add<PolygonCollider>();
    auto renderer = object->Get<DestructibleRenderer>();
    if (!renderer) renderer = object->Add<DestructibleRenderer>();
    renderer->sortingLayer = picture->sortingLayer;
    renderer->order = picture->order;
    Rect area = picture->LocalBounds();
    auto image = std::make_shared<Image>(
        Photograph(*object, Rect::Around(object->transform.ToWorld(area.Centre()).XY(), area.Size()),
                   int(std::ceil(area.width * ppu)), int(std::ceil(area.height * ppu)))
            ->Capture());
    picture->SetEnabled(false);
    pixels->SetColliderCellSize(16);
    pixels->SetPicture(image, area);
    Log::Info("[MakeGroundDestructible] '" + ground->name + "' ready for cratering!");
}
