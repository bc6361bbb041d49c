/*
 * Writes each message to standard error behind a word for its level, then hands it to the listener
 * without that word. Exceptions caught by Guard take the same way, as errors.
 */
#include "engine/base/log.h"

#include <cstdio>
#include <exception>
#include <utility>

namespace Log {
namespace {

Listener listening;

void Write(Level level, std::string_view text) {
    // In the order of Level, whose number is the index.
    static constexpr const char* prefixes[] = {"", "warning: ", "error: "};
    // A view needn't end in a null character, so its length goes along.
    std::fprintf(stderr, "%s%.*s\n", prefixes[int(level)], int(text.size()), text.data());
    if (listening) listening(level, text);
}

}  // namespace

void Info(std::string_view text) { Write(Level::Info, text); }
void Warning(std::string_view text) { Write(Level::Warning, text); }
void Error(std::string_view text) { Write(Level::Error, text); }

void Guard(std::string_view what, const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& e) {
        Error(std::string(what) + ": " + e.what());
    } catch (...) {
        Error(std::string(what) + ": unknown exception");
    }
}

Listener Listen(Listener listener) { return std::exchange(listening, std::move(listener)); }

}  // namespace Log
