// What cameras see: the values without a graphics processor, and real pixels with one.
#include <gmock/gmock.h>

#include "engine/draw/camera.h"
#include "engine/draw/gpu.h"
#include "engine/draw/renderers.h"
#include "tests/engine/object/world.h"

namespace {

class Drawing : public WorldTest {
protected:
    ~Drawing() override { Frame::Reset(); }

    static Ref<Camera> AddCamera() {
        auto camera = SceneObject::Create("camera")->Add<Camera>();
        camera->Object()->tag = "MainCamera";
        return camera;
    }
    static Ref<SpriteRenderer> AddSquare(Color color, Vec2 at, float side) {
        static std::shared_ptr<const Sprite> white;
        if (!white || white->texture->Handle() == 0) white = Sprite::Of(std::make_shared<Texture>(Image(4, 4, {255, 255, 255})), 4);
        auto square = SceneObject::Create("square")->Add<SpriteRenderer>();
        square->SetSprite(white);
        square->SetColor(color);
        square->Place().SetPosition(at);
        square->Place().SetLocalScale({side, side, 1});
        return square;
    }
};

TEST_F(Drawing, MaterialsAreSharedOwnedOrOverridden) {
    auto shared = Material::Of("Sprite");
    ASSERT_TRUE(shared);
    EXPECT_EQ(Material::Of("NoSuchShader"), nullptr);
    auto a = AddSquare({}, {}, 1), b = AddSquare({}, {}, 1);
    a->material = b->material = shared;
    shared->SetFloat("_Factor", 1);
    b->OwnMaterial().SetFloat("_Factor", 2);
    a->Overrides().SetFloat("_Factor", 3);
    EXPECT_EQ(shared->GetFloat("_Factor"), 1);
    EXPECT_EQ(b->material->GetFloat("_Factor"), 2);
    EXPECT_EQ(a->material, shared);
}

TEST_F(Drawing, TheLastActivatedVirtualCameraDrivesTheMainOne) {
    auto main = AddCamera();
    auto first = SceneObject::Create("first")->Add<VirtualCamera>(), second = SceneObject::Create("second")->Add<VirtualCamera>();
    first->size = 3;
    second->size = 7;
    second->Place().SetPosition({4, 5});
    Frames(1);
    EXPECT_EQ(main->size, 7);
    EXPECT_EQ(main->Place().Position(), Vec3(4, 5));
    first->Object()->SetActive(true);  // it was active already
    Frames(1);
    EXPECT_EQ(main->size, 7);
    first->Object()->SetActive(false);
    first->Object()->SetActive(true);
    Frames(1);
    EXPECT_EQ(main->size, 3);
    second->priority = 501;
    Frames(1);
    EXPECT_EQ(main->size, 7);
    EXPECT_EQ(main->ScreenToWorld(main->WorldToScreen({1, 2})), Vec2(1, 2));
}

TEST_F(Drawing, RealPixelsComeInOrderAndInFewCalls) {
    Gpu::Start(Gpu::Mode::Offscreen, {400, 200});
    AddCamera()->background = Color::Hex(0x102030);
    AddSquare(Color::Hex(0xFF0000), {0, 0}, 4)->order = 5;
    for (int i = 0; i < 50; ++i) AddSquare(Color::Hex(0x00FF00), {1, 0}, 4);
    auto hidden = AddSquare(Color::White(), {0, 0}, 20);
    hidden->Object()->layer = 3;
    Camera::Main()->layers = ~(1u << 3);
    Frames(1);
    RenderQueue::TakeDrawCalls();
    Camera::DrawAll();
    EXPECT_EQ(RenderQueue::TakeDrawCalls(), 1);
    Image seen = Gpu::Capture();
    EXPECT_EQ(seen.At(200, 100), Color32(255, 0, 0));
    EXPECT_EQ(seen.At(250, 100), Color32(0, 255, 0));
    EXPECT_EQ(seen.At(5, 5), Color32(0x10, 0x20, 0x30));

    auto picture = std::make_shared<Texture>(40, 20, Texture::Format::Bytes);
    Camera::Main()->target = picture;
    Camera::DrawAll();
    EXPECT_EQ(picture->Capture().At(20, 10), Color32(255, 0, 0));
    EXPECT_EQ(picture->Capture().At(25, 10), Color32(0, 255, 0));
    Frame::Reset();
    Gpu::Stop();
}

TEST_F(Drawing, BordersKeepTheirSizeWhenAPictureIsStretched) {
    Sprite panel{.pixels = {30, 30}, .left = 10, .bottom = 10, .right = 10, .top = 10};
    Mesh mesh;
    panel.AddSliced(mesh, {0, 0, 100, 50}, 1, {});
    EXPECT_EQ(mesh.vertices.size(), 36u);
    EXPECT_EQ(mesh.vertices[2].position, Vec3(10, 10));
    mesh.Clear();
    panel.AddSliced(mesh, {0, 0, 10, 50}, 1, {});  // too narrow for its borders
    EXPECT_EQ(mesh.vertices[2].position, Vec3(5, 5));
}

}  // namespace
