#include "ui/kit/icon.h"

#include "tests/scenes/player.h"
#include "ui/kit/background_debug.h"
#include "ui/kit/fill.h"

using namespace Tessaro;

namespace {

class Widgets : public PlayerTest {
protected:
    Widgets() : PlayerTest({1200, 600}) {
        canvas = SceneObject::Create("Canvas");
        canvas->Add<UiRect>();
        canvas->Add<Canvas>();
    }

    template <class T>
    Ref<T> Make(Vec2 size, Vec2 at = {}) {
        auto object = SceneObject::Create("Widget", canvas);
        auto rect = object->Add<UiRect>();
        rect->SetSize(size);
        rect->SetAnchoredPosition(at);
        return object->Add<T>();
    }

    Ref<SceneObject> canvas;
};

TEST_F(Widgets, IconsMakeRoomForOutlineAndShadow) {
    auto icon = Make<Icon>({100, 60});
    icon->SetSprite(Sprite::Find("icons/coin"));
    Rect uv = icon->GetSprite()->uv;
    const Mesh& mesh = icon->Shape();
    EXPECT_EQ(icon->material->GetVector("_RectSize"), (Vec4{92, 52, 0, 0}));
    // 6 for the fall of the shadow and 1 for its spread.
    EXPECT_EQ(mesh.vertices[0].position.XY(), (Vec2{-57, -37}));
    EXPECT_LT(mesh.vertices[0].uv[0].x, std::min(uv.x, uv.x + uv.width));

    icon->Change([](IconLook& l) { l.enableOutline = l.enableDropShadow = false; });
    EXPECT_EQ(icon->Shape().vertices[0].position.XY(), (Vec2{-50, -30}));
    EXPECT_FLOAT_EQ(icon->Shape().vertices[0].uv[0].x, uv.x);
}

TEST_F(Widgets, OutlinedPicturesKeepTheirProportions) {
    auto icon = Make<Icon>({200, 200});
    auto sprite = Sprite::Find("ui/ribbon");
    icon->SetSprite(sprite);
    icon->SetAspect(ImageView::Aspect::Whole);
    icon->Change([](IconLook& l) { l.outlineThickness = 20; });
    icon->Shape();
    const Vec4 inner = icon->material->GetVector("_RectSize");
    EXPECT_NEAR(inner.x / inner.y, sprite->pixels.x / sprite->pixels.y, 0.01) << inner.x << " " << inner.y;
}

TEST_F(Widgets, OutlinesMoveInwardsByTheirOffset) {
    auto icon = Make<Icon>({400, 200});
    icon->SetSprite(Sprite::Of(Texture::White()));
    const Color32 outline(255, 0, 0), picture(255, 255, 255);
    struct Case {
        float offset;
        Color32 outermost, next;  // ten units each
    };
    for (const Case& c : {Case{0, outline, picture}, Case{5, outline, picture}, Case{20, picture, outline}}) {
        icon->Change([&](IconLook& l) {
            l.outlineThickness = 10, l.outlineOffset = c.offset;
            l.outlineColor = Color::Hex(0xFF0000);
        });
        const Image seen = Seen();
        const float edge = float(seen.width) / 2 - 200 * Canvas::PixelsPerUnit();
        EXPECT_EQ(seen.At(int(edge + 8 * Canvas::PixelsPerUnit()), seen.height / 2), c.outermost) << c.offset;
        EXPECT_EQ(seen.At(int(edge + 15 * Canvas::PixelsPerUnit()), seen.height / 2), c.next) << c.offset;
    }
}

TEST_F(Widgets, FillsTellTheirShaderWhatTheyAre) {
    auto fill = Make<Fill>({400, 200});
    fill->Change([](FillLook& l) {
        l.gradientDir = GradientDir::Horizontal;
        l.gradientPos = 0.5f;
        l.gradientScale = 0;
        l.patternRotation = 400;
        l.patternTiling = {3, 7};
        l.enableScrollY = true;
    });
    fill->Shape();
    EXPECT_EQ(fill->material->GetVector("_GradientParams"), (Vec4{1, 0, 0.5f, 0.02f}));
    EXPECT_FLOAT_EQ(fill->material->GetFloat("_PatternRot"), 6.2831853f);
    EXPECT_EQ(fill->material->GetVector("_PatternST"), (Vec4{3, 3, 0, 0}));
    EXPECT_EQ(fill->material->GetVector("_PatternScrollSpeed"), (Vec4{0, 0.1f, 0, 0}));
}

TEST_F(Widgets, CanBeLookedAt) {
    auto fill = Make<Fill>({2300, 1200});
    fill->SetSprite(Sprite::Find("icons/castle"));
    fill->Change([](FillLook& l) {
        l.enableGradient = true;
        l.gradientFrom = Color::Hex(0x3C4A85);
        l.gradientTo = Color::Hex(0x6E8BD6);
        l.patternColor = Color::White().WithAlpha(0.12f);
        l.patternRotation = 20;
        l.enableScrollX = true;
    });
    const char* const names[] = {"coin", "gem", "wood", "chest", "sword"};
    for (int i = 0; i < 5; ++i) {
        for (bool isGrey : {false, true}) {
            auto icon = Make<Icon>({260, 260}, {-800.f + 400 * float(i), isGrey ? -240.f : 240.f});
            icon->SetSprite(Sprite::Find(std::string("icons/") + names[i]));
            icon->SetAspect(ImageView::Aspect::Whole);
            icon->Change([&](IconLook& l) {
                l.enableGrayscale = isGrey;
                l.grayscalePower = 1;
                l.outlineColor = i % 2 ? Color::White() : Color::Hex(0x2B2140);
                l.outlineThickness = 10;
                l.dropShadowBlur = 6;
            });
        }
    }
    KeepShot("kit_icons");
}

TEST_F(Widgets, PlatesShowTheirPartsToDevelopers) {
    auto plate = Make<Background>({400, 200});
    plate->Change([](BackgroundLook& l) { l.enableFrame = l.frameOverlay = true, l.frameThicknessUniform = 40; });
    plate->Object()->Add<BackgroundDebug>();
    Play(0.1);
    plate->Shape();
    auto press = [] {
        Input::TellKey(Key::F12, true);
        Frames(1);
        Input::TellKey(Key::F12, false);
        Frames(1);
    };
    press();
    EXPECT_EQ(plate->material->GetFloat("_DebugMode"), 1);
    for (int i = 0; i < 5; ++i) press();
    const Image frame = Seen();
    const int edge = frame.width / 2 - int(200 * Canvas::PixelsPerUnit());
    EXPECT_EQ(frame.At(edge + 10, frame.height / 2), Color32(255, 255, 255));
    EXPECT_EQ(frame.At(edge + 30, frame.height / 2), Color32(0, 0, 0));
    for (int i = 0; i < 2; ++i) press();
    EXPECT_EQ(plate->material->GetFloat("_DebugMode"), 0);
}

}  // namespace
