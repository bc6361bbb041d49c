#include "engine/text/line_starts.h"

#include <unicode/brkiter.h>

#include <algorithm>
#include <memory>

#include "engine/base/log.h"

namespace {

bool NeedsNoBlanks(char32_t c) {
    return (c > 0xE00 && c < 0xE5C) || (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000;
}

// Read with the first text that needs it, and kept.
icu::BreakIterator* Dictionary() {
    static const std::unique_ptr<icu::BreakIterator> dictionary = [] {
        UErrorCode trouble = U_ZERO_ERROR;
        std::unique_ptr<icu::BreakIterator> read(
            icu::BreakIterator::createWordInstance(icu::Locale::getRoot(), trouble));
        if (U_FAILURE(trouble)) Log::Error("The dictionary of words is missing; install the package libicu72");
        return U_FAILURE(trouble) ? nullptr : std::move(read);
    }();
    return dictionary.get();
}

}  // namespace

std::vector<bool> FindLineStarts(std::u32string_view text) {
    if (std::none_of(text.begin(), text.end(), NeedsNoBlanks) || !Dictionary()) return {};
    const auto written = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()), int(text.size()));
    Dictionary()->setText(written);
    std::vector<bool> starts(text.size());
    bool followsMark = true;
    size_t word = 0;
    for (int from = 0, to = Dictionary()->next(); to != icu::BreakIterator::DONE;
         from = to, to = Dictionary()->next()) {
        const auto length = size_t(written.countChar32(from, to - from));
        const bool isMark = Dictionary()->getRuleStatus() < UBRK_WORD_NONE_LIMIT;
        // A single letter counts something or ends a phrase: it stays with what is before it.
        if (word > 0 && !isMark && (length > 1 || followsMark))
            starts[word] = NeedsNoBlanks(text[word - 1]) || NeedsNoBlanks(text[word]);
        followsMark = isMark;
        word += length;
    }
    return starts;
}
