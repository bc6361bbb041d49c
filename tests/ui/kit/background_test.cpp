#include "ui/kit/background.h"

#include <gmock/gmock.h>

#include "engine/data/curve_record.h"
#include "engine/ui/label.h"
#include "tests/engine/draw/difference.h"
#include "tests/scenes/player.h"
#include "ui/kit/background_style.h"

using namespace Tessaro;

namespace {

class Backgrounds : public PlayerTest {
protected:
    Backgrounds() : PlayerTest({1600, 800}) {
        canvas = SceneObject::Create("Canvas");
        canvas->Add<UiRect>();
        canvas->Add<Canvas>();
    }

    Ref<Background> Make(Vec2 size, Vec2 at = {}, const BackgroundLook& look = {}) {
        auto object = SceneObject::Create("Plate", canvas);
        auto rect = object->Add<UiRect>();
        rect->SetSize(size);
        rect->SetAnchoredPosition(at);
        auto plate = object->Add<Background>();
        plate->SetLook(look);
        return plate;
    }
    const Mesh& Drawn(Ref<Background> plate) { return plate->Shape(); }

    Ref<SceneObject> canvas;
};

TEST_F(Backgrounds, StayWithinWhatTheirRectangleCanHold) {
    auto small = Make({40, 30});
    small->Change([](BackgroundLook& l) { l.outlineUniform = 20; });
    EXPECT_EQ(small->Look().outlineUniform, 15);
    // It comes back when there is room again: a panel may unroll from nothing.
    small->Get<UiRect>()->SetSize({400, 300});
    EXPECT_EQ(small->Look().outlineUniform, 20);

    auto framed = Make({100, 100});
    framed->Change([](BackgroundLook& l) { l.outlineUniform = 10; });
    framed->Change([](BackgroundLook& l) { l.enableFrame = true; });
    framed->Change([](BackgroundLook& l) { l.frameThicknessUniform = 90; });
    EXPECT_EQ(framed->Look().frameThicknessUniform, 40);

    auto banded = Make({100, 60});
    banded->Change([](BackgroundLook& l) { l.highlightH = 50; });
    EXPECT_EQ(banded->Look().highlightH, 19);
    banded->Change([](BackgroundLook& l) { l.enableHighlight = false; });
    banded->Change([](BackgroundLook& l) { l.enableHighlight = true; });
    EXPECT_EQ(banded->Look().highlightH, 0);

    banded->Change([](BackgroundLook& l) { l.radiusUniform = 800; });
    EXPECT_EQ(banded->Look().radius4, (Vec4{500, 500, 500, 500}));
}

TEST_F(Backgrounds, SlantTheirSidesByAngles) {
    auto plate = Make({200, 100});
    plate->Change([](BackgroundLook& l) { l.enableCornerOffset = true; });
    plate->Change([](BackgroundLook& l) { l.trapezoidAngleLeft = 45; });
    EXPECT_NEAR(plate->Look().cornerOffset.x, 100, 0.01);
    EXPECT_EQ(plate->Look().cornerOffset.w, 0);
    plate->Change([](BackgroundLook& l) { l.trapezoidAngleLeft = -45; });
    EXPECT_EQ(plate->Look().cornerOffset.x, 0);
    EXPECT_NEAR(plate->Look().cornerOffset.w, 100, 0.01);

    plate->Change([](BackgroundLook& l) { l.trapezoidAngleMode = false; });
    plate->Change([](BackgroundLook& l) { l.cornerOffset = {150, 150, 0, 0}; });
    EXPECT_EQ(plate->Look().cornerOffset, (Vec4{100, 100, 0, 0}));
}

TEST_F(Backgrounds, TakeTheCheapestFormThatShowsAll) {
    struct Case {
        std::vector<bool BackgroundLook::*> switches;
        ShaderType type;
    };
    const Case cases[] = {
        {{}, ShaderType::Optimized},
        {{&BackgroundLook::enableGlow, &BackgroundLook::enableShine, &BackgroundLook::enableGradient},
         ShaderType::Optimized},
        {{&BackgroundLook::enableCornerOffset}, ShaderType::Optimized},  // nothing is slanted yet
        {{&BackgroundLook::enableFrame}, ShaderType::OptimizedFrame},
        {{&BackgroundLook::enableSpeechBubble}, ShaderType::OptimizedSpeechBubble},
        {{&BackgroundLook::enableFrame, &BackgroundLook::enableSpeechBubble}, ShaderType::Full},
        {{&BackgroundLook::enableInnerShadow}, ShaderType::Full},
        {{&BackgroundLook::enableInnerShadow, &BackgroundLook::enableAdvancedMasking}, ShaderType::Masking},
    };
    for (const Case& c : cases) {
        BackgroundLook look;
        for (auto member : c.switches) look.*member = true;
        EXPECT_EQ(ShaderTypeFor(look), c.type) << &c - cases;
    }
    BackgroundLook slanted;
    slanted.enableCornerOffset = true;
    slanted.cornerOffset = {0.002f, 0, 0, 0};
    EXPECT_EQ(ShaderTypeFor(slanted), ShaderType::OptimizedTrapezoid);
}

TEST_F(Backgrounds, KnowTheirStyleAndWhatMakesThemDear) {
    auto plate = Make({400, 300});
    plate->SetStyle(BackgroundStyle::Find("legendary"));
    ASSERT_TRUE(BackgroundStyle::Of(*plate));
    EXPECT_EQ(BackgroundStyle::Of(*plate)->name, "legendary");
    plate->Change([](BackgroundLook& l) {
        l.radiusUniform = 77;
        l.glowColorGradient = std::make_shared<Gradient>();
        l.enableFrame = l.enableSpeechBubble = l.enableDistort = true;
        l.enableInnerShadow = l.enableDropShadow = false;
    });
    EXPECT_FALSE(BackgroundStyle::Of(*plate));
    BackgroundStyle taken;
    taken.CopyFrom(*plate);
    EXPECT_TRUE(taken.Matches(*plate));
    EXPECT_THAT(plate->GetFeaturesPreventingOptimization(),
                testing::ElementsAre("Pattern Distortion", "Frame + Speech Bubble"));
}

TEST_F(Backgrounds, ShowThePicturesAndGradientsThatTheirStyleNames) {
    auto plate = Make({700, 400});
    auto seen = [&](const std::string& members) {
        BackgroundStyle style;
        style.look.shineDebug = true;
        style.look.glowAnimSpeed = style.look.frameAnimSpeed = 0.1f;  // next to nothing between two pictures
        FromJson(Json::Parse("{" + members + "}"), style.look);
        plate->SetStyle(style);
        return Seen();
    };
    const std::pair<std::string, std::string> cases[] = {
        {R"("enablePattern": true, "patternSprite": "icons/star", "enableDistort": true)",
         R"("distortTex": "icons/coin")"},
        {R"("enableShine": true, "shineWidthPercent": 90)", R"("shineTex": "icons/coin")"},
        {R"("enableFrame": true, "frameColorMode": "Texture")", R"("frameTexture": "icons/coin")"},
        {R"("enableFrame": true, "frameColorMode": "Gradient")", R"("frameGradient": [[0, "#00FF00"]])"},
        {R"("enableFrame": true, "frameAnimateColor": true)", R"("frameColorGradient": [[0, "#00FF00"]])"},
        {R"("enableGlow": true, "glowAnimateColor": true)", R"("glowColorGradient": [[0, "#00FF00"]])"},
        {R"("enableGlow": true, "glowAnimateColor": true, "glowOutlineEnabled": true)",
         R"("glowOutlineGradient": [[0, "#FF0000"]])"},
    };
    for (const auto& [feature, member] : cases) {
        const Image usual = seen(feature);
        EXPECT_GT(Difference(usual, seen(feature + ", " + member)), 1000) << member;
    }
    // One that names no gradient leaves the plate its own.
    EXPECT_EQ(Difference(Seen(), seen(std::end(cases)[-1].first)), 0);
}

TEST_F(Backgrounds, MakeRoomForWhatLiesAroundThem) {
    auto bounds = [&](const BackgroundLook& look, Vec2 size) {
        auto plate = Make(size, {}, look);
        plate->Get<UiRect>()->SetPivot({0, 0});
        Rect drawn;
        for (const Vertex& v : Drawn(plate).vertices)
            drawn = drawn.Joined(Rect::FromCorners(v.position.XY(), v.position.XY()));
        return drawn;
    };
    EXPECT_EQ(bounds({}, {200, 100}), (Rect{0, 0, 200, 100}));
    BackgroundLook shadow;
    shadow.enableDropShadow = true;
    EXPECT_EQ(bounds(shadow, {200, 100}), (Rect{-2, -8, 204, 108}));
    BackgroundLook glow;
    glow.enableGlow = true;
    EXPECT_EQ(bounds(glow, {200, 100}), (Rect{-22, -22, 244, 144}));
    BackgroundLook bubble;
    bubble.enableSpeechBubble = true;
    EXPECT_EQ(bounds(bubble, {200, 100}), (Rect{-23, -35, 223, 135}));
    bubble.bubbleSide = BubbleSide::Left;
    bubble.bubblePosition = 50;
    EXPECT_EQ(bounds(bubble, {200, 100}), (Rect{-45, 0, 245, 100}));
}

TEST_F(Backgrounds, ShareAMaterialAsLongAsTheyLookTheSame) {
    auto a = Make({100, 100}), b = Make({100, 100});
    Drawn(a), Drawn(b);
    EXPECT_EQ(a->material, b->material);
    a->Change([](BackgroundLook& l) { l.fillColor = Color::Hex(0xFF0000); });
    Drawn(a), Drawn(b);
    EXPECT_NE(a->material, b->material);
    EXPECT_EQ(b->material->GetColor("_FillColor"), (Color{0.95f, 0.95f, 0.95f, 1}));
}

TEST_F(Backgrounds, SweepAndSwingByTheClock) {
    BackgroundLook look;
    EXPECT_FLOAT_EQ(ShineProgress(look, 3.25), 0.125f);
    EXPECT_FLOAT_EQ(ShineProgress(look, 3.5), 0.5f);
    EXPECT_FLOAT_EQ(ShineProgress(look, 4.5), 0);
    EXPECT_FLOAT_EQ(SwingProgress(1, ShineEase::Linear, 0.25), 0.25f);
    EXPECT_FLOAT_EQ(SwingProgress(1, ShineEase::Linear, 1.25), 0.75f);

    // All three of them on one shared material.
    look.enableShine = look.enableGlow = look.glowAnimateColor = look.enableFrame = look.frameAnimateColor = true;
    auto plate = Make({200, 100}, {}, look);
    Drawn(plate);
    Play(0.3);
    Color glow = plate->material->GetColor("_GlowColor"), frame = plate->material->GetColor("_FrameColor");
    float shine = plate->material->GetFloat("_ShineProgress");
    Play(0.2);
    EXPECT_NE(plate->material->GetColor("_GlowColor"), glow);
    EXPECT_NE(plate->material->GetColor("_FrameColor"), frame);
    EXPECT_NE(plate->material->GetFloat("_ShineProgress"), shine);
}

TEST_F(Backgrounds, GrowTailsOfTheLineThatTheySnapTo) {
    const Color fill = Color::Hex(0x00FF00), light = Color::White(), dark = Color::Hex(0x0000FF),
                outline = Color::Hex(0xFF0000), frame = Color::Hex(0xFFFF00);
    struct Case {
        BubbleSnapLine line;
        Color above, below;
    };
    const Case cases[] = {{BubbleSnapLine::Fill, fill, fill},
                          {BubbleSnapLine::HighlightOrShadow, light, dark},
                          {BubbleSnapLine::Outline, outline, outline},
                          {BubbleSnapLine::Frame, frame, frame}};
    auto plate = Make({400, 200});
    for (const Case& c : cases)
        for (bool isAbove : {true, false}) {
            plate->Change([&](BackgroundLook& l) {
                l.enableFrame = l.enableSpeechBubble = true;
                l.fillColor = fill, l.highlightColor = light, l.shadowColor = dark, l.outlineColor = outline;
                l.frameColor = frame;
                l.bubbleSnapLine = c.line;
                l.bubbleSide = isAbove ? BubbleSide::Top : BubbleSide::Bottom;
                l.bubblePosition = 200, l.bubbleWidth = 50, l.bubbleHeight = 50;
            });
            const Image seen = Seen();
            const int away = int(120 * Canvas::PixelsPerUnit()) * (isAbove ? -1 : 1);
            EXPECT_EQ(Color(seen.At(seen.width / 2, seen.height / 2 + away)), isAbove ? c.above : c.below)
                << int(c.line) << isAbove;
        }
}

// A processor draws the middle of a plate by itself, but not when there is masking, which leaves out nothing here.
TEST_F(Backgrounds, LookTheSameWhetherTheirMiddleIsDrawnByItselfOrNot) {
    for (const char* name : {"panel", "card", "inset", "primary", "glowing"}) {
        auto plate = Make({700, 400}, {}, BackgroundStyle::Find(name).look);
        const Image parted = Seen();
        plate->Change([](BackgroundLook& l) { l.enableAdvancedMasking = true; });
        EXPECT_EQ(Difference(parted, Seen()), 0) << name;
        plate->Object()->SetActive(false);
    }
}

TEST_F(Backgrounds, ShowEveryStyleAndFeature) {
    const char* const styles[] = {"panel",    "card", "inset",   "primary",   "secondary", "danger",
                                  "price",    "off",  "special", "tabOn",     "tabOff",    "common",
                                  "uncommon", "rare", "epic",    "legendary", "bubble",    "glowing"};
    int i = 0;
    auto place = [&] { return Vec2{-900.f + 360 * float(i % 6), 400.f - 200 * float(i / 6)}; };
    for (const char* name : styles) {
        Make({320, 150}, place(), BackgroundStyle::Find(name).look);
        ++i;
    }
    auto show = [&](auto change) {
        auto plate = Make({320, 150}, place());
        plate->SetStyle(BackgroundStyle::Find("card"));
        plate->Change(change);
        ++i;
    };
    show([](BackgroundLook& l) {
        l.enableCornerOffset = true;
        l.trapezoidAngleLeft = 15;
        l.trapezoidAngleRight = -15;
        l.enablePattern = true;
        l.patternSprite = "icons/star";
        l.patternTiling = {2, 2};
        l.patternColor = Color::Hex(0xFFC93C, 0.4f);
        l.patternRotation = 20;
    });
    show([](BackgroundLook& l) {
        l.enableFrame = true;
        l.frameOverlay = false;
        l.frameThicknessUniform = 14;
        l.frameColorMode = FrameColorMode::Gradient;
    });
    show([](BackgroundLook& l) {
        l.enableFrame = l.enableSpeechBubble = true;
        l.frameOverlay = false;
        l.frameThicknessUniform = 8;
        l.frameColor = Color::Hex(0xFFC93C);
        l.bubbleSide = BubbleSide::Left;
        l.bubblePosition = 40;
    });
    show([](BackgroundLook& l) {
        l.bevelFillEnabled = true;
        l.bevelFillSize = 10;
        l.bevelFillHighlight = l.bevelFillShadow = 0.7f;
        l.enableInnerShadow = true;
    });
    show([](BackgroundLook& l) {
        l.use4WayCornerRadius = true;
        l.radius4 = {70, 10, 70, 10};
        l.use4WayOutline = true;
        l.outline4 = {3, 3, 3, 20};
    });
    show([](BackgroundLook& l) {
        l.enableShine = l.shineDebug = true;
        l.shineColor = Color::White();
        l.enableGlow = l.glowOutlineEnabled = true;
    });
    KeepShot("kit_backgrounds");
}

}  // namespace
