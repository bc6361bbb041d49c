#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/math/rect.h"

// All glyphs that any text has needed so far, side by side on one large sheet of distance
// fields. Whoever draws texts keeps a copy of the sheet and takes over what has changed.
class GlyphSheet {
public:
    static GlyphSheet& Shared();

    struct Glyph {
        Rect box;  // around the glyph's origin, in ems; empty for blanks
        Rect uv;   // its place on the sheet; upwards in the text is towards the first row
    };
    const Glyph& Find(int face, uint32_t glyph);

    static constexpr int Side = 4096;
    // It grows with its letters; their places count in parts of the whole square.
    int Height() const { return int(bytes.size()) / Side; }
    const std::vector<uint8_t>& Bytes() const { return bytes; }
    // The rows from first to end that have changed since the last call.
    struct Rows {
        int first, end;
    };
    std::optional<Rows> TakeChanged();

private:
    Glyph Add(int face, uint32_t glyph);

    std::vector<uint8_t> bytes;
    std::vector<std::vector<std::optional<Glyph>>> byFace;
    int x = 0, y = 0, rowHeight = 0;
    int firstChanged = Side, endChanged = 0;
};
