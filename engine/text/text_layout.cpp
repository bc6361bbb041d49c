#include "engine/text/text_layout.h"

#include <algorithm>

#include "engine/text/glyph_sheet.h"
#include "engine/text/typesetter.h"

namespace {

// Widths and heights of the lines, the first baseline at 0.
std::vector<TextLayout::Line> MeasureLines(const std::vector<Typesetter::Line>& lines, const TextFormat& format,
                                           float scale) {
    std::vector<TextLayout::Line> measured;
    // The main face sets the rhythm of the lines; others only sit in it.
    const Fonts::Face& main = Fonts::Metrics(0);
    float baseline = 0;
    for (const auto& line : lines) {
        float size = line.empty() ? format.size * scale : 0;
        for (const auto* piece : line) size = std::max(size, piece->size * scale);
        float ascent = main.ascent * size;
        if (!measured.empty()) baseline -= (measured.back().descent + ascent) * format.lineSpacing;
        measured.push_back({0, Typesetter::WidthOf(line) * scale, baseline, ascent, main.descent * size});
    }
    return measured;
}

Vec2 SizeOf(const std::vector<TextLayout::Line>& lines) {
    float width = 0;
    for (const auto& line : lines) width = std::max(width, line.right - line.left);
    return {width, lines.front().baseline + lines.front().ascent - lines.back().baseline + lines.back().descent};
}

bool IsRightToLeft(const Typesetter::Line& line) {
    return !line.empty() && std::all_of(line.begin(), line.end(), [](auto* piece) { return piece->level > 0; });
}

// Turns the pieces of one line into boxes to draw.
void Place(TextLayout& layout, const TextLayout::Line& line, Typesetter::Line pieces, const Typesetter& setter,
           const TextFormat& format, float scale) {
    if (pieces.empty()) return;
    const auto* last = pieces.back();
    Typesetter::Reorder(pieces);
    float x = line.left;
    // The blanks at the end of the line don't count, also where the line ends at the left.
    if (last->level & 1 && pieces.front() == last) x -= (last->width - last->inkWidth) * scale;
    for (const auto* piece : pieces) {
        const TextLook& look = setter.LookOf(*piece);
        float letterSize = piece->size * scale;
        if (!look.sprite.empty() && piece->glyphs.empty()) {
            layout.pictures.push_back(
                {{x + letterSize * 0.05f, line.baseline - letterSize * 0.18f, letterSize, letterSize}, look.sprite});
            x += piece->width * scale;
            continue;
        }
        std::array<Color, 4> colors;
        colors.fill(look.color.value_or(format.color));
        if (format.corners && !look.color) colors = *format.corners;
        for (const Fonts::ShapedGlyph& shaped : piece->glyphs) {
            const GlyphSheet::Glyph& glyph = GlyphSheet::Shared().Find(piece->face, shaped.glyph);
            Vec2 low = Vec2{x, line.baseline} + (shaped.offset + glyph.box.Min()) * letterSize;
            Vec2 extent = glyph.box.Size() * letterSize;
            if (extent.x > 0)
                layout.glyphs.push_back({{low.x, low.y, extent.x, extent.y},
                                         glyph.uv,
                                         colors,
                                         look.waveSpeed,
                                         look.waveHeight,
                                         piece->first + shaped.letter});
            x += shaped.advance * letterSize;
        }
    }
}

}  // namespace

TextLayout::TextLayout(std::string_view tagged, const TextFormat& format, Rect room) {
    Typesetter setter(tagged, format);
    float scale = 1, smallest = format.smallestSize.value_or(format.size) / format.size;
    std::vector<Typesetter::Line> broken;
    auto isTooLarge = [&] {
        broken = setter.Lines(room.width, scale);
        lines = MeasureLines(broken, format, scale);
        size = SizeOf(lines);
        return size.x > room.width + 0.5f || size.y > room.height + 0.5f || setter.IsTooLong(broken, room.width, scale);
    };
    while (isTooLarge() && scale > smallest) scale = std::max(smallest, scale * 0.94f);
    if (setter.IsTooLong(broken, room.width, scale)) {
        setter.CutOff(broken, room.width, scale);
        lines = MeasureLines(broken, format, scale);
        size = SizeOf(lines);
    }
    fontSize = format.size * scale;

    float top = room.y + size.y + (room.height - size.y) * format.alignment.y;
    float shift = top - lines.front().ascent;
    for (size_t i = 0; i < lines.size(); ++i) {
        Line& line = lines[i];
        line.baseline += shift;
        line.left = room.x + (room.width - line.right) * format.alignment.x;
        // Lines read from the right begin there together, also in a text that stands at the left.
        if (format.alignment.x == 0 && IsRightToLeft(broken[i])) line.left = room.x + size.x - line.right;
        line.right += line.left;
        Place(*this, line, std::move(broken[i]), setter, format, scale);
    }
}

Vec2 TextLayout::Measure(std::string_view tagged, TextFormat format, float width) {
    Typesetter setter(tagged, format);
    auto lines = setter.Lines(width, 1);
    if (setter.IsTooLong(lines, width, 1)) setter.CutOff(lines, width, 1);
    return SizeOf(MeasureLines(lines, format, 1));
}
