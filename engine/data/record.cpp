/*
 * Turns colours into hex text and back, leaving out the opacity when it is full.
 */
#include "engine/data/record.h"

#include <charconv>
#include <cstdio>

namespace records {

Json Form<Color>::Write(const Color& color) {
    Color32 c = color;
    char text[10];
    std::snprintf(text, sizeof(text), c.a == 255 ? "#%02X%02X%02X" : "#%02X%02X%02X%02X", c.r, c.g, c.b, c.a);
    return text;
}

void Form<Color>::Read(const Json& json, Color& color) {
    const std::string& text = json.As<std::string>();
    uint32_t bits = 0;
    const char* end = text.data() + text.size();
    // The parse must reach the end: "#12G456" stops at the G and is refused.
    bool isHex = (text.size() == 7 || text.size() == 9) && text[0] == '#' &&
                 std::from_chars(text.data() + 1, end, bits, 16).ptr == end;
    if (!isHex) throw JsonError("expected a colour like #FFC93C");
    // "#FFC93C80" splits into FFC93C and 0x80, 128 / 255, about 0.5 opacity.
    color = text.size() == 7 ? Color::Hex(bits) : Color::Hex(bits >> 8, float(bits & 255) / 255);
}

}  // namespace records
