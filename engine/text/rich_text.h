#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"

// How a stretch of text differs from the rest.
struct TextLook {
    std::optional<Color> color;
    std::optional<float> size;
    bool isUppercase = false;
    float waveSpeed = 0, waveHeight = 0;  // letters that bob up and down
    std::string sprite;                   // a picture in the place of a letter
    friend bool operator==(const TextLook&, const TextLook&) = default;
};

// Stands in the text where a picture is.
constexpr char32_t PictureLetter = U'\uFFFC';

// A text with tags in it, taken apart into letters and looks:
//
//   <color=#FFC93C>, <color=red>, <size=50>, <size=120%>, <uppercase>, <b>,
//   <wave f=4 a=3>, <sprite name=coin>, each closed by </color> and so on
//
// A tag that is never closed holds to the end. What is no known tag stays as it is written.
struct RichText {
    std::u32string letters;
    std::vector<uint16_t> looks;  // for each letter, an index into `table`
    std::vector<TextLook> table;

    RichText(std::string_view tagged, float baseSize);
};

// Damaged bytes become question marks.
std::u32string FromUtf8(std::string_view text);
