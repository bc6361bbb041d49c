#pragma once
#include <ranges>

#include "engine/base/log.h"
#include "engine/data/paths.h"
#include "engine/data/record.h"

// What the service knows of all players: who has paid for what, and used which code. It is written twice, since what
// was paid for must not be lost with one spoilt file.
namespace Kept {

inline std::array<std::filesystem::path, 2> BothOf(const std::filesystem::path& file) {
    return {file, file.string() + ".copy"};
}

// Nothing before the first time. A file that nobody can read is put aside: otherwise no purchase would ever work again.
template <class T>
T Read(const std::filesystem::path& file) {
    for (const auto& one : BothOf(file)) {
        const auto text = ReadFile(one);
        if (!text) continue;
        try {
            return FromText<T>(*text, one.string());
        } catch (const JsonError& damage) {
            Log::Error(std::string("Put aside, as nobody can read it: ") + damage.what());
            std::filesystem::rename(one, one.string() + ".damaged");
        }
    }
    return {};
}

// The file itself comes last: until then nothing has changed.
template <class T>
void Write(const std::filesystem::path& file, const T& value) {
    std::filesystem::create_directories(file.parent_path());
    for (const auto& one : BothOf(file) | std::views::reverse) WriteFile(one, ToText(value));
}

}  // namespace Kept
