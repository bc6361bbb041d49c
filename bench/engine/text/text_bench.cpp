// What a text costs: letters that no text has needed before, and laying out what is known.
#include <benchmark/benchmark.h>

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

}  // namespace
