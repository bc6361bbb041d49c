#include "engine/text/glyph_sheet.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/text/fonts.h"

GlyphSheet& GlyphSheet::Shared() {
    static GlyphSheet& shared = *new GlyphSheet;
    return shared;
}

const GlyphSheet::Glyph& GlyphSheet::Find(int face, uint32_t glyph) {
    if (size_t(face) >= byFace.size()) byFace.resize(size_t(face) + 1);
    auto& glyphs = byFace[size_t(face)];
    if (glyph >= glyphs.size()) glyphs.resize(glyph + 1);
    if (!glyphs[glyph]) glyphs[glyph] = Add(face, glyph);
    return *glyphs[glyph];
}

// Rows are filled from left to right, each as high as its highest glyph.
GlyphSheet::Glyph GlyphSheet::Add(int face, uint32_t glyph) {
    Fonts::Field field = Fonts::Draw(face, glyph);
    if (field.bytes.empty()) return {};
    if (x + field.width + 1 > Side) {
        x = 0;
        y += std::exchange(rowHeight, 0) + 1;
    }
    if (y + field.height > Side) {
        Log::Error("No room is left for new letters");
        return {};
    }
    constexpr int firstHeight = Side / 8;
    while (Height() < std::min(y + field.height + 2, Side))  // with some room around the last letter
        bytes.resize(std::max(bytes.size() * 2, size_t(firstHeight) * Side));
    for (int row = 0; row < field.height; ++row)
        std::copy_n(&field.bytes[size_t(row * field.width)], field.width, &bytes[size_t(y + row) * Side + size_t(x)]);
    firstChanged = std::min(firstChanged, y);
    endChanged = std::max(endChanged, y + field.height);

    constexpr float share = 1.f / Side;
    Glyph added{
        field.box,
        {float(x) * share, float(y + field.height) * share, float(field.width) * share, -float(field.height) * share}};
    x += field.width + 1;
    rowHeight = std::max(rowHeight, field.height);
    return added;
}

std::optional<GlyphSheet::Rows> GlyphSheet::TakeChanged() {
    if (firstChanged >= endChanged) return std::nullopt;
    return Rows{std::exchange(firstChanged, Side), std::exchange(endChanged, 0)};
}
