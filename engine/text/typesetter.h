#pragma once
#include <deque>
#include <string_view>
#include <vector>

#include "engine/text/fonts.h"
#include "engine/text/rich_text.h"

struct TextFormat;

// Cuts a text into pieces that are never broken, shapes them, and fills lines with them.
class Typesetter {
public:
    // A word with the blanks behind it.
    struct Piece {
        int first = 0, end = 0;  // letters
        int face = 0;
        int level = 0;  // odd ones run from right to left
        uint16_t look = 0;
        float size = 0;
        std::vector<Fonts::ShapedGlyph> glyphs;  // none where a picture stands
        float width = 0, inkWidth = 0;           // with and without the blanks at its end
        bool endsLine = false;                   // a line break was written behind it
        bool mayBreakAfter = true;
    };
    using Line = std::vector<const Piece*>;

    Typesetter(std::string_view tagged, const TextFormat& format);

    const TextLook& LookOf(const Piece& piece) const { return text.table[piece.look]; }

    // `scale` makes all letters smaller. It may change what fits where, but never what is
    // shaped how.
    std::vector<Line> Lines(float width, float scale) const;

    bool IsTooLong(const std::vector<Line>& lines, float width, float scale) const;
    // Ends the text with "…" on the last line that may stand, in the room that is left there.
    void CutOff(std::vector<Line>& lines, float width, float scale);

    // Without the blanks at its end.
    static float WidthOf(const Line& line);
    // From left to right as it is seen: runs of one direction turn round as a whole.
    static void Reorder(Line& line);

private:
    void FindLevels();
    void FindLevels(size_t first, size_t count);
    void Cut();
    int EndOfPiece(int first) const;
    bool MayBreakAfter(int end) const;
    bool MayBeginLine(size_t letter) const { return !lineStarts.empty() && lineStarts[letter]; }
    // Where a line begins that would begin with this word. In other scripts than Thai each word is a phrase.
    size_t StartOfPhrase(size_t word, size_t lineStart, float width) const;
    bool EndsPhrase(const Piece& piece) const;
    void Shape(Piece& piece) const;
    Piece Beginning(const Piece& piece, float width) const;
    void ShapeAs(Piece& piece, std::u32string_view letters) const;

    const TextFormat& format;
    RichText text;
    std::vector<signed char> levels;  // for each letter
    std::vector<bool> lineStarts;
    std::vector<Piece> pieces;
    std::deque<Piece> added;  // what CutOff has put in the place of others
};
