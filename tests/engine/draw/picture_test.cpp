// Real pixels: what stands in front, what shaders are given, and how many calls it takes.
#include <SDL.h>
#include <epoxy/gl.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>
#include <thread>
#include <utility>

#include "engine/draw/rehearsal.h"
#include "engine/math/angle.h"
#include "tests/engine/draw/drawing.h"

namespace {

const Color red = Color::Hex(0xFF0000), green = Color::Hex(0x00FF00), blue = Color::Hex(0x0000FF);

TEST_F(Pictures, LayersOrderGroupsAndDepthSayWhatIsInFront) {
    auto addGroup = [](int order, Ref<SceneObject> parent = nullptr) {
        auto group = SceneObject::Create("group", parent);
        group->Add<SortingGroup>()->order = order;
        return group;
    };
    // In each row the red one must win, though it was added first.
    AddSquare(red, {-8, 0}, 1)->sortingLayer = 1;
    AddSquare(green, {-8, 0}, 1)->order = 9;

    AddSquare(red, {-6, 0}, 1)->order = 1;
    AddSquare(green, {-6, 0}, 1);

    AddSquare(red, {-4, 0}, 1)->Place().SetPosition(Vec3{-4, 0, -1});
    AddSquare(green, {-4, 0}, 1);

    AddSquare(red, {-2, 0}, 1, addGroup(2));
    AddSquare(green, {-2, 0}, 1, addGroup(1))->order = 99;

    // What lies deeper in a group stays within it.
    auto castle = addGroup(5);
    AddSquare(red, {0, 0}, 1, addGroup(3, castle));
    AddSquare(green, {0, 0}, 1, addGroup(2, castle))->order = 99;
    AddSquare(blue, {0, 0}, 1, addGroup(4));

    auto hidden = AddSquare(green, {2, 0}, 1);
    hidden->Object()->layer = 3;
    camera->layers = ~(1u << 3);

    Image picture = Take();
    for (float x : {-8, -6, -4, -2, 0}) EXPECT_EQ(Seen(picture, {x, 0}), Color32(red)) << "at " << x;
    EXPECT_EQ(Seen(picture, {2, 0}), Color32(0x10, 0x20, 0x30));
}

TEST_F(Pictures, WhatLooksAlikeGoesInOneCallUnlessItCoversOthers) {
    auto other = Sprite::Of(std::make_shared<Texture>(Image(4, 4, {255, 255, 255})), 4);
    for (float x = -9; x < 9; x += 2) {
        AddSquare(green, {x, 0}, 1.5f);
        AddSquare(red, {x, 0}, 1)->SetSprite(other);
    }
    AddSquare(green, {100, 0}, 1);  // far outside
    Take();
    EXPECT_EQ(calls, 2);

    AddSquare(blue, {-9, 0}, 0.5f);
    Image picture = Take();
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(Seen(picture, {-9, 0}), Color32(blue));
    EXPECT_EQ(Seen(picture, {-7, 0}), Color32(red));
}

TEST_F(Pictures, AMaterialShowsNothingOfTheOneBeforeIt) {
    auto masked = Material::Of("Destructible");
    masked->SetVector("_MaskFit", {1, 1, 1, 0});
    auto whole = std::make_shared<Material>(*masked);
    masked->SetTexture("_Mask", std::make_shared<Texture>(Image(1, 1, {0, 0, 0})));
    AddSquare(red, {-2, 0}, 1)->material = masked;
    AddSquare(red, {0, 0}, 1)->material = whole;
    auto overridden = AddSquare(red, {2, 0}, 1);
    overridden->material = masked;
    overridden->Overrides().SetTexture("_Mask", Texture::White());

    Image picture = Take();
    EXPECT_EQ(Seen(picture, {-2, 0}), Color32(camera->background));
    EXPECT_EQ(Seen(picture, {0, 0}), Color32(red));
    EXPECT_EQ(Seen(picture, {2, 0}), Color32(red));
}

// So do the windows of some cards, and the whole game was pale.
TEST_F(Pictures, KeepTheirColoursWhereThePictureWouldBrightenThem) {
    unsigned picture = 0, frame = 0;
    glGenTextures(1, &picture);
    glBindTexture(GL_TEXTURE_2D, picture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_SRGB8_ALPHA8, int(Gpu::Size().x), int(Gpu::Size().y));
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture, 0);
    const Color dark = Color::Hex(0x203040);
    AddSquare(dark, {}, 1);
    EXPECT_EQ(Seen(Take(), {}), Color32(dark));
}

TEST_F(Pictures, HalfFloatTexturesTakeValuesAndDrawings) {
    Texture field(2, 1, Texture::Format::HalfFloats);
    const Color values[] = {{0.5f, 0, 7, 1}, {0, 1, 0, 1}};
    field.Fill(0, 0, 2, 1, values);
    EXPECT_EQ(field.Capture().pixels, (std::vector<Color32>{{128, 0, 255}, {0, 255, 0}}));

    AddSquare(red, {}, 30);
    camera->target = std::make_shared<Texture>(4, 4, Texture::Format::HalfFloats);
    Camera::DrawAll();
    EXPECT_EQ(camera->target->Capture().At(1, 1), Color32(red));
}

TEST_F(Pictures, PatientCamerasDrawWhatHasMoved) {
    camera->target = std::make_shared<Texture>(200, 100, Texture::Format::Bytes);
    camera->isPatient = true;
    auto square = AddSquare(red, {}, 1);
    auto drawsAfter = [&](auto change) {
        change();
        RenderQueue::TakeDrawCalls();
        Camera::DrawAll();
        return RenderQueue::TakeDrawCalls() > 0;
    };
    const float pixel = camera->View().width / 200;
    EXPECT_TRUE(drawsAfter([] {}));
    EXPECT_FALSE(drawsAfter([] {}));
    EXPECT_TRUE(drawsAfter([&] { square->Place().SetPosition(Vec2{pixel, 0}); }));
    EXPECT_TRUE(drawsAfter([&] { square->SetColor(green); }));
    EXPECT_EQ(camera->target->Capture().At(100, 50), Color32(green));
    EXPECT_TRUE(drawsAfter([&] { camera->size *= 1.5f; }));
    EXPECT_FALSE(drawsAfter([] {}));
}

// The driver then has met each of them on the screen and in a picture, and nobody has seen anything.
TEST_F(Pictures, ARehearsalShowsEachMaterialToEveryCameraOnce) {
    AddCamera()->target = std::make_shared<Texture>(4, 4, Texture::Format::Bytes);
    const Image before = Take();
    auto rehearsal = SceneObject::Create("rehearsal")->Add<Rehearsal>();
    rehearsal->materials = {Material::Of("Sprite"), Material::Of("Goo"), Material::Plain()};
    int shown = 0;
    for (int i = 0; i < 20000 && shown < 6; ++i) {
        Frames(1);
        EXPECT_EQ(Take().pixels, before.pixels);
        EXPECT_LE(calls, 2);
        shown += calls;
        if (calls == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(shown, 6);
    Frames(1);
    Take();
    EXPECT_EQ(calls, 0);
}

// The game takes the driver for that of a graphics card.
class Card {
protected:
    ~Card() { glGetString = former; }

private:
    static const GLubyte* Tell(GLenum what) {
        if (what == GL_RENDERER) return reinterpret_cast<const GLubyte*>("A card");
        return reinterpret_cast<PFNGLGETSTRINGPROC>(SDL_GL_GetProcAddress("glGetString"))(what);
    }
    const PFNGLGETSTRINGPROC former = std::exchange(glGetString, Tell);
};
class CardPictures : Card, public Pictures {};

// Half a second, in which without a card the driver writes down what it has built, made each start longer.
TEST_F(CardPictures, RehearseWithoutAPause) {
    ASSERT_FALSE(Gpu::IsSoftware());
    Take();
    auto rehearsal = SceneObject::Create("rehearsal")->Add<Rehearsal>();
    rehearsal->materials = {Material::Of("Sprite"), Material::Of("Goo"), Material::Plain()};
    int shown = 0;
    for (int i = 0; i < 5; ++i) {
        Take();
        shown += calls;
        Frames(1, 0.1);  // on a slow computer
    }
    EXPECT_EQ(shown, 3);
    EXPECT_TRUE(Rehearsal::AreOver());
}

// A computer without a graphics card that never ran the game: its driver has built nothing yet. It asks where to keep
// that when it is loaded.
class NewComputer {
protected:
    NewComputer() {
        SDL_GL_UnloadLibrary();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
        setenv("MESA_SHADER_CACHE_DIR", folder.c_str(), 1);
    }
    ~NewComputer() {
        unsetenv("LIBGL_ALWAYS_SOFTWARE");
        unsetenv("MESA_SHADER_CACHE_DIR");
        std::error_code ignored;
        std::filesystem::remove_all(folder, ignored);
    }
    long Files() const { return std::distance(std::filesystem::recursive_directory_iterator(folder), {}); }

private:
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("castles-driver-" + std::to_string(getpid()));
};
class FirstStart : protected NewComputer, public Pictures {};

TEST_F(FirstStart, TheDriverFindsWhatARehearsalBuilt) {
    ASSERT_TRUE(Gpu::IsSoftware());
    const Ref<SpriteRenderer> square = AddSquare(green, {}, 1);
    Take();
    Destroy(square->Object());
    AddCamera()->target = std::make_shared<Texture>(4, 4, Texture::Format::Bytes);
    auto rehearsal = SceneObject::Create("rehearsal")->Add<Rehearsal>();
    rehearsal->materials = {Material::Of("Goo"), Material::Of("Sprite")};
    rehearsal->materials.back()->SetTexture("_MainTex", std::make_shared<Texture>(6, 6, Texture::Format::Bytes));
    long built = 0;
    for (int i = 0; i < 20000 && (built == 0 || !Rehearsal::AreOver()); ++i) {
        const long files = Files();
        Frames(1);
        Take();
        if (calls > 0 && built == 0) built = files;
        // It writes when it has nothing else to do, and the game gives it half a second for that.
        std::this_thread::sleep_for(std::chrono::duration<double>(1 / 64.));  // as long as a frame lasts
    }
    ASSERT_GT(built, 0);
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    EXPECT_EQ(Files(), built);
}

TEST_F(Pictures, LongShapesAreWholeWhereTheyAreSeen) {
    auto line = SceneObject::Create("line")->Add<LineRenderer>();
    line->width = 1;
    for (int i = -200; i <= 200; ++i) line->points.push_back({float(i), 0});
    Image picture = Take();
    for (float x = -9.5f; x < 9.5f; x += 0.5f)
        EXPECT_NE(Seen(picture, {x, 0.1f}), Color32(camera->background)) << "at " << x;
}

// A toy block: a rounded shape with a dark outline and light from the upper left.
std::shared_ptr<const Sprite> Toy(Color color, float roundness) {
    constexpr int side = 64;
    Image image(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            Vec2 at = Vec2{float(x), float(y)} + Vec2{0.5f, 0.5f} - Vec2{side / 2.f, side / 2.f};
            float reach = side / 2.f - 1 - roundness;
            Vec2 beyond{std::max(0.f, std::abs(at.x) - reach), std::max(0.f, std::abs(at.y) - reach)};
            float inside = roundness - beyond.Length();
            Color body = LerpUnclamped(color, Color::White(), std::clamp(-(at.x + at.y) / side, 0.f, 1.f) * 0.5f);
            Color shade = LerpUnclamped(Color::Hex(0x2B2140), body, std::clamp(inside - 5, 0.f, 1.f));
            image.At(x, y) = shade.WithAlpha(std::clamp(inside, 0.f, 1.f));
        }
    auto sprite = std::make_shared<Sprite>(*Sprite::Of(std::make_shared<Texture>(image), side));
    sprite->left = sprite->bottom = sprite->right = sprite->top = 20;
    return sprite;
}

// Leaves a picture to look at in build/shots: every kind of renderer, and the whole once
// more in a frame, as a second camera sees it.
TEST_F(Pictures, AllKindsOfRenderersShareOneScene) {
    camera->background = Color::Hex(0x9ED8F5);
    auto block = Toy(Color::Hex(0xFFC93C), 14), ball = Toy(Color::Hex(0xFF4B4B), 31);
    auto ground = AddSquare(Color::White(), {0, -4}, 1);
    ground->SetSprite(block);
    ground->SetMode(SpriteRenderer::Mode::Tiled, {20, 2});
    auto wall = AddSquare(Color::Hex(0xC8E6B0), {-6, -1}, 1);
    wall->SetSprite(block);
    wall->SetMode(SpriteRenderer::Mode::Sliced, {5, 4});
    auto shot = AddSquare(Color::White(), {3, 1}, 1);
    shot->SetSprite(ball);
    shot->SetFlipped(true, false);

    auto trail = SceneObject::Create("trail")->Add<LineRenderer>();
    for (int i = 0; i <= 20; ++i) trail->points.push_back({-4 + 0.35f * float(i), 1 + 2 * std::sin(float(i) * 0.157f)});
    trail->width = 0.5f;
    trail->widthOverWay = Curve::Linear(0, 0, 1, 1);
    trail->colors = Gradient(Color::White().WithAlpha(0), Color::White());
    trail->order = -1;

    auto sun = SceneObject::Create("sun")->Add<MeshRenderer>();
    sun->Place().SetPosition({-8, 3.5f});
    for (int i = 0; i < 24; ++i) {
        float angle = ToRadians(15 * float(i)), reach = i % 2 ? 0.8f : 1.2f;
        sun->mesh.vertices.push_back({Vec3{std::cos(angle) * reach, std::sin(angle) * reach}, Color::Hex(0xFFF2B0)});
        sun->mesh.vertices.push_back({Vec3{}, Color::White()});
        for (int corner : {0, 1, 2}) sun->mesh.indices.push_back(uint16_t((2 * i + corner) % 48));
    }

    auto second = SceneObject::Create("second camera")->Add<Camera>();
    second->background = Color::Hex(0x6FB8E0);
    second->target = std::make_shared<Texture>(400, 200, Texture::Format::Bytes);
    second->layers = 1;
    auto screen = AddSquare(Color::White(), {7, 2.5f}, 0.25f);
    screen->SetSprite(Sprite::Of(second->target, 20));
    screen->Object()->layer = 1;  // not seen by itself

    Image picture = Take();
    picture.SavePng("build/shots/renderers.png");
    EXPECT_LE(calls, 10);
    EXPECT_GT(Seen(picture, {3.2f, 1.2f}).g,
              Seen(picture, {2.8f, 1.2f}).g + 10);  // mirrored, its light is on the right
    for (Vec2 at : {Vec2{-6, -1}, Vec2{3, 1}, Vec2{0, 4.5f}}) {
        Color32 real = Seen(picture, at), copy = Seen(picture, Vec2{7, 2.5f} + at * 0.25f);
        EXPECT_NEAR(real.r, copy.r, 60) << "at " << at.x;
        EXPECT_NEAR(real.g, copy.g, 60) << "at " << at.x;
    }
}

}  // namespace
