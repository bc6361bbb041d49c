#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <set>

#include "engine/text/outline.h"
#include "engine/text/rich_text.h"
#include "tests/engine/text/painter.h"

namespace {

// Curves whose handles are 0.5523 of the radius long make a circle.
void AddCircle(Outline& outline, Vec2 centre, float radius, float turn) {
    Vec2 spoke{radius, 0};
    outline.MoveTo(centre + spoke);
    for (int quarter = 0; quarter < 4; ++quarter) {
        Vec2 next = spoke.Left() * turn;
        outline.CurveTo(centre + spoke + next * 0.5523f, centre + next + spoke * 0.5523f, centre + next);
        spoke = next;
    }
}

TEST(Outlines, TellHowFarTheirEdgeIs) {
    constexpr float reach = 6;
    constexpr Vec2 centre{3.3f, -2.8f};
    for (float turn : {1.f, -1.f}) {
        Outline ring;
        AddCircle(ring, centre, 20, turn);
        AddCircle(ring, centre, 11, -turn);
        Outline::Field field = ring.DistanceField(reach);
        ASSERT_EQ(field.bytes.size(), size_t(field.width * field.height));
        for (int row = 0; row < field.height; ++row)
            for (int x = 0; x < field.width; ++x) {
                Vec2 pixel{float(field.left + x) + 0.5f, float(field.bottom + field.height - 1 - row) + 0.5f};
                float away = Distance(pixel, centre);
                float inside = std::clamp(std::min(20 - away, away - 11), -reach, reach);
                ASSERT_NEAR(field.bytes[size_t(row * field.width + x)], 127.5f + inside / reach * 127.5f, 4)
                    << pixel.x << " " << pixel.y;
            }
    }
}

TEST(Letters, ExistInEveryLanguageOfTheGame) {
    for (const char* letters :
         {"ABCXYZabcxyz0123456789+-×%/:;.,!?…'\"“”’()[]<>&@#°•→€", "ÄÖÜäöüßéèêçñÁÍÓøåŁłŞğ", "БЖЯбжя",
          "城堡升级选择士兵向后拉然后松手，。！？：（）￥", "城堡升級選擇", "אבגדהוזחטיכלמנסעפצקרשתךםןףץ₪",
          "ءآأؤإئابةتثجحخدذرزسشصضطظعغفقكلمنهوىيًّ،؛؟ـ", "กขคงจฉชซญฎฏฐณดตถทธนบปผฝพฟภมยรลวศษสหฬอฮะาำเแโใไๆ฿"})
        for (char32_t letter : FromUtf8(letters))
            EXPECT_NE(Fonts::Shape(Fonts::FaceFor(letter), {&letter, 1}, false).front().glyph, 0u)
                << std::hex << int(letter);
}

// The same letter, as each of them writes it. Leaves a picture to look at in build/shots.
TEST(Letters, AreThoseOfTheLanguage) {
    Painter sheet(900, 480, Color::Hex(0x5E81BA));
    std::map<char32_t, std::set<std::pair<float, float>>> shapes;
    float top = 480;
    for (const char* typeface : {"Noto Sans CJK JP", "Noto Sans CJK TC", "Noto Sans CJK SC", "Noto Sans CJK KR"}) {
        Fonts::SetFallback(typeface);
        const TextLayout layout = sheet.Write("直込画連骨。", {.size = 100}, {0, top -= 120, 900, 120}, {5, {0, -5}});
        for (const auto& glyph : layout.glyphs) shapes[U"直込画連骨。"[glyph.letter]].emplace(glyph.uv.x, glyph.uv.y);
    }
    Fonts::SetFallback("");
    std::filesystem::create_directories("build/shots");
    sheet.image.SavePng("build/shots/shared_letters.png");
    for (const auto& [letter, seen] : shapes) EXPECT_GE(seen.size(), 2u) << std::hex << int(letter);
}

TEST(Letters, AreEquallySharpAtEverySize) {
    auto paint = [](float size) {
        TextFormat format;
        format.size = size;
        format.color = Color::White();
        Painter painter(int(size * 5), int(size * 2), Color::Black());
        painter.Write("Rag 8", format, {0, 0, size * 5, size * 2});
        float ink = 0, blurred = 0;
        for (Color32 pixel : painter.image.pixels) {
            ink += float(pixel.r) / 255;
            blurred += pixel.r > 12 && pixel.r < 243;
        }
        // The ink grows with the area, the blurred rim only with the length of the edges.
        return std::pair(ink / size / size, blurred / size);
    };
    auto [ink, blurred] = paint(120);
    for (float size : {16.f, 24.f, 48.f, 300.f}) {
        EXPECT_NEAR(paint(size).first, ink, ink * 0.04f) << size;
        EXPECT_NEAR(paint(size).second, blurred, blurred * 0.25f) << size;
    }
}

// Leaves a picture to look at in build/shots.
TEST(Letters, FillASheetWithEveryScriptAndSize) {
    Painter sheet(1600, 1000, Color::Hex(0x5E81BA));
    auto write = [&](const char* text, float size, Rect room, Vec2 alignment, TextFormat format = {}) {
        format.size = size;
        format.alignment = alignment;
        TextLayout layout =
            sheet.Write(text, format, room, {std::max(1.5f, size / 16), {0, -std::max(1.f, size / 20)}});
        EXPECT_LE(layout.size.x, room.width) << text;
        EXPECT_LE(layout.size.y, room.height) << text;
    };
    float top = 990;
    for (float size : {16.f, 24.f, 48.f, 114.f}) {
        top -= size * 1.45f;
        write("Win 1,250￥ 城堡 טירה قلعة ผู้", size, {20, top, 1560, size * 1.45f}, {0, 0.5f});
    }
    top -= 230;
    write(
        "The <color=#FFC93C>castle</color> of the enemy has lost <size=50>45%</size> of its walls. "
        "<uppercase>Fire at will!</uppercase> It <color=red>burns <color=green>and</color> glows.",
        30, {20, top, 480, 220}, {0, 1});
    write("敌人的<color=#FFC93C>城堡</color>已经失去了<size=50>45%</size>的城墙。选择一名士兵，向后拉，然后松手。", 30,
          {560, top, 480, 220}, {0.5f, 1});
    write("הטירה של <color=#FFC93C>האויב</color> איבדה <size=50>45%</size> מהחומות שלה. בחר חייל, משוך לאחור ושחרר!",
          30, {1100, top, 480, 220}, {1, 1});
    TextFormat gold;
    gold.corners = {Color::Hex(0xFF9A2E), Color::Hex(0xFFE14B), Color::Hex(0xFFE14B), Color::Hex(0xFF9A2E)};
    write("Win 城&8!", 300, {0, top - 390, 1600, 390}, {0.5f, 0.5f}, gold);
    std::filesystem::create_directories("build/shots");
    sheet.image.SavePng("build/shots/letters.png");
}

}  // namespace
