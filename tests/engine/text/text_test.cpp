#include <gmock/gmock.h>

#include <set>

#include "engine/math/random.h"
#include "engine/text/rich_text.h"
#include "engine/text/text_layout.h"

using testing::ElementsAre;

namespace {

std::string Shown(std::string_view tagged) {
    std::string shown;
    for (char32_t letter : RichText(tagged, 40).letters) shown += letter < 128 ? char(letter) : '*';
    return shown;
}

TEST(RichTexts, KnowTheirTagsAndLeaveTheRestAsItIs) {
    struct Case {
        const char *tagged, *shown;
    };
    for (Case c : {
             Case{"a<color=red>b</color>c", "abc"},
             Case{"<size=50><color=#12345678>deep</size> closed together", "deep closed together"},
             Case{"<uppercase>loud</uppercase> calm", "LOUD calm"},
             Case{"<b>a<i>b<b>c</b>d</i>e</i></b>f</b>", "abcde</i>f</b>"},
             Case{"5 <sprite name=coin> for <b>you</b>", "5 * for you"},
             Case{"1 < 2 <unknown> <color=mud> </color> <", "1 < 2 <unknown> <color=mud> </color> <"},
             Case{"<wave f=3 a=5>hop", "hop"},
             Case{"\xff\xe5\x9f", "???"},
             Case{"", ""},
         })
        EXPECT_EQ(Shown(c.tagged), c.shown);
    RichText text("a<color=red>b<size=50%>c</color>d", 40);
    EXPECT_EQ(text.table[text.looks[1]].color, Color::Hex(0xFF4B4B));
    EXPECT_EQ(text.table[text.looks[2]].size, 20);
    EXPECT_EQ(text.table[text.looks[3]], TextLook());
    EXPECT_EQ(RichText("<uppercase>né жук", 40).letters, U"NÉ ЖУК");
}

// What players and translators type must never bring the game down.
TEST(RichTexts, SurviveDamagedTags) {
    const std::string whole =
        "<color=#FFC93C>a</color><size=\"50%\">b<wave f=4 a=3>城</wave><sprite name=\"coin\"></size>";
    RandomSource random(7);
    for (int round = 0; round < 3000; ++round) {
        std::string damaged = whole;
        for (int i = 0; i < 4; ++i) damaged[size_t(random.Range(0, int(damaged.size())))] = char(random.Range(0, 256));
        damaged.erase(size_t(random.Range(0, int(damaged.size()))), size_t(random.Range(0, 9)));
        RichText text(damaged, 40);
        ASSERT_EQ(text.looks.size(), text.letters.size());
        for (uint16_t look : text.looks) ASSERT_LT(look, text.table.size());
        TextLayout(damaged, {.smallestSize = 10, .mostLines = 1}, {0, 0, 100, 50});
    }
}

std::vector<int> LettersFromLeft(const TextLayout& layout) {
    auto glyphs = layout.glyphs;
    std::stable_sort(glyphs.begin(), glyphs.end(),
                     [](auto& a, auto& b) { return a.area.Centre().x < b.area.Centre().x; });
    std::vector<int> letters;
    for (auto& glyph : glyphs) letters.push_back(glyph.letter);
    return letters;
}

TEST(TextLayouts, BreakAtWords) {
    TextFormat format;
    float word = TextLayout::Measure("castle", format).x;
    TextLayout words("castle castle castle", format, {0, 0, word * 2.5f, 300});
    EXPECT_EQ(words.lines.size(), 2u);
    EXPECT_EQ(TextLayout("unbreakable", format, {0, 0, 20, 300}).lines.size(), 1u);
    EXPECT_EQ(TextLayout("two\nlines\n", format, {0, 0, 900, 300}).lines.size(), 3u);
    TextLayout chinese("城堡升级城堡。", format, {0, 0, 245, 300});
    EXPECT_EQ(chinese.lines.size(), 2u);
    EXPECT_GT(chinese.lines[1].right - chinese.lines[1].left, 60);  // the full stop took a word with it
}

TEST(TextLayouts, KeepRoomForPictures) {
    TextLayout coins("3<sprite name=coin><sprite name=coin>!", {}, {0, 0, 900, 100});
    ASSERT_EQ(coins.pictures.size(), 2u);
    ASSERT_EQ(coins.glyphs.size(), 2u);
    EXPECT_EQ(coins.pictures[0].sprite, "coin");
    EXPECT_GE(coins.pictures[0].area.x, coins.glyphs[0].area.Centre().x);
    EXPECT_GE(coins.pictures[1].area.x, coins.pictures[0].area.Max().x);
    EXPECT_GE(coins.glyphs[1].area.Centre().x, coins.pictures[1].area.Max().x);
    float upToCoin = TextLayout::Measure("It costs 1,250", {}).x + 10;
    TextLayout price("It costs 1,250 <sprite name=coin>", {}, {0, 0, upToCoin, 200});
    ASSERT_EQ(price.lines.size(), 2u);
    EXPECT_GT(price.pictures[0].area.x, price.lines[1].left + 40);  // the amount went along
}

TEST(TextLayouts, StandWhereTheyShould) {
    TextFormat format;
    format.alignment = {1, 1};
    TextLayout corner("Win!", format, {-100, -50, 200, 100});
    EXPECT_FLOAT_EQ(corner.lines[0].right, 100);
    EXPECT_FLOAT_EQ(corner.lines[0].baseline + corner.lines[0].ascent, 50);
    format.alignment = {0.5f, 0.5f};
    TextLayout middle("Win!", format, {-100, -50, 200, 100});
    EXPECT_NEAR(middle.lines[0].left, -middle.lines[0].right, 0.01f);
}

TEST(TextLayouts, StandStillWhileSecondsRun) {
    const auto widthOf = [](const char* time) { return TextLayout::Measure(time, {.isTicking = true}).x; };
    EXPECT_FLOAT_EQ(widthOf("11h 11m 11s"), widthOf("20h 58m 36s"));
}

TEST(TextLayouts, RunFromRightToLeftWhereTheScriptDoes) {
    TextFormat format;
    TextLayout hebrew("אבג 12", format, {0, 0, 900, 100});
    EXPECT_THAT(LettersFromLeft(hebrew), ElementsAre(4, 5, 2, 1, 0));
    format.isRightToLeft = true;
    format.alignment = {1, 0.5f};
    TextLayout paragraphs("\nגד!", format, {0, 0, 900, 200});
    EXPECT_THAT(LettersFromLeft(paragraphs), ElementsAre(3, 2, 1));
    TextLayout broken("אבגד אבגד", format, {0, 0, 120, 200});
    ASSERT_EQ(broken.lines.size(), 2u);
    float firstEnd = 0, secondEnd = 0;
    for (auto& glyph : broken.glyphs)
        (glyph.letter < 5 ? firstEnd : secondEnd) =
            std::max(glyph.letter < 5 ? firstEnd : secondEnd, glyph.area.Max().x);
    EXPECT_NEAR(firstEnd, secondEnd, 0.5f);
    format.alignment = {0, 0.5f};
    TextLayout atTheLeft("אבגד אבגד\nאב", format, {0, 0, 900, 200});
    EXPECT_FLOAT_EQ(atTheLeft.lines[0].left, 0);
    EXPECT_FLOAT_EQ(atTheLeft.lines[0].right, atTheLeft.lines[1].right);
    TextLayout mixed("אב ab", format, {0, 0, 900, 100});
    EXPECT_THAT(LettersFromLeft(mixed), ElementsAre(3, 4, 1, 0));
}

// An Arabic letter looks different beside others: it reaches out to them.
TEST(TextLayouts, JoinArabicLettersAndKeepNumbersAndNamesReadable) {
    std::set<std::pair<float, float>> shapes;
    for (const char* text : {"ع", "ععع"})
        for (const auto& glyph : TextLayout(text, {}, {0, 0, 900, 100}).glyphs) shapes.emplace(glyph.uv.x, glyph.uv.y);
    EXPECT_EQ(shapes.size(), 4u);
    auto order = [](const char* text) { return LettersFromLeft(TextLayout(text, {}, {0, 0, 900, 100})); };
    EXPECT_THAT(order("دب 12"), ElementsAre(3, 4, 1, 0));
    EXPECT_THAT(order("دب 1,250!"), ElementsAre(8, 3, 4, 5, 6, 7, 1, 0));
    EXPECT_THAT(order("دب ab دب"), ElementsAre(7, 6, 3, 4, 1, 0));
}

// A bar shows where the line ends in a room that has place for a little more.
TEST(TextLayouts, BreakBetweenWordsThatHaveNoBlanks) {
    for (const char* marked : {"ปราสาทของคุณ|ชนะแล้ว", "ปราสาท|สี่\u00A0หลัง", "ขีดเส้นตรงหนึ่งเส้น |ที่เหลือล้มหมด", "进行20场|战斗",
                               "花费100颗|宝石", "お城を20回|こわす", "今日の|クエスト", "お城を|3日間",
                               "3連射。|おばあちゃん", "待って|ください", "ゲームは|開いています"}) {
        std::string text = marked;
        const size_t bar = text.find('|');
        const size_t first = FromUtf8(marked).find(U'|');
        text.erase(bar, 1);
        const float width = TextLayout::Measure(text.substr(0, bar), {}).x + 45;
        const TextLayout layout(text, {}, {0, 0, width, 300});
        ASSERT_EQ(layout.lines.size(), 2u) << marked;
        int secondLine = 99;
        for (const auto& glyph : layout.glyphs)
            if (glyph.area.Centre().y < layout.lines[0].baseline - layout.lines[0].descent)
                secondLine = std::min(secondLine, glyph.letter);
        EXPECT_EQ(secondLine, int(first)) << marked;
    }
    EXPECT_EQ(TextLayout("ปราสาท", {}, {0, 0, 40, 300}).lines.size(), 1u);
}

TEST(TextLayouts, ShrinkToFitButNotBelowTheSmallestSize) {
    TextFormat format;
    format.smallestSize = 10;
    format.wraps = false;
    TextLayout fitted("A rather long title", format, {0, 0, 150, 50});
    EXPECT_LE(fitted.size.x, 150.5f);
    EXPECT_GT(fitted.size.x, 130);
    EXPECT_FLOAT_EQ(TextLayout("A rather long title", format, {0, 0, 15, 50}).fontSize, 10);
}

TEST(TextLayouts, EndInDotsWhereLinesRunOut) {
    Rect dots = TextLayout("…", {}, {}).glyphs.front().uv;
    auto isDots = [&](const TextLayout::Glyph& glyph) { return glyph.uv == dots; };
    for (const char* text : {"castle castle castle", "unbreakable", "敌人的城堡已经失去了", "טירה של האויב",
                             "قلعة الخصم سقطت", "ปราสาทของคุณชนะแล้ว", "ab <sprite name=coin> ab"})
        for (float width : {60.f, 75.f, 90.f}) {
            TextFormat format{.mostLines = 1};
            TextLayout cut(text, format, {0, 0, width, 50});
            ASSERT_EQ(cut.lines.size(), 1u);
            EXPECT_LE(cut.size.x, width) << text;
            EXPECT_GT(cut.size.x, width / 3) << text;
            EXPECT_EQ(std::count_if(cut.glyphs.begin(), cut.glyphs.end(), isDots), 1) << text;
            TextLayout whole(text, format, {0, 0, 900, 50});
            EXPECT_TRUE(std::none_of(whole.glyphs.begin(), whole.glyphs.end(), isDots)) << text;
        }
}

}  // namespace
