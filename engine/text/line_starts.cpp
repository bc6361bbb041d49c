#include "engine/text/line_starts.h"

#include <unicode/brkiter.h>

#include <algorithm>
#include <memory>

#include "engine/base/log.h"

namespace {

using Dictionary = std::unique_ptr<icu::BreakIterator>;

bool NeedsNoBlanks(char32_t c) {
    return (c > 0xE00 && c < 0xE5C) || (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000;
}

// Only Japanese has these.
bool IsKana(char32_t c) { return c >= 0x3041 && c < 0x30FB; }

Dictionary Checked(icu::BreakIterator* read, UErrorCode trouble) {
    if (U_FAILURE(trouble)) Log::Error("The dictionary of words is missing; install the package libicu72");
    return Dictionary(U_FAILURE(trouble) ? nullptr : read);
}

// Both are read with the first text that needs them, and kept.
icu::BreakIterator* Words() {
    static const Dictionary words = [] {
        UErrorCode trouble = U_ZERO_ERROR;
        auto read = icu::BreakIterator::createWordInstance(icu::Locale::getRoot(), trouble);
        return Checked(read, trouble);
    }();
    return words.get();
}

icu::BreakIterator* JapanesePhrases() {
    static const Dictionary phrases = [] {
        UErrorCode trouble = U_ZERO_ERROR;
        auto read = icu::BreakIterator::createLineInstance("ja@lw=phrase", trouble);
        return Checked(read, trouble);
    }();
    return phrases.get();
}

bool IsOneOf(std::u32string_view letters, char32_t letter) { return letters.find(letter) != letters.npos; }

// A Japanese word goes on with small words that belong to it, so only whole phrases may be parted. The dictionary
// takes some beginnings for phrases, such as the polite お and ご, and some endings.
void FindPhrases(icu::BreakIterator& phrases, const icu::UnicodeString& written, std::u32string_view text,
                 std::vector<bool>& starts) {
    size_t start = 0;
    for (int from = 0, to = phrases.next(); to != icu::BreakIterator::DONE; from = to, to = phrases.next()) {
        const size_t end = start + size_t(written.countChar32(from, to - from));
        const bool isPart = end == start + 1 || IsOneOf(U"おごこじだっ", text[end - 1]);
        if (end < text.size() && !isPart && text[end] != U'て')
            starts[end] = NeedsNoBlanks(text[end - 1]) || NeedsNoBlanks(text[end]);
        start = end;
    }
}

void FindWords(icu::BreakIterator& words, const icu::UnicodeString& written, std::u32string_view text,
               std::vector<bool>& starts) {
    bool followsMark = true;
    size_t word = 0;
    for (int from = 0, to = words.next(); to != icu::BreakIterator::DONE; from = to, to = words.next()) {
        const auto length = size_t(written.countChar32(from, to - from));
        const bool isMark = words.getRuleStatus() < UBRK_WORD_NONE_LIMIT;
        // A single letter counts something or ends a phrase: it stays with what is before it.
        if (word > 0 && !isMark && text[word - 1] != U'\u00A0' && (length > 1 || followsMark))
            starts[word] = NeedsNoBlanks(text[word - 1]) || NeedsNoBlanks(text[word]);
        followsMark = isMark;
        word += length;
    }
}

}  // namespace

std::vector<bool> FindLineStarts(std::u32string_view text) {
    if (std::ranges::none_of(text, NeedsNoBlanks)) return {};
    const bool isJapanese = std::ranges::any_of(text, IsKana);
    icu::BreakIterator* const dictionary = isJapanese ? JapanesePhrases() : Words();
    if (!dictionary) return {};
    const auto written = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()), int(text.size()));
    dictionary->setText(written);
    std::vector<bool> starts(text.size());
    (isJapanese ? FindPhrases : FindWords)(*dictionary, written, text, starts);
    return starts;
}
