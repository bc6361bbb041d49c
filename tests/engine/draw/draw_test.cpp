// What drawing holds and computes without a graphics processor.
#include "tests/engine/draw/drawing.h"

namespace {

TEST_F(Drawing, MaterialsAreSharedOwnedOrOverridden) {
    auto shared = Material::Of("Sprite");
    ASSERT_TRUE(shared);
    EXPECT_EQ(Material::Of("NoSuchShader"), nullptr);
    auto a = AddSquare({}, {}, 1), b = AddSquare({}, {}, 1);
    a->material = b->material = shared;
    shared->SetFloat("_Factor", 1);
    // OwnMaterial gives b a copy first, so the shared one keeps its 1. Overrides leave a->material
    // pointing to the shared material.
    b->OwnMaterial().SetFloat("_Factor", 2);
    a->Overrides().SetFloat("_Factor", 3);
    EXPECT_EQ(shared->GetFloat("_Factor"), 1);
    EXPECT_EQ(b->material->GetFloat("_Factor"), 2);
    EXPECT_EQ(a->material, shared);

    // A copy of the object has its own copies of what was its own.
    Ref<SpriteRenderer> twin = Instantiate(b);
    twin->OwnMaterial().SetFloat("_Factor", 4);
    EXPECT_EQ(b->material->GetFloat("_Factor"), 2);
}

TEST_F(Drawing, TheLastActivatedVirtualCameraDrivesTheMainOne) {
    auto first = SceneObject::Create("first")->Add<VirtualCamera>(),
         second = SceneObject::Create("second")->Add<VirtualCamera>();
    first->size = 3;
    second->size = 7;
    second->Place().SetPosition({4, 5});
    Frames(1);
    // Both cameras are active, and the second was activated later.
    EXPECT_EQ(camera->size, 7);
    EXPECT_EQ(camera->Place().Position(), Vec3(4, 5));
    // Switching on what is on doesn't count as an activation. Only the off and on below makes the
    // first camera the latest.
    first->Object()->SetActive(true);  // it was active already
    Frames(1);
    EXPECT_EQ(camera->size, 7);
    first->Object()->SetActive(false);
    first->Object()->SetActive(true);
    Frames(1);
    EXPECT_EQ(camera->size, 3);
    // A higher priority beats the later activation.
    second->priority = 501;
    Frames(1);
    EXPECT_EQ(camera->size, 7);
    first->Object()->SetActive(false);
    second->Object()->SetActive(false);
    Frames(1);
    EXPECT_EQ(camera->size, 7);  // it stays
}

TEST_F(Drawing, APointOfTheWorldHasItsPixel) {
    camera->target = std::make_shared<Texture>(400, 100, Texture::Format::Bytes);
    camera->size = 2;
    camera->Place().SetPosition({10, 20});
    // The size is half the height of the view: 4 units for 100 pixels, so 25 pixels per unit and
    // 16 units across. The point (10, 21) lies 8 and 3 units from the lower left corner, at (200,
    // 75).
    EXPECT_EQ(camera->View(), (Rect{2, 18, 16, 4}));
    EXPECT_EQ(camera->WorldToScreen({10, 21}), Vec2(200, 75));
    EXPECT_EQ(camera->ScreenToWorld({200, 75}), Vec2(10, 21));
    EXPECT_EQ(camera->ViewportToWorld({0.5f, 1}), Vec2(10, 22));
}

TEST_F(Drawing, BordersKeepTheirSizeWhenAPictureIsStretched) {
    Sprite panel{.pixels = {30, 30}, .left = 10, .bottom = 10, .right = 10, .top = 10};
    Mesh mesh;
    panel.AddSliced(mesh, {0, 0, 100, 50}, 1, {});
    // Nine parts with four corners each. Vertex 2 is the upper right corner of the lower left
    // part, so it shows the size of the borders.
    EXPECT_EQ(mesh.vertices.size(), 36u);
    EXPECT_EQ(mesh.vertices[2].position, Vec3(10, 10));
    mesh.Clear();
    panel.AddSliced(mesh, {0, 0, 10, 50}, 1, {});  // too narrow for its borders
    // Borders of 10 + 10 in a width of 10 shrink to half, and in height too, though 50 would be
    // enough there.
    EXPECT_EQ(mesh.vertices[2].position, Vec3(5, 5));
}

TEST_F(Drawing, SmallerPicturesKeepTheColourOfTheirEdges) {
    Image edge(3, 2, {0, 0, 0, 0});
    edge.At(0, 0) = edge.At(0, 1) = {200, 100, 50, 255};
    // Two of the four averaged pixels are solid, so alpha is 255 / 2, rounded to 128. The colour
    // is weighted by alpha; a plain mean with the clear black ones would darken it to 100, 50, 25.
    // The odd third column is left out.
    EXPECT_EQ(edge.Halved().pixels, (std::vector<Color32>{{200, 100, 50, 128}}));
}

}  // namespace
