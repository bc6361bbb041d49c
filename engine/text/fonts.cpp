#include "engine/text/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_MODULE_H
#include <hb-ft.h>

#include <stdexcept>
#include <string>

#include "engine/base/log.h"

namespace {

constexpr int fieldSize = 48;  // pixels an em: the finest detail that a field keeps

// In the order in which they are asked for a letter.
struct Source {
    const char* file;
    int index;
    const char* package;
};
constexpr Source sources[] = {
    {"/usr/share/fonts/opentype/dosis/Dosis-ExtraBold.otf", 0, "fonts-dosis"},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 2, "fonts-noto-cjk"},
    {"/usr/share/fonts/truetype/culmus/NachlieliCLM-Bold.otf", 0, "culmus"},
};

struct OpenFace {
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    Fonts::Face metrics;
};

const std::vector<OpenFace>& Faces() {
    static const std::vector<OpenFace> faces = [] {
        FT_Library library;
        if (FT_Init_FreeType(&library)) throw std::runtime_error("No typefaces");
        FT_UInt reach = FT_UInt(fieldSize * Fonts::FieldReach);
        FT_Property_Set(library, "sdf", "spread", &reach);
        FT_Property_Set(library, "bsdf", "spread", &reach);
        std::vector<OpenFace> open;
        for (const Source& source : sources) {
            OpenFace face;
            if (FT_New_Face(library, source.file, source.index, &face.face)) {
                Log::Error(std::string("A typeface is missing; install the package ") + source.package);
                continue;
            }
            FT_Set_Pixel_Sizes(face.face, 0, fieldSize);
            face.shaper = hb_ft_font_create_referenced(face.face);
            hb_ft_font_set_load_flags(face.shaper, FT_LOAD_NO_HINTING);
            float em = face.face->units_per_EM;
            face.metrics = {face.face->ascender / em, -face.face->descender / em};
            open.push_back(face);
        }
        if (open.empty()) throw std::runtime_error("None of the game's typefaces is installed");
        return open;
    }();
    return faces;
}

}  // namespace

int Fonts::FaceFor(char32_t letter) {
    const auto& faces = Faces();
    for (size_t i = 0; i < faces.size(); ++i)
        if (FT_Get_Char_Index(faces[i].face, letter)) return int(i);
    return 0;
}

const Fonts::Face& Fonts::Metrics(int face) { return Faces().at(size_t(face)).metrics; }

std::vector<Fonts::ShapedGlyph> Fonts::Shape(int face, std::span<const char32_t> letters, bool isRightToLeft) {
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(letters.data()), int(letters.size()), 0, int(letters.size()));
    hb_buffer_set_direction(buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(Faces().at(size_t(face)).shaper, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    constexpr float toEms = 1.f / 64 / fieldSize;
    std::vector<ShapedGlyph> glyphs;
    for (unsigned i = 0; i < count; ++i)
        glyphs.push_back({infos[i].codepoint, int(infos[i].cluster),
                          Vec2{float(places[i].x_offset), float(places[i].y_offset)} * toEms,
                          float(places[i].x_advance) * toEms});
    hb_buffer_destroy(buffer);
    return glyphs;
}

Fonts::Field Fonts::Draw(int face, uint32_t glyph) {
    FT_Face from = Faces().at(size_t(face)).face;
    Field field;
    if (FT_Load_Glyph(from, glyph, FT_LOAD_NO_HINTING) || from->glyph->outline.n_points == 0 ||
        FT_Render_Glyph(from->glyph, FT_RENDER_MODE_SDF))
        return field;  // a blank
    const FT_GlyphSlot slot = from->glyph;
    field.width = int(slot->bitmap.width);
    field.height = int(slot->bitmap.rows);
    for (int y = 0; y < field.height; ++y) {
        const uint8_t* row = slot->bitmap.buffer + y * slot->bitmap.pitch;
        field.bytes.insert(field.bytes.end(), row, row + field.width);
    }
    constexpr float em = 1.f / fieldSize;
    field.box = {float(slot->bitmap_left) * em, float(slot->bitmap_top - field.height) * em, float(field.width) * em,
                 float(field.height) * em};
    return field;
}
