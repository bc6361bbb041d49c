/*
 * Turns a tagged text into shaped pieces and lays these out in lines. The constructor finds the
 * direction levels, then Cut splits the letters and shapes each piece at full size. Lines fills
 * lines with pointers to these pieces, IsTooLong judges the result, and CutOff shortens it with
 * new pieces kept in `added`. Stored widths are unscaled, so they are multiplied by the scale or
 * the room is divided by it. Reorder comes last, because the other steps count on reading order.
 */
#include "engine/text/typesetter.h"

#include <fribidi.h>

#include <algorithm>

#include "engine/text/line_starts.h"
#include "engine/text/text_layout.h"

namespace {

bool IsBlank(char32_t c) { return c == U' ' || c == U'\t' || c == U'\n'; }

// These stay with what is before them: a closing mark with its letter, a coin with its amount.
bool IsClosing(char32_t c) {
    return c == PictureLetter ||
           std::u32string_view(U"，。！？、；：）】》」』”’,.!?;:)").find(c) != std::u32string_view::npos;
}

bool IsThai(char32_t c) { return c >= 0xE00 && c < 0xE80; }

}  // namespace

// The format is kept by reference and must outlive this object. The members' order in the class
// has the text read before its line starts are sought.
Typesetter::Typesetter(std::string_view tagged, const TextFormat& format)
    : format(format), text(tagged, format.size), lineStarts(FindLineStarts(text.letters)) {
    FindLevels();
    Cut();
}

// Each paragraph has a direction of its own.
void Typesetter::FindLevels() {
    levels.resize(text.letters.size());
    for (size_t first = 0; first < levels.size();) {
        // A line break belongs to the paragraph it ends. With five letters and a break at 2, the
        // first paragraph ends at 3; then nothing is found and 4 + 1 = 5 ends the second.
        size_t end = std::min(text.letters.find(U'\n', first), levels.size() - 1) + 1;
        FindLevels(first, end - first);
        first = end;
    }
}

void Typesetter::FindLevels(size_t first, size_t count) {
    auto* letters = reinterpret_cast<const FriBidiChar*>(text.letters.data()) + first;
    auto length = FriBidiStrIndex(count);
    std::vector<FriBidiCharType> types(count);
    std::vector<FriBidiBracketType> brackets(count);
    fribidi_get_bidi_types(letters, length, types.data());
    fribidi_get_bracket_types(letters, length, types.data(), brackets.data());
    // WLTR lets the first letter with a clear direction decide and falls back to left to right;
    // RTL holds whatever the letters are.
    FriBidiParType direction = format.isRightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_WLTR;
    if (!fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction, &levels[first]))
        std::fill_n(&levels[first], count, 0);
}

void Typesetter::Cut() {
    for (int first = 0; first < int(text.letters.size());) {
        auto start = size_t(first);
        Piece piece{first, EndOfPiece(first), Fonts::FaceFor(text.letters[start]), levels[start], text.looks[start]};
        piece.endsLine = text.letters[size_t(piece.end) - 1] == U'\n';
        piece.mayBreakAfter = MayBreakAfter(piece.end);
        Shape(piece);
        first = piece.end;
        pieces.push_back(std::move(piece));
    }
}

// Letters join a piece while look, level and face stay the same and no line may begin between
// them. Blanks join whatever their face, and the next letter behind them starts anew: "go on"
// becomes "go " and "on".
int Typesetter::EndOfPiece(int first) const {
    auto start = size_t(first), end = start;
    int face = Fonts::FaceFor(text.letters[start]);
    while (text.letters[end++] != U'\n' && end < text.letters.size()) {
        char32_t last = text.letters[end - 1], next = text.letters[end];
        if (text.looks[end] != text.looks[start] || levels[end] != levels[start] || last == PictureLetter) break;
        if (IsBlank(next)) continue;
        if (IsBlank(last) || MayBeginLine(end)) break;
        if (Fonts::FaceFor(next) != face) break;
    }
    return int(end);
}

bool Typesetter::MayBreakAfter(int end) const {
    if (size_t(end) == text.letters.size()) return true;
    char32_t last = text.letters[size_t(end) - 1], next = text.letters[size_t(end)];
    return (IsBlank(last) || MayBeginLine(size_t(end)) || last == U'-') && !IsClosing(next);
}

void Typesetter::Shape(Piece& piece) const {
    const TextLook& look = LookOf(piece);
    piece.size = look.size.value_or(format.size);
    std::u32string_view letters(text.letters.data() + piece.first, size_t(piece.end - piece.first));
    if (!look.sprite.empty()) {
        piece.width = piece.inkWidth = piece.size * 1.1f * float(letters.size());
        return;
    }
    if (letters.ends_with(U'\n')) letters.remove_suffix(1);
    ShapeAs(piece, letters);
}

void Typesetter::ShapeAs(Piece& piece, std::u32string_view letters) const {
    piece.width = piece.inkWidth = 0;
    const bool isRightToLeft = piece.level & 1;
    piece.glyphs = Fonts::Shape(piece.face, letters, isRightToLeft);
    for (auto& glyph : piece.glyphs) {
        const char32_t letter = letters[size_t(glyph.letter)];
        const bool isBlank = IsBlank(letter);
        // The blanks of our letters are so narrow that outlines join the words. Stops and commas between Arabic words
        // are Latin ones, too.
        if (isBlank) glyph.advance = std::max(glyph.advance, isRightToLeft ? 0.27f : 0.25f);
        if (format.isTicking && letter >= '0' && letter <= '9') {
            constexpr float widest = 0.57f;  // a zero
            // A narrower digit is centred in the zero's room: with an advance of 0.35 it moves
            // right by 0.11 and then takes 0.57.
            glyph.offset.x += (widest - glyph.advance) / 2;
            glyph.advance = widest;
        }
        piece.width += glyph.advance * piece.size;
        if (!isBlank) piece.inkWidth += glyph.advance * piece.size;
    }
}

// A piece is tried by its ink alone, so blanks may hang over the edge. The first piece of a line
// stays even if it is too wide. A text that ends with a line break gets an empty last line.
std::vector<Typesetter::Line> Typesetter::Lines(float width, float scale) const {
    std::vector<Line> lines(1);
    float used = 0;
    size_t lineStart = 0;
    for (size_t i = 0; i < pieces.size(); ++i) {
        const Piece& piece = pieces[i];
        if (format.wraps && used + piece.inkWidth * scale > width + 0.01f && i > lineStart) {
            // Back to the last place where a line may end.
            size_t next = i;
            while (next > lineStart && !pieces[next - 1].mayBreakAfter) --next;
            next = StartOfPhrase(next, lineStart, width / scale);
            if (next == lineStart) next = i;
            // With pieces 0 to 4 on the line and 3 as the new start, 3 and 4 move down before
            // piece 5 is added.
            Line moved(lines.back().end() - long(i - next), lines.back().end());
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

// Thai has blanks between phrases only, and its dictionary takes words apart that are one for a reader: half of a
// grandmother means "you". So a phrase is parted only where no line has room for it.
size_t Typesetter::StartOfPhrase(size_t word, size_t lineStart, float width) const {
    size_t start = word;
    while (start > lineStart && !EndsPhrase(pieces[start - 1])) --start;
    // The pieces before the phrase's last one count with their blanks, the last by its ink only.
    // If they need more than a whole line, the break stays at the word.
    size_t last = start;
    for (; !EndsPhrase(pieces[last]); ++last) width -= pieces[last].width;
    return pieces[last].inkWidth <= width ? start : word;
}

bool Typesetter::EndsPhrase(const Piece& piece) const {
    const auto end = size_t(piece.end);
    return piece.mayBreakAfter && (IsBlank(text.letters[end - 1]) || !IsThai(text.letters[end]));
}

bool Typesetter::IsTooLong(const std::vector<Line>& lines, float width, float scale) const {
    if (format.mostLines <= 0) return false;
    return int(lines.size()) > format.mostLines || WidthOf(lines.back()) * scale > width + 0.5f;
}

// Needs a mostLines above 0, as IsTooLong ensures, or there would be no last line to take. Pieces
// go from the end until one, or its beginning, fits beside the dots.
void Typesetter::CutOff(std::vector<Line>& lines, float width, float scale) {
    lines.resize(std::min(lines.size(), size_t(format.mostLines)));
    Line& line = lines.back();
    Piece dots = line.empty() ? Piece{.size = format.size} : *line.back();
    dots.face = Fonts::FaceFor(U'…');
    ShapeAs(dots, U"…");
    float used = dots.width;
    for (const Piece* piece : line) used += piece->width;
    while (!line.empty()) {
        const Piece& last = *line.back();
        line.pop_back();
        used -= last.width;
        Piece rest = Beginning(last, width / scale - used);
        if (rest.end == rest.first) continue;
        // The lines hold plain pointers, and a deque leaves its elements in place when it grows at
        // the end.
        line.push_back(&added.emplace_back(std::move(rest)));
        break;
    }
    line.push_back(&added.emplace_back(std::move(dots)));
}

// As many of its letters as fit, without blanks at the end. How wide they are is only known
// once they are shaped.
Typesetter::Piece Typesetter::Beginning(const Piece& piece, float width) const {
    Piece beginning = piece;
    int fitting = piece.first, most = piece.end;
    while (most > fitting && IsBlank(text.letters[size_t(most) - 1])) --most;
    while (fitting < most) {
        // Rounding up lets the search end: between 4 and 5 it tries 5, while rounding down would
        // try 4 for ever.
        beginning.end = (fitting + most + 1) / 2;
        Shape(beginning);
        if (beginning.width <= width)
            fitting = beginning.end;
        else
            most = beginning.end - 1;
    }
    beginning.end = fitting;
    Shape(beginning);
    return beginning;
}

// Unscaled, and to be asked before Reorder, which may put another piece last.
float Typesetter::WidthOf(const Line& line) {
    float width = 0;
    for (const Piece* piece : line) width += piece->width;
    return line.empty() ? 0 : width - line.back()->width + line.back()->inkWidth;
}

// Runs of the highest level turn first, then the larger ones around them. Levels 1 2 2 1 on A B C
// D give A C B D, then D B C A: the inner pair reads from left to right again.
void Typesetter::Reorder(Line& line) {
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
