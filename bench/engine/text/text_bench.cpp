// What a text costs: letters that no text has needed before, and laying out what is known.
#include <benchmark/benchmark.h>

#include <string>

#include "engine/text/fonts.h"
#include "engine/text/rich_text.h"
#include "engine/text/text_layout.h"

namespace {

// A panel opened in Chinese for the first time.
void DrawNewLetters(benchmark::State& state) {
    constexpr char32_t first = U'\u5800';
    constexpr int count = 200;
    int face = Fonts::FaceFor(first);
    std::vector<uint32_t> glyphs;
    for (char32_t letter = first; letter < first + count; ++letter)
        glyphs.push_back(Fonts::Shape(face, {&letter, 1}, false).front().glyph);
    for (auto _ : state)
        for (uint32_t glyph : glyphs) benchmark::DoNotOptimize(Fonts::Draw(face, glyph));
    state.SetItemsProcessed(state.iterations() * count);
}
BENCHMARK(DrawNewLetters)->Unit(benchmark::kMillisecond);

void LayOut(benchmark::State& state, const char* text) {
    TextFormat format;
    format.size = 30;
    for (auto _ : state) benchmark::DoNotOptimize(TextLayout(text, format, {0, 0, 400, 300}));
}
BENCHMARK_CAPTURE(LayOut, Number, "1,250");
BENCHMARK_CAPTURE(LayOut, English,
                  "The <color=yellow>castle</color> of the enemy has lost <size=50>45%</size> of its walls.");
BENCHMARK_CAPTURE(LayOut, Chinese, "选择一名士兵，向后拉，然后松手。敌人的城堡已经失去了45%的城墙。");
BENCHMARK_CAPTURE(LayOut, Arabic, "قلعة <color=yellow>الخصم</color> خسرت <size=50>45%</size> من جدرانها.");
BENCHMARK_CAPTURE(LayOut, Thai, "ปราสาทของศัตรูเสียกำแพงไปแล้ว <size=50>45%</size> เลือกนักรบ ดึงไปข้างหลัง แล้วปล่อย");

// What nobody should write: a word that never ends, and tags that are never closed. Ten times as much must take ten
// times as long, no more.
void LayOutEndless(benchmark::State& state, const char* unit) {
    std::string text;
    for (int i = 0; i < state.range(0); ++i) text += unit;
    for (auto _ : state) benchmark::DoNotOptimize(TextLayout(text, {.mostLines = 1}, {0, 0, 400, 300}));
}
BENCHMARK_CAPTURE(LayOutEndless, Word, "a")->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LayOutEndless, Tags, "<b>")->Arg(4000)->Arg(40000)->Unit(benchmark::kMillisecond);

}  // namespace
