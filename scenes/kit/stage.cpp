#include "scenes/kit/stage.h"

#include "engine/draw/renderers.h"

Stage Stage::Make(const char* name, Vec2 place, float height, int pixelsWide, int pixelsHigh) {
    auto object = SceneObject::Create(name);
    object->transform.SetPosition(Vec3(place, -10));
    auto camera = object->Add<Camera>();
    camera->size = height / 2;
    camera->target = std::make_shared<Texture>(pixelsWide, pixelsHigh, Texture::Format::Bytes);
    auto set = SceneObject::Create("Set", object);
    set->transform.SetLocalPosition({0, 0, 10});
    return {camera, set};
}

Ref<SceneObject> AddSprite(const char* name, Ref<SceneObject> parent, Vec2 at, float height, int order) {
    auto object = SceneObject::Create(name, parent);
    auto sprite = Sprite::Find(name);
    object->transform.SetLocalPosition(at);
    object->transform.SetLocalScale(Vec3::One() * (height / sprite->Size().y));
    auto renderer = object->Add<SpriteRenderer>();
    renderer->SetSprite(sprite);
    renderer->order = order;
    return object;
}
