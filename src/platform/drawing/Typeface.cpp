#include "platform/drawing/Typeface.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include <hb-ft.h>
#include FT_GLYPH_H
#include FT_STROKER_H

#include <cmath>
#include <map>
#include <memory>

#include "foundation/Log.h"

namespace bingo {
namespace {

constexpr const char* Family = "Dosis";
constexpr int Em = 1000;  // in the units of the shaper

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

struct FontFile {
    std::string Path;
    int Index = 0;
};

std::string TextOf(FcPattern* pattern, const char* property) {
    FcChar8* text = nullptr;
    FcPatternGetString(pattern, property, 0, &text);
    return text ? reinterpret_cast<const char*>(text) : "";
}

// The system answers with what comes nearest.
FontFile FindFont(const std::string& weight) {
    const std::string wanted = std::string(Family) + ":" + weight;
    FcPattern* const pattern = FcNameParse(reinterpret_cast<const FcChar8*>(wanted.c_str()));
    FcConfig* const config = FcInitLoadConfigAndFonts();
    FcConfigSubstitute(config, pattern, FcMatchPattern);
    FcDefaultSubstitute(pattern);
    FcResult result;
    FcPattern* const match = FcFontMatch(config, pattern, &result);
    FcPatternDestroy(pattern);
    FcConfigDestroy(config);
    FontFile file;
    if (!match)
        return file;
    file.Path = TextOf(match, FC_FILE);
    FcPatternGetInteger(match, FC_INDEX, 0, &file.Index);
    const std::string family = TextOf(match, FC_FAMILY);
    const std::string style = TextOf(match, FC_STYLE);
    FcPatternDestroy(match);

    if (family != Family)
        LogWarning(std::string("The typeface ") + Family +
                   " is not installed (Debian has it as fonts-dosis): using " + family);
    else if (style != weight)
        LogWarning("\"" + weight + "\" is no weight of " + Family + ": using " + style);
    return file;
}

}  // namespace

const Typeface& Typeface::Get(const std::string& weight) {
    static std::map<std::string, std::unique_ptr<const Typeface>> typefaces;
    auto& typeface = typefaces[weight];
    if (!typeface)
        typeface.reset(new Typeface(weight));
    return *typeface;
}

Typeface::Typeface(const std::string& weight) {
    const FontFile file = FindFont(weight);
    if (file.Path.empty() || FT_New_Face(Library(), file.Path.c_str(), file.Index, &_face) != 0) {
        LogError("No typeface can be read, so no text is shown: install fonts-dosis");
        return;
    }
    hb_face_t* const face = hb_ft_face_create_referenced(_face);
    _shaper = hb_font_create(face);
    hb_font_set_scale(_shaper, Em, Em);
    hb_face_destroy(face);
}

Typeface::~Typeface() {
    hb_font_destroy(_shaper);
    if (_face)
        FT_Done_Face(_face);
}

std::vector<Typeface::Letter> Typeface::Lay(std::string_view line) const {
    std::vector<Letter> letters;
    if (!_face)
        return letters;
    hb_buffer_t* const buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, line.data(), int(line.size()), 0, int(line.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(_shaper, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* const positions = hb_buffer_get_glyph_positions(buffer, &count);
    letters.reserve(count);
    float place = 0;
    for (unsigned i = 0; i < count; ++i) {
        const float width = float(positions[i].x_advance) / Em;
        letters.push_back(
            {glyphs[i].codepoint, glyphs[i].cluster, place + float(positions[i].x_offset) / Em, width});
        place += width;
    }
    hb_buffer_destroy(buffer);
    return letters;
}

Typeface::Drawing Typeface::Draw(std::uint32_t glyph, float size, float share, float outline) const {
    constexpr float Fixed = 64;  // what the drawer counts in a pixel
    Drawing drawing;
    FT_Glyph drawn = nullptr;
    if (!_face || FT_Set_Char_Size(_face, 0, std::lround(size * Fixed), 72, 72) != 0 ||
        FT_Load_Glyph(_face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0 ||
        FT_Get_Glyph(_face->glyph, &drawn) != 0)
        return drawing;

    if (outline > 0) {
        FT_Stroker stroker;
        FT_Stroker_New(Library(), &stroker);
        FT_Stroker_Set(stroker, std::lround(outline * Fixed), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&drawn, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    FT_Vector pen{std::lround(share * Fixed), 0};
    if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, &pen, true) == 0) {
        const auto* const bitmap = reinterpret_cast<FT_BitmapGlyph>(drawn);
        drawing = {Pixels(int(bitmap->bitmap.width), int(bitmap->bitmap.rows)), bitmap->left, -bitmap->top};
        for (int y = 0; y < drawing.Picture.Height; ++y)
            for (int x = 0; x < drawing.Picture.Width; ++x)
                *drawing.Picture.At(x, y) = 0x01010101u * bitmap->bitmap.buffer[y * bitmap->bitmap.pitch + x];
    }
    FT_Done_Glyph(drawn);
    return drawing;
}

}  // namespace bingo
