#include <gtest/gtest.h>

#include <filesystem>

#include "tests/engine/text/painter.h"

namespace {

TEST(Sheets, ShowEveryScriptAndSize) {
    std::filesystem::create_directories("build/shots");
    Painter sheet(1600, 1500, Color::Hex(0x5E81BA));
    TextStyle bold{.outline = 3, .shadow = {0, -3}};
    TextFormat left;
    left.alignment = {0, 0.5f};
    float top = 1490;
    for (float size : {16.f, 24.f, 48.f, 120.f}) {
        left.size = size;
        float height = size * 1.45f;
        top -= height;
        bold.outline = std::max(1.5f, size / 14);
        bold.shadow = {0, -std::max(1.f, size / 20)};
        sheet.Write("Fire at Will! 城堡 טירה 1,250￥", left, {20, top, 1560, height}, bold);
    }
    left.size = 30;
    left.alignment = {0, 1};
    sheet.Write("The <color=#FFC93C>castle</color> of the enemy has lost <size=50>45%</size> of its walls. "
                "<uppercase>Fire at will!</uppercase> It <color=red>burns <color=green>and</color> glows.",
                left, {20, top - 260, 480, 250}, {.outline = 2, .shadow = {0, -2}});
    sheet.Write("敌人的<color=#FFC93C>城堡</color>已经失去了<size=50>45%</size>的城墙。选择一名士兵，向后拉，然后松手。", left,
                {540, top - 260, 480, 250}, {.outline = 2, .shadow = {0, -2}});
    left.alignment = {1, 1};
    sheet.Write("הטירה של <color=#FFC93C>האויב</color> איבדה <size=50>45%</size> מהחומות שלה. בחר חייל, משוך לאחור ושחרר!", left,
                {1060, top - 260, 480, 250}, {.outline = 2, .shadow = {0, -2}});
    top -= 270;
    TextFormat title;
    title.size = 300;
    title.corners = {Color::Hex(0xFF9A2E), Color::Hex(0xFFE14B), Color::Hex(0xFFE14B), Color::Hex(0xFF9A2E)};
    sheet.Write("Win 城&8!", title, {0, top - 420, 1600, 420}, {.outline = 14, .shadow = {0, -12}});
    sheet.image.SavePng("build/shots/text_sizes.png");
}

}  // namespace
