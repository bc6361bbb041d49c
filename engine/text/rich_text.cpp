#include "engine/text/rich_text.h"

#include <algorithm>
#include <charconv>
#include <clocale>
#include <cwctype>
#include <map>

// So many more bytes belong to a letter that begins with this one; -1 if none does.
static int BytesAfter(uint8_t lead) {
    if (lead < 0x80) return 0;
    if (lead < 0xC2 || lead >= 0xF5) return -1;
    return lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
}

std::u32string FromUtf8(std::string_view text) {
    std::u32string letters;
    for (size_t i = 0; i < text.size();) {
        auto lead = uint8_t(text[i++]);
        int more = BytesAfter(lead);
        char32_t letter = more <= 0 ? lead : lead & (0x3F >> more);
        bool isWhole = more >= 0 && i + size_t(more) <= text.size();
        for (int k = 0; isWhole && k < more; ++k) {
            isWhole = (uint8_t(text[i + size_t(k)]) & 0xC0) == 0x80;
            letter = letter << 6 | (uint8_t(text[i + size_t(k)]) & 0x3F);
        }
        if (isWhole) i += size_t(more);
        letters += isWhole && letter < 0x110000 && (letter < 0xD800 || letter > 0xDFFF) ? letter : U'?';
    }
    return letters;
}

namespace {

// Of any script, whatever language the computer is set to.
char32_t Uppercase(char32_t letter) {
    static const locale_t everyScript = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return everyScript ? char32_t(towupper_l(wint_t(letter), everyScript)) : letter;
}

std::optional<float> Number(std::string_view text) {
    float value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || !(value > -1e4f && value < 1e4f)) return std::nullopt;
    return value;
}

std::optional<Color> ColorNamed(std::string_view name) {
    static const std::map<std::string_view, uint32_t> names = {
        {"red", 0xFF4B4B},   {"green", 0x5CC93B}, {"blue", 0x3E8BFF},   {"yellow", 0xFFE14B}, {"orange", 0xFF9A2E},
        {"white", 0xFFFFFF}, {"black", 0x000000}, {"purple", 0xB565F2}, {"grey", 0x8A8F98}};
    if (auto found = names.find(name); found != names.end()) return Color::Hex(found->second);
    if (!name.starts_with('#') || (name.size() != 7 && name.size() != 9)) return std::nullopt;
    uint32_t bits = 0;
    const char* end = name.data() + name.size();
    if (std::from_chars(name.data() + 1, end, bits, 16).ptr != end) return std::nullopt;
    return name.size() == 7 ? Color::Hex(bits) : Color::Hex(bits >> 8, float(bits & 255) / 255);
}

// The value behind "name=" in a tag, without quotation marks.
std::string_view Value(std::string_view tag, std::string_view name) {
    size_t at = tag.find(name);
    if (at == std::string_view::npos || at + name.size() >= tag.size() || tag[at + name.size()] != '=') return {};
    std::string_view value = tag.substr(at + name.size() + 1);
    value = value.substr(0, value.find(' '));
    if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    return value;
}

// The look that a tag makes of another one; none if this is no tag.
std::optional<TextLook> Changed(TextLook look, std::string_view tag, float baseSize) {
    if (tag == "b" || tag == "i") return look;  // all our letters are heavy and upright
    if (tag == "uppercase") {
        look.isUppercase = true;
        return look;
    }
    if (tag.starts_with("color=")) {
        look.color = ColorNamed(Value(tag, "color"));
        return look.color ? std::optional(look) : std::nullopt;
    }
    if (tag.starts_with("size=")) {
        std::string_view value = Value(tag, "size");
        auto size = Number(value);
        if (!size || *size <= 0) return std::nullopt;
        look.size = value.ends_with('%') ? baseSize * *size / 100 : *size;
        return look;
    }
    if (tag.starts_with("wave")) {
        look.waveSpeed = Number(Value(tag, " f")).value_or(4);
        look.waveHeight = Number(Value(tag, " a")).value_or(4);
        return look;
    }
    return std::nullopt;
}

}  // namespace

RichText::RichText(std::string_view tagged, float baseSize) {
    struct Open {
        std::string_view name;
        TextLook before;
    };
    std::vector<Open> open;
    std::map<std::string_view, int> openOnes;  // how many of each name
    TextLook look;
    auto index = [&](const TextLook& wanted) {
        auto found = std::find(table.begin(), table.end(), wanted);
        if (found == table.end()) found = table.insert(found, wanted);
        return uint16_t(found - table.begin());
    };
    auto add = [&](std::string_view plain) {
        if (plain.empty()) return;
        for (char32_t letter : FromUtf8(plain)) letters += look.isUppercase ? Uppercase(letter) : letter;
        looks.resize(letters.size(), index(look));
    };

    while (!tagged.empty()) {
        size_t start = tagged.find('<');
        add(tagged.substr(0, start));
        if (start == std::string_view::npos) break;
        tagged.remove_prefix(start);
        size_t end = tagged.find('>');
        std::string_view tag = end == std::string_view::npos ? std::string_view() : tagged.substr(1, end - 1);
        std::string_view name = tag.substr(0, tag.find_first_of("= "));

        if (name.starts_with('/') && openOnes[name.substr(1)] > 0) {
            // Closes those within it, too.
            for (bool isClosed = false; !isClosed; open.pop_back()) {
                isClosed = open.back().name == name.substr(1);
                look = open.back().before;
                --openOnes[open.back().name];
            }
        } else if (name == "sprite" && !Value(tag, "name").empty()) {
            TextLook picture = look;
            picture.sprite = Value(tag, "name");
            letters += PictureLetter;
            looks.push_back(index(picture));
        } else if (auto changed = Changed(look, tag, baseSize)) {
            open.push_back({name, look});
            ++openOnes[name];
            look = *changed;
        } else {
            add("<");
            end = 0;
        }
        tagged.remove_prefix(end + 1);
    }
}
