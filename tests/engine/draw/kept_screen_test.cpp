// A screen that is drawn only where it has changed looks like one that is drawn anew.
#include "engine/draw/kept_screen.h"

#include <SDL.h>

#include "tests/engine/draw/difference.h"
#include "tests/engine/draw/drawing.h"

namespace {

const Color red = Color::Hex(0xFF0000), green = Color::Hex(0x00FF00);

class KeptPictures : public Pictures {
protected:
    Image TakeKept() {
        RenderQueue::TakeDrawCalls();
        {
            const KeptScreen screen;
            Camera::DrawAll();
        }
        calls = RenderQueue::TakeDrawCalls();
        return Gpu::Capture();
    }
};

TEST_F(KeptPictures, ShowWhateverChanges) {
    auto paint = std::make_shared<Texture>(Image(4, 4, {0, 0, 255}));
    auto square = AddSquare(red, {-8, 3}, 1), other = AddSquare(green, {-7.5f, 3}, 1),
         painted = AddSquare(Color::White(), {0, 0}, 2), masked = AddSquare(red, {7, -3}, 1);
    painted->SetSprite(Sprite::Of(paint, 4));
    masked->material = Material::Of("Destructible");
    masked->material->SetVector("_MaskFit", {1, 1, 1, 0});
    auto mask = std::make_shared<Texture>(Image(1, 1, {255, 255, 255}));

    // A camera for what lies far away, whose picture the main one shows behind all.
    constexpr int far = 5;
    auto distant = AddSquare(green, {-3, -3}, 1);
    distant->Object()->layer = far;
    auto background = SceneObject::Create("background")->Add<Camera>();
    background->layers = 1u << far;
    background->isPatient = true;
    background->target = std::make_shared<Texture>(200, 100, Texture::Format::Screen);
    background->target->isOpaque = true;
    camera->layers = ~background->layers;
    auto backdrop = SceneObject::Create("backdrop")->Add<SpriteRenderer>();
    backdrop->SetSprite(Sprite::Of(background->target));
    backdrop->SetMode(SpriteRenderer::Mode::Sliced, camera->View().Size());
    backdrop->order = -1;

    const std::pair<const char*, std::function<void()>> changes[] = {
        {"nothing", [] {}},
        {"a place",
         [&] {
             square->Place().SetPosition(Vec2{-7.7f, 2.6f});
         }},
        {"a colour", [&] { square->SetColor(Color::White().WithAlpha(0.5f)); }},
        {"the order", [&] { square->order = 1; }},
        {"what a picture shows",
         [&] {
             paint->Fill(Image(4, 4, {255, 255, 0}));
         }},
        {"a value for all", [&] { masked->material->SetTexture("_Mask", mask); }},
        {"what that shows",
         [&] {
             mask->Fill(Image(1, 1, {0, 0, 0}));
         }},
        {"a value for one", [&] { masked->Overrides().SetTexture("_Mask", Texture::White()); }},
        {"something far away",
         [&] {
             distant->Place().SetPosition(Vec2{6, 2});
         }},
        {"what is there", [&] { painted->Object()->SetActive(false); }},
        {"the background",
         [&] {
             background->background = Color::Hex(0x405060);
             distant->SetColor(red);
         }},
        {"the view",
         [&] {
             camera->Place().SetPosition(Vec2{1, 1});
         }},
        {"the view again",
         [&] {
             camera->Place().SetPosition(Vec2{2, 1});
         }},
        {"and no more", [&] { other->SetColor(red); }}};
    TakeKept();
    for (const auto& [what, change] : changes) {
        change();
        const Image kept = TakeKept();
        EXPECT_EQ(Difference(kept, Take()), 0) << what;
    }
    TakeKept();
    EXPECT_TRUE(calls == 1 || !Gpu::IsSoftware()) << "nothing has changed";
}

// The driver went on drawing as if it had its first size: all the rest was cut off.
TEST_F(KeptPictures, FillAWindowOfAnotherSize) {
    AddSquare(red, {7, 3}, 1);
    SDL_SetWindowSize(Gpu::Window(), 200, 100);
    EXPECT_EQ(Seen(TakeKept(), {7, 3}), Color32(red));
}

}  // namespace
