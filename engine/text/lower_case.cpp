#include "engine/text/lower_case.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>

std::string LowerCase(std::string_view text) {
    const auto written = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int(text.size())));
    icu::UnicodeString small;
    for (int i = 0; i < written.length(); i = written.moveIndex32(i, 1)) small.append(u_tolower(written.char32At(i)));
    std::string result;
    return small.toUTF8String(result);
}
