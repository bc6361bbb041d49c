#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/math/rect.h"

// The typefaces of the game: one round, heavy face for Latin letters and numbers, and for
// every other script one of the same weight. They come from Debian's packages.
class Fonts {
public:
    // Measures are in ems: multiples of the size of the letters.
    struct Face {
        float ascent, descent;  // above and below the baseline, both positive
    };

    // China, Taiwan, Japan and Korea share thousands of letters, and write many of them differently. The name of the
    // typeface that writes them as the player does. What was laid out before keeps its letters.
    static void SetFallback(const std::string& typeface);

    // Which of the faces has this letter; the first one if none has.
    static int FaceFor(char32_t letter);
    static const Face& Metrics(int face);

    // A letter or a part of one, as it stands in its word.
    struct ShapedGlyph {
        uint32_t glyph;
        int letter;  // index of its first letter in the text
        Vec2 offset;
        float advance;
    };
    // All letters must be of one face and one direction. Glyphs come from left to right.
    static std::vector<ShapedGlyph> Shape(int face, std::span<const char32_t> letters, bool isRightToLeft);

    // Draws the glyph as a distance field: 128 on its rim, more inside. `box` is where the
    // field lies around the glyph's origin.
    struct Field {
        int width = 0, height = 0;
        std::vector<uint8_t> bytes;  // rows from the top
        Rect box;
    };
    static Field Draw(int face, uint32_t glyph);

    // How far the field reaches beyond the rim.
    static constexpr float FieldReach = 0.125f;
};
