#include "engine/text/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ft.h>

#include <array>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/base/log.h"
#include "engine/text/outline.h"

namespace {

// In the order in which they are asked for a letter.
struct Source {
    const char* file;
    int index;
    // Pixels an em of the fields: the finest detail they keep. Titles are hundreds of pixels
    // high; Chinese has thousands of letters, which must all fit on the sheet.
    int detail;
    const char* package;
    // The letters of its script. Only what no other face has is looked for beyond them.
    char32_t first = 0, last = 0x10FFFF;
};
constexpr Source sources[] = {
    {"/usr/share/fonts/opentype/dosis/Dosis-ExtraBold.otf", 0, 80, "fonts-dosis"},
    {"/usr/share/fonts/truetype/culmus/NachlieliCLM-Bold.otf", 0, 80, "culmus", 0x590, 0x5FF},
    {"/usr/share/fonts/truetype/noto/NotoKufiArabic-Bold.ttf", 0, 80, "fonts-noto-core", 0x600, 0x6FF},
    {"/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf", 0, 80, "fonts-noto-core", 0xE00, 0xE7F},
    {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 2, 64, "fonts-noto-cjk"},
};
// A file of several typefaces. They have the same glyphs, and differ in which of them stands for a letter: what is
// drawn already stays true whichever is chosen.
constexpr size_t collection = std::size(sources) - 1;
std::string fallback;  // the one that is chosen, by name

struct OpenFace {
    FT_Face face = nullptr;  // none if its package is missing
    hb_font_t* shaper = nullptr;
    int detail = 0;
    Fonts::Face metrics;

    bool Has(char32_t letter) const { return face && FT_Get_Char_Index(face, letter); }
};

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library opened;
        if (FT_Init_FreeType(&opened)) throw std::runtime_error("No typefaces");
        return opened;
    }();
    return library;
}

int IndexOf(const Source& source) {
    if (&source != &sources[collection] || fallback.empty()) return source.index;
    FT_Long count = 1;
    for (int index = 0; index < count; ++index) {
        FT_Face face;
        if (FT_New_Face(Library(), source.file, index, &face)) return source.index;
        count = face->num_faces;
        const bool isWanted = fallback == face->family_name;
        FT_Done_Face(face);
        if (isWanted) return index;
    }
    Log::Error("There is no typeface " + fallback);
    return source.index;
}

OpenFace Open(const Source& source) {
    OpenFace face;
    if (FT_New_Face(Library(), source.file, IndexOf(source), &face.face)) {
        Log::Error(std::string("A typeface is missing; install the package ") + source.package);
        return {};
    }
    face.detail = source.detail;
    FT_Set_Pixel_Sizes(face.face, 0, FT_UInt(source.detail));
    face.shaper = hb_ft_font_create_referenced(face.face);
    hb_ft_font_set_load_flags(face.shaper, FT_LOAD_NO_HINTING);
    float em = face.face->units_per_EM;
    face.metrics = {face.face->ascender / em, -face.face->descender / em};
    return face;
}

// Opened by the first letter that may need it: most players read one script. Not closed at the
// end, since texts live until then.
std::optional<OpenFace>& Opened(size_t source) {
    static auto& faces = *new std::array<std::optional<OpenFace>, std::size(sources)>;
    return faces[source];
}

const OpenFace& FaceOf(size_t source) {
    if (!Opened(source)) Opened(source) = Open(sources[source]);
    return *Opened(source);
}

// Another one in the place of a missing one.
const OpenFace& Usable(int face) {
    for (size_t i = size_t(face); i < std::size(sources); ++i)
        if (FaceOf(i).face) return FaceOf(i);
    throw std::runtime_error("None of the game's typefaces is installed");
}

Vec2 InPixels(const FT_Vector* point) { return Vec2{float(point->x), float(point->y)} / 64; }

Outline OutlineOf(FT_Outline& curves) {
    static constexpr FT_Outline_Funcs pen = {
        [](const FT_Vector* to, void* outline) { return static_cast<Outline*>(outline)->MoveTo(InPixels(to)), 0; },
        [](const FT_Vector* to, void* outline) { return static_cast<Outline*>(outline)->LineTo(InPixels(to)), 0; },
        [](const FT_Vector* bend, const FT_Vector* to, void* outline) {
            return static_cast<Outline*>(outline)->CurveTo(InPixels(bend), InPixels(to)), 0;
        },
        [](const FT_Vector* firstBend, const FT_Vector* secondBend, const FT_Vector* to, void* outline) {
            return static_cast<Outline*>(outline)->CurveTo(InPixels(firstBend), InPixels(secondBend), InPixels(to)), 0;
        },
        0,
        0};
    Outline outline;
    FT_Outline_Decompose(&curves, &pen, &outline);
    return outline;
}

}  // namespace

void Fonts::SetFallback(const std::string& typeface) {
    if (typeface == fallback) return;
    fallback = typeface;
    auto& last = Opened(collection);
    if (last && last->face) {
        hb_font_destroy(last->shaper);
        FT_Done_Face(last->face);
    }
    last.reset();
}

int Fonts::FaceFor(char32_t letter) {
    for (bool isFarAway : {false, true})
        for (size_t i = 0; i < std::size(sources); ++i) {
            const bool isOfItsScript = letter >= sources[i].first && letter <= sources[i].last;
            if (isOfItsScript != isFarAway && FaceOf(i).Has(letter)) return int(i);
        }
    return 0;
}

const Fonts::Face& Fonts::Metrics(int face) { return Usable(face).metrics; }

std::vector<Fonts::ShapedGlyph> Fonts::Shape(int face, std::span<const char32_t> letters, bool isRightToLeft) {
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(letters.data()), int(letters.size()), 0,
                        int(letters.size()));
    hb_buffer_set_direction(buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer);
    const OpenFace& from = Usable(face);
    hb_shape(from.shaper, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const float toEms = 1.f / 64 / float(from.detail);
    std::vector<ShapedGlyph> glyphs;
    for (unsigned i = 0; i < count; ++i)
        glyphs.push_back({infos[i].codepoint, int(infos[i].cluster),
                          Vec2{float(places[i].x_offset), float(places[i].y_offset)} * toEms,
                          float(places[i].x_advance) * toEms});
    hb_buffer_destroy(buffer);
    return glyphs;
}

Fonts::Field Fonts::Draw(int face, uint32_t glyph) {
    const OpenFace& from = Usable(face);
    if (FT_Load_Glyph(from.face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
    FT_Outline& curves = from.face->glyph->outline;
    // A dot in the zero is for programmers. It is the third curve, after the two rims.
    if (curves.n_contours == 3 && glyph == FT_Get_Char_Index(from.face, '0')) curves.n_contours = 2;
    Outline::Field drawn = OutlineOf(curves).DistanceField(float(from.detail) * FieldReach);
    const float em = 1.f / float(from.detail);
    return {drawn.width,
            drawn.height,
            std::move(drawn.bytes),
            {float(drawn.left) * em, float(drawn.bottom) * em, float(drawn.width) * em, float(drawn.height) * em}};
}
