#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/gpu.h"
#include "engine/draw/renderers.h"
#include "tests/engine/object/world.h"

// A world with a main camera, to be filled with squares.
class Drawing : public WorldTest {
protected:
    Ref<Camera> camera = AddCamera();

    static Ref<Camera> AddCamera() {
        auto camera = SceneObject::Create("camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        return camera;
    }
    Ref<SpriteRenderer> AddSquare(Color color, Vec2 at, float side, Ref<SceneObject> parent = nullptr) {
        if (!white) white = Sprite::Of(std::make_shared<Texture>(Image(4, 4, {255, 255, 255})), 4);
        auto square = SceneObject::Create("square", parent)->Add<SpriteRenderer>();
        square->SetSprite(white);
        square->SetColor(color);
        square->Place().SetPosition(at);
        square->Place().SetLocalScale({side, side, 1});
        return square;
    }

    std::shared_ptr<const Sprite> white;
};

// The same with a real picture of 400 x 200 pixels, of which 20 are a unit.
class Pictures : public Drawing {
protected:
    Pictures() {
        Gpu::Start(Gpu::Mode::Offscreen, {400, 200});
        camera->background = Color::Hex(0x102030);
    }
    ~Pictures() override {
        Frame::Reset();
        white = nullptr;
        Gpu::Stop();
    }

    Image Take() {
        RenderQueue::TakeDrawCalls();
        Camera::DrawAll();
        calls = RenderQueue::TakeDrawCalls();
        return Gpu::Capture();
    }
    Color32 Seen(const Image& picture, Vec2 at) const {
        Vec2 pixel = camera->WorldToScreen(at);
        return picture.At(int(pixel.x), picture.height - 1 - int(pixel.y));
    }

    int calls = 0;
};
