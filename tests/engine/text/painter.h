#pragma once
#include <algorithm>
#include <cmath>

#include "engine/draw/image.h"
#include "engine/text/fonts.h"
#include "engine/text/glyph_sheet.h"
#include "engine/text/text_layout.h"

struct TextStyle {
    float outline = 0;
    Vec2 shadow;
    Color dark = Color::Hex(0x2B2140);
};

// Paints texts into a picture in memory, as the game's shader does on the screen.
class Painter {
public:
    Image image;

    Painter(int width, int height, Color ground) : image(width, height, ground) {}

    // The room is measured in pixels from the picture's lower left corner.
    TextLayout Write(std::string_view tagged, const TextFormat& format, Rect room, TextStyle style = {}) {
        TextLayout layout(tagged, format, room);
        float rim = std::min(0.48f, style.outline / layout.fontSize / Fonts::FieldReach / 2);
        if (style.shadow != Vec2{})
            for (const auto& glyph : layout.glyphs) Fill(glyph, style.shadow, 0.5f - rim, &style.dark);
        if (rim > 0)
            for (const auto& glyph : layout.glyphs) Fill(glyph, {}, 0.5f - rim, &style.dark);
        for (const auto& glyph : layout.glyphs) Fill(glyph, {}, 0.5f, nullptr);
        return layout;
    }

private:
    static float FieldAt(Vec2 uv) {
        constexpr int side = GlyphSheet::Side;
        const auto& bytes = GlyphSheet::Shared().Bytes();
        Vec2 at = uv * float(side) - Vec2{0.5f, 0.5f};
        int x = std::clamp(int(std::floor(at.x)), 0, side - 2), y = std::clamp(int(std::floor(at.y)), 0, side - 2);
        float right = at.x - float(x), down = at.y - float(y);
        const uint8_t* first = &bytes[size_t(y) * side + size_t(x)];
        return ((float(first[0]) * (1 - right) + float(first[1]) * right) * (1 - down) +
                (float(first[side]) * (1 - right) + float(first[side + 1]) * right) * down) /
               255;
    }

    void Fill(const TextLayout::Glyph& glyph, Vec2 offset, float edge, const Color* flat) {
        Rect area = glyph.area;
        area.x += offset.x;
        area.y += offset.y;
        Vec2 step{glyph.uv.width / area.width, glyph.uv.height / area.height};
        for (int y = std::max(0, int(area.y)); y < std::min(image.height, int(area.Max().y) + 1); ++y)
            for (int x = std::max(0, int(area.x)); x < std::min(image.width, int(area.Max().x) + 1); ++x) {
                Vec2 centre{float(x) + 0.5f, float(y) + 0.5f};
                if (!area.Contains(centre)) continue;
                Vec2 uv = glyph.uv.Min() + (centre - area.Min()) * step;
                float field = FieldAt(uv);
                float change =
                    std::abs(FieldAt(uv + Vec2{step.x, 0}) - field) + std::abs(FieldAt(uv + Vec2{0, step.y}) - field);
                float soft = std::max(change * 0.75f, 0.002f);
                float t = std::clamp((field - edge + soft) / (2 * soft), 0.f, 1.f);
                Vec2 share = (centre - area.Min()) / area.Size();
                const auto& c = glyph.colors;
                Color ink = flat ? *flat
                                 : LerpUnclamped(LerpUnclamped(c[0], c[3], share.x), LerpUnclamped(c[1], c[2], share.x),
                                                 share.y);
                Color32& pixel = image.At(x, image.height - 1 - y);
                pixel = LerpUnclamped(pixel, ink.WithAlpha(1), t * t * (3 - 2 * t) * ink.a);
            }
    }
};
