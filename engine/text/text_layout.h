#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"
#include "engine/math/rect.h"

// How a text is to stand in its room.
struct TextFormat {
    float size = 40;
    // Best fit: with a smallest size, the text shrinks as far as it must.
    std::optional<float> smallestSize;
    Color color;
    std::optional<std::array<Color, 4>> corners;  // lower left, upper left, upper right, lower right of each letter
    Vec2 alignment{0.5f, 0.5f};                   // 0 left or bottom, 1 right or top
    bool wraps = true;
    bool isRightToLeft = false;  // the direction of the text as a whole
    float lineSpacing = 1;
    bool isTicking = false;  // digits take equal room: while seconds run, nothing else moves
    int mostLines = 0;       // what is more, or too wide, is cut off with an ellipsis; 0 shows everything
};

// A text turned into boxes to draw, with the measures of its lines. Works everywhere: no
// screen is needed.
struct TextLayout {
    struct Glyph {
        Rect area;  // where its field is drawn, seen from the room's origin
        Rect uv;    // on the GlyphSheet
        std::array<Color, 4> colors;
        float waveSpeed, waveHeight;
        int letter;
    };
    struct Picture {
        Rect area;
        std::string sprite;
    };
    struct Line {
        float left, right, baseline, ascent, descent;
    };

    std::vector<Glyph> glyphs;
    std::vector<Picture> pictures;
    std::vector<Line> lines;
    Vec2 size;       // of the text itself
    float fontSize;  // the one that fitted

    TextLayout() = default;
    TextLayout(std::string_view tagged, const TextFormat& format, Rect room);

    // How much room the text would take, broken only at this width.
    static Vec2 Measure(std::string_view tagged, TextFormat format, float width = 1e6f);
};
