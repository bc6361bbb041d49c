#include "engine/text/thai_words.h"

#include <thai/thbrk.h>

#include <algorithm>

#include "engine/base/log.h"

namespace {

bool IsThai(char32_t c) { return c > 0xE00 && c < 0xE5C; }

// The dictionary knows an alphabet of one byte a letter. Other scripts are all one to it.
thchar_t ToThaiByte(char32_t c) { return IsThai(c) ? thchar_t(c - 0xE00 + 0xA0) : c < 128 && c ? thchar_t(c) : '?'; }

// Read with the first Thai text, and kept.
ThBrk* Dictionary() {
    static ThBrk* const dictionary = [] {
        ThBrk* read = th_brk_new(nullptr);
        if (!read) Log::Error("The dictionary of Thai words is missing; install the package libthai-data");
        return read;
    }();
    return dictionary;
}

}  // namespace

std::vector<bool> FindThaiWords(std::u32string_view text) {
    if (std::none_of(text.begin(), text.end(), IsThai) || !Dictionary()) return {};
    std::basic_string<thchar_t> bytes(text.size(), 0);
    std::transform(text.begin(), text.end(), bytes.begin(), ToThaiByte);
    std::vector<int> breaks(text.size());
    const int count = th_brk_find_breaks(Dictionary(), bytes.c_str(), breaks.data(), breaks.size());
    std::vector<bool> begins(text.size());
    for (int i = 0; i < count; ++i) {
        const auto at = size_t(breaks[size_t(i)]);
        if (at && at < text.size() && IsThai(text[at - 1]) && IsThai(text[at])) begins[at] = true;
    }
    return begins;
}
