#include "engine/text/text_layout.h"

#include <fribidi.h>

#include <algorithm>

#include "engine/text/fonts.h"
#include "engine/text/glyph_sheet.h"
#include "engine/text/rich_text.h"

namespace {

// A piece that is never broken: a word with the blanks behind it, or one Chinese letter.
struct Piece {
    int first, end;  // letters
    int face;
    int level;  // odd ones run from right to left
    uint16_t look;
    float size;
    std::vector<Fonts::ShapedGlyph> glyphs;
    float width = 0, inkWidth = 0;  // with and without the blanks at its end
    bool endsLine = false;          // a line break was written behind it
    bool mayBreakAfter = true;
};

bool IsBlank(char32_t c) { return c == U' ' || c == U'\t' || c == U'\n'; }
bool IsIdeograph(char32_t c) { return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000; }
// These stay with the letter before them.
bool IsClosing(char32_t c) { return std::u32string_view(U"，。！？、；：）】》」』”’,.!?;:)").find(c) != std::u32string_view::npos; }

class Typesetter {
public:
    Typesetter(std::string_view tagged, const TextFormat& format) : format(format), text(tagged, format.size) {
        FindLevels();
        Cut();
    }

    // The size may change what fits where, but never what is shaped how.
    std::vector<std::vector<const Piece*>> Lines(float width, float scale) const {
        std::vector<std::vector<const Piece*>> lines(1);
        float used = 0;
        size_t lineStart = 0;
        for (size_t i = 0; i < pieces.size(); ++i) {
            const Piece& piece = pieces[i];
            if (format.wraps && used + piece.inkWidth * scale > width + 0.01f && i > lineStart) {
                // Back to the last place where a line may end.
                size_t next = i;
                while (next > lineStart && !pieces[next - 1].mayBreakAfter) --next;
                if (next == lineStart) next = i;
                std::vector<const Piece*> moved(lines.back().end() - long(i - next), lines.back().end());
                lines.back().resize(lines.back().size() - moved.size());
                used = 0;
                for (const Piece* p : moved) used += p->width * scale;
                lines.push_back(std::move(moved));
                lineStart = next;
            }
            lines.back().push_back(&piece);
            used += piece.width * scale;
            if (!piece.endsLine) continue;
            lines.emplace_back();
            used = 0;
            lineStart = i + 1;
        }
        return lines;
    }

    // From left to right as they are seen: runs of one direction turn round as a whole.
    static void Reorder(std::vector<const Piece*>& line) {
        int highest = 0;
        for (const Piece* piece : line) highest = std::max(highest, piece->level);
        for (int level = highest; level > 0; --level)
            for (size_t i = 0; i < line.size(); ++i) {
                size_t end = i;
                while (end < line.size() && line[end]->level >= level) ++end;
                std::reverse(line.begin() + long(i), line.begin() + long(end));
                i = std::max(i, end);
            }
    }

    const TextFormat& format;
    RichText text;
    std::vector<Piece> pieces;

private:
    // Each paragraph has a direction of its own.
    void FindLevels() {
        levels.resize(text.letters.size());
        for (size_t first = 0; first < levels.size();) {
            size_t end = std::min(text.letters.find(U'\n', first), levels.size() - 1) + 1;
            FindLevels(first, FriBidiStrIndex(end - first));
            first = end;
        }
    }

    void FindLevels(size_t first, FriBidiStrIndex count) {
        auto* letters = reinterpret_cast<const FriBidiChar*>(text.letters.data()) + first;
        std::vector<FriBidiCharType> types(static_cast<size_t>(count));
        std::vector<FriBidiBracketType> brackets(types.size());
        fribidi_get_bidi_types(letters, count, types.data());
        fribidi_get_bracket_types(letters, count, types.data(), brackets.data());
        FriBidiParType direction = format.isRightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_WLTR;
        if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction, &levels[first]))
            std::fill_n(&levels[first], count, FriBidiLevel(0));
    }

    void Cut() {
        int count = int(text.letters.size());
        for (int first = 0; first < count;) {
            char32_t start = text.letters[size_t(first)];
            Piece piece{first, first, Fonts::FaceFor(start), levels[size_t(first)], text.looks[size_t(first)], 0, {}};
            bool isInBlanks = false;
            while (piece.end < count) {
                auto i = size_t(piece.end);
                char32_t letter = text.letters[i];
                bool isBlank = IsBlank(letter);
                if (piece.end > first) {
                    bool isNewWord = isInBlanks && !isBlank;
                    bool isOther = text.looks[i] != piece.look || levels[i] != piece.level ||
                                   (!isBlank && Fonts::FaceFor(letter) != piece.face);
                    bool isAlone = IsIdeograph(letter) || IsIdeograph(text.letters[i - 1]);
                    if (isNewWord || isOther || (isAlone && !isBlank)) break;
                }
                isInBlanks = isBlank;
                ++piece.end;
                if (letter == U'\n') {
                    piece.endsLine = true;
                    break;
                }
            }
            char32_t last = text.letters[size_t(piece.end) - 1];
            char32_t next = piece.end < count ? text.letters[size_t(piece.end)] : U' ';
            piece.mayBreakAfter = (IsBlank(last) || IsIdeograph(last) || IsIdeograph(next) || last == U'-') && !IsClosing(next);
            Shape(piece);
            first = piece.end;
            pieces.push_back(std::move(piece));
        }
    }

    void Shape(Piece& piece) {
        const TextLook& look = text.table[piece.look];
        piece.size = look.size.value_or(format.size);
        if (!look.sprite.empty()) {
            piece.width = piece.inkWidth = piece.size * 1.1f * float(piece.end - piece.first);
            return;
        }
        std::span<const char32_t> letters(text.letters.data() + piece.first, size_t(piece.end - piece.first));
        if (piece.endsLine) letters = letters.first(letters.size() - 1);
        piece.glyphs = Fonts::Shape(piece.face, letters, piece.level & 1);
        for (const auto& glyph : piece.glyphs) {
            piece.width += glyph.advance * piece.size;
            if (!IsBlank(letters[size_t(glyph.letter)])) piece.inkWidth += glyph.advance * piece.size;
        }
    }

    std::vector<FriBidiLevel> levels;
};

struct Measured {
    std::vector<TextLayout::Line> lines;
    Vec2 size;
};

// Widths and heights of the lines, the first baseline at 0.
Measured MeasureLines(const std::vector<std::vector<const Piece*>>& lines, const TextFormat& format, float scale) {
    Measured result;
    const Fonts::Face& main = Fonts::Metrics(0);
    float baseline = 0;
    for (const auto& line : lines) {
        // The main face sets the rhythm of the lines; others only sit in it.
        float size = line.empty() ? format.size * scale : 0, width = 0;
        for (const Piece* piece : line) {
            size = std::max(size, piece->size * scale);
            width += piece->width * scale;
        }
        if (!line.empty()) width -= (line.back()->width - line.back()->inkWidth) * scale;
        TextLayout::Line measured{0, width, 0, main.ascent * size, main.descent * size};
        if (!result.lines.empty()) baseline -= (result.lines.back().descent + measured.ascent) * format.lineSpacing;
        measured.baseline = baseline;
        result.size.x = std::max(result.size.x, width);
        result.lines.push_back(measured);
    }
    result.size.y = result.lines.front().ascent - baseline + result.lines.back().descent;
    return result;
}

}  // namespace

TextLayout::TextLayout(std::string_view tagged, const TextFormat& format, Rect room) {
    Typesetter setter(tagged, format);
    float scale = 1;
    auto broken = setter.Lines(room.width, scale);
    Measured measured = MeasureLines(broken, format, scale);
    float smallest = format.smallestSize.value_or(format.size) / format.size;
    while (scale > smallest && (measured.size.x > room.width + 0.5f || measured.size.y > room.height + 0.5f)) {
        scale = std::max(smallest, scale * 0.94f);
        broken = setter.Lines(room.width, scale);
        measured = MeasureLines(broken, format, scale);
    }
    fontSize = format.size * scale;
    size = measured.size;
    lines = measured.lines;

    float top = room.y + size.y + (room.height - size.y) * format.alignment.y;
    float shift = top - lines.front().ascent;
    GlyphSheet& sheet = GlyphSheet::Shared();
    for (size_t i = 0; i < broken.size(); ++i) {
        Line& line = lines[i];
        line.baseline += shift;
        line.left = room.x + (room.width - line.right) * format.alignment.x;
        line.right += line.left;
        const Piece* last = broken[i].empty() ? nullptr : broken[i].back();
        Typesetter::Reorder(broken[i]);
        float x = line.left;
        // The blanks at the end of the line don't count, also where the line ends at the left.
        if (last && last->level & 1 && broken[i].front() == last) x -= (last->width - last->inkWidth) * scale;
        for (const Piece* piece : broken[i]) {
            const TextLook& look = setter.text.table[piece->look];
            float letterSize = piece->size * scale;
            if (!look.sprite.empty()) {
                pictures.push_back({{x + letterSize * 0.05f, line.baseline - letterSize * 0.18f, letterSize, letterSize}, look.sprite});
                x += piece->width * scale;
                continue;
            }
            std::array<Color, 4> colors;
            colors.fill(look.color.value_or(format.color));
            if (format.corners && !look.color) colors = *format.corners;
            for (const Fonts::ShapedGlyph& shaped : piece->glyphs) {
                const GlyphSheet::Glyph& glyph = sheet.Find(piece->face, shaped.glyph);
                if (glyph.box.width > 0) {
                    Vec2 origin = Vec2{x, line.baseline} + shaped.offset * letterSize;
                    glyphs.push_back({{origin.x + glyph.box.x * letterSize, origin.y + glyph.box.y * letterSize,
                                       glyph.box.width * letterSize, glyph.box.height * letterSize},
                                      glyph.uv, colors, look.waveSpeed, look.waveHeight, piece->first + shaped.letter});
                }
                x += shaped.advance * letterSize;
            }
        }
    }
}

Vec2 TextLayout::Measure(std::string_view tagged, TextFormat format, float width) {
    Typesetter setter(tagged, format);
    return MeasureLines(setter.Lines(width, 1), format, 1).size;
}
