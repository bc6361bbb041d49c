/*
 * Measures what saving costs in three stages: turning records into text and back, writing a whole
 * save whose values are such texts, and flushing changed preferences to a file.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/data/preferences.h"
#include "engine/data/record.h"

namespace {

struct Card {
    std::string id = "Wrecker";
    int level = 3, pieces = 120;
    float progress = 0.25f;
    static void Fields(auto& field) {
        field("id", &Card::id)("level", &Card::level)("pieces", &Card::pieces)("progress", &Card::progress);
    }
};

// The cards of a whole collection, as every save writes them.
void WriteAndReadCards(benchmark::State& state) {
    std::vector<Card> cards(32);
    for (auto _ : state) benchmark::DoNotOptimize(FromText<std::vector<Card>>(ToText(cards)));
}
BENCHMARK(WriteAndReadCards)->Unit(benchmark::kMicrosecond);

// A whole save: texts that are documents themselves, written anew with every change.
void WriteSave(benchmark::State& state) {
    OrderedMap<std::string> save;
    // Each value is itself the text of five cards, so writing the save has to treat finished
    // documents as plain strings.
    for (int i = 0; i < 200; ++i) save["Feature" + std::to_string(i)] = ToText(std::vector<Card>(5));
    size_t bytes = 0;
    for (auto _ : state) bytes += ToText(save).size();
    state.SetBytesProcessed(int64_t(bytes));
}
BENCHMARK(WriteSave)->Unit(benchmark::kMicrosecond);

void FlushOfPreferences(benchmark::State& state) {
    auto file = std::filesystem::temp_directory_path() / "castles-bench.db";
    {
        // The inner block closes the store before its file is removed.
        Preferences store(file);
        int frame = 0;
        for (auto _ : state) {
            ++frame;
            // The frame number makes all 20 values differ from those of the last flush, so no
            // round writes unchanged data.
            for (int key = 0; key < 20; ++key) store.SetInt("key" + std::to_string(key), frame);
            store.Flush();
        }
    }
    std::filesystem::remove(file);
}
BENCHMARK(FlushOfPreferences)->Unit(benchmark::kMicrosecond);

}  // namespace
