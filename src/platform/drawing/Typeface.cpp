#include "platform/drawing/Typeface.h"

#include <fmt/format.h>
#include <fontconfig/fontconfig.h>
#include <fribidi.h>
#include <ft2build.h>
#include <hb-ft.h>
#include FT_GLYPH_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <optional>
#include <utility>

#include "foundation/Log.h"
#include "foundation/text/Utf8.h"

namespace bingo {
namespace {

constexpr const char* Family = "Dosis";
// For letters that Dosis lacks, or if it isn't installed: the first has Greek, the second also Hebrew and
// Arabic, the third Japanese and Chinese.
constexpr const char* FallbackFamilies = "Noto Sans,DejaVu Sans,Noto Sans CJK JP";
constexpr int Em = 1000;  // in the units of the shaper

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// Returns the same buffer each time, to reuse its memory.
hb_buffer_t* EmptyBuffer() {
    static hb_buffer_t* const buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    return buffer;
}

struct FontFile {
    std::string Path;
    int Index = 0;
    int Weight = FC_WEIGHT_REGULAR;
};

std::string TextOf(FcPattern* pattern, const char* property) {
    FcChar8* text = nullptr;
    FcPatternGetString(pattern, property, 0, &text);
    return text ? reinterpret_cast<const char*>(text) : "";
}

using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
using Config = std::unique_ptr<FcConfig, decltype(&FcConfigDestroy)>;

Config LoadConfig() {
    return {FcInitLoadConfigAndFonts(), FcConfigDestroy};
}

// Finds the system's font that best matches a description such as "Dosis,Noto Sans:ExtraBold". Ignores the
// families that users prefer in other programs. If none of those named is installed, it may be any font.
Pattern Match(const Config& config, const std::string& wanted) {
    const Pattern pattern(FcNameParse(reinterpret_cast<const FcChar8*>(wanted.c_str())), FcPatternDestroy);
#if FC_VERSION >= 21700  // here FcDefaultSubstitute would load all of the system's fonts once more
    FcConfigSetDefaultSubstitute(config.get(), pattern.get());
#else
    FcDefaultSubstitute(pattern.get());
#endif
    FcResult result;
    return {FcFontMatch(config.get(), pattern.get(), &result), FcPatternDestroy};
}

FontFile FileOf(const Pattern& match) {
    FontFile file{TextOf(match.get(), FC_FILE)};
    FcPatternGetInteger(match.get(), FC_INDEX, 0, &file.Index);
    FcPatternGetInteger(match.get(), FC_WEIGHT, 0, &file.Weight);
    return file;
}

std::optional<FontFile> FindFallback(char32_t character, int weight) {
    static const Config config = LoadConfig();
    const Pattern match = Match(
        config, fmt::format("{}:weight={}:charset={:x}", FallbackFamilies, weight, std::uint32_t(character)));
    FcCharSet* characters = nullptr;
    if (!match || FcPatternGetCharSet(match.get(), FC_CHARSET, 0, &characters) != FcResultMatch ||
        !FcCharSetHasChar(characters, character))
        return std::nullopt;
    return FileOf(match);
}

// Returns the embedding level of each character, which is odd where letters are written leftward. A line
// begins at the left, unless it has only leftward letters, like a price in Arabic.
TextVector<FriBidiLevel> FindLevels(std::span<const hb_glyph_info_t> characters) {
    constexpr hb_codepoint_t Alef = 0x5D0;  // the first letter that is written leftward
    TextVector<FriBidiLevel> levels(characters.size());
    if (std::ranges::all_of(characters, [](auto& character) { return character.codepoint < Alef; }))
        return levels;
    const auto count = FriBidiStrIndex(characters.size());
    TextVector<FriBidiChar> text;
    for (const hb_glyph_info_t& character : characters)
        text.push_back(character.codepoint);
    TextVector<FriBidiCharType> types(text.size());
    TextVector<FriBidiBracketType> brackets(text.size());
    fribidi_get_bidi_types(text.data(), count, types.data());
    for (FriBidiCharType& type : types)
        if (FRIBIDI_IS_EXPLICIT(type) || FRIBIDI_IS_ISOLATE(type))
            type = FRIBIDI_TYPE_BN;  // or a name could turn the text around it
    fribidi_get_bracket_types(text.data(), count, types.data(), brackets.data());
    const bool hasRightward = std::ranges::count(types, FriBidiCharType(FRIBIDI_TYPE_LTR)) > 0;
    FriBidiParType direction = hasRightward ? FRIBIDI_PAR_LTR : FRIBIDI_PAR_WLTR;
    if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction,
                                            levels.data()) == 0)
        std::ranges::fill(levels, FriBidiLevel(0));
    return levels;
}

FontFile FindFont(const std::string& weight) {
    const Config config = LoadConfig();
    const bool isKnown = FcNameGetConstant(reinterpret_cast<const FcChar8*>(weight.c_str()));
    const Pattern match =
        Match(config, fmt::format("{},{}:{}", Family, FallbackFamilies, isKnown ? weight : ""));
    if (!match)
        return {};
    const std::string family = TextOf(match.get(), FC_FAMILY);
    const std::string style = TextOf(match.get(), FC_STYLE);
    if (family != Family)
        LogWarning(std::string("The typeface ") + Family +
                   " is not installed (Debian has it as fonts-dosis): using " + family);
    else if (style != weight)
        LogWarning("\"" + weight + "\" is not a weight of " + Family + ": using " + style);
    return FileOf(match);
}

}  // namespace

const Typeface& Typeface::Get(const std::string& weight) {
    static std::map<std::string, std::unique_ptr<const Typeface>> typefaces;
    auto& typeface = typefaces[weight];
    if (!typeface) {
        const FontFile file = FindFont(weight);
        typeface.reset(new Typeface(file.Path, file.Index, file.Weight));
    }
    return *typeface;
}

Typeface::Typeface(const std::string& path, int index, int weight) : _weight(weight) {
    if (path.empty() || FT_New_Face(Library(), path.c_str(), index, &_face) != 0) {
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

bool Typeface::Has(char32_t character) const {
    // Bitmap fonts, such as those of coloured emoji, can't be scaled.
    return _face && FT_IS_SCALABLE(_face) && FT_Get_Char_Index(_face, character) != 0;
}

const Typeface& Typeface::FindFor(char32_t character) const {
    if (character < ' ' || Has(character))
        return *this;
    const auto [known, isNew] = _fallbacks.try_emplace(character, this);
    if (const auto file = isNew ? FindFallback(character, _weight) : std::nullopt) {
        static std::map<std::pair<std::string, int>, std::unique_ptr<const Typeface>> fallbacks;
        auto& fallback = fallbacks[{file->Path, file->Index}];
        if (!fallback)
            fallback.reset(new Typeface(file->Path, file->Index, file->Weight));
        if (fallback->Has(character))
            known->second = fallback.get();
    }
    return *known->second;
}

std::string Typeface::KeepWritable(std::string_view text) const {
    if (!_face)
        return std::string(text);
    std::string kept;
    for (bool isKept = true; !text.empty();) {
        const char32_t character = TakeCharacter(text);
        const auto kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
        // Marks and joiners are kept or removed with their letter.
        if (kind != HB_UNICODE_GENERAL_CATEGORY_FORMAT &&
            kind != HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK)
            isKept = FindFor(character).Has(character);
        if (isKept)
            AppendCharacter(character, kept);
    }
    return kept;
}

// A range of bytes of a line, with the same font and embedding level.
struct Typeface::Run {
    const Typeface* Font;
    std::uint8_t Level;
    unsigned Start, End;
};

TextVector<Typeface::Run> Typeface::CutIntoRuns(std::string_view line) const {
    hb_buffer_t* const buffer = EmptyBuffer();
    hb_buffer_add_utf8(buffer, line.data(), int(line.size()), 0, int(line.size()));
    unsigned count = 0;
    const hb_glyph_info_t* const characters = hb_buffer_get_glyph_infos(buffer, &count);
    const TextVector<FriBidiLevel> levels = FindLevels({characters, count});
    constexpr unsigned MaxRun = 1000;  // bytes; the shaper would take seconds for thousands of accents

    TextVector<Run> runs;
    for (unsigned i = 0; i < count; ++i) {
        const char32_t character = characters[i].codepoint;
        const unsigned end = i + 1 < count ? characters[i + 1].cluster : unsigned(line.size());
        const auto kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
        const bool isNewRun = runs.empty() || end - runs.back().Start > MaxRun;
        Run* const last = isNewRun ? nullptr : &runs.back();

        // A mark stays with its letter.
        const bool isMark = kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK;
        if (last && (kind == HB_UNICODE_GENERAL_CATEGORY_FORMAT || (isMark && last->Font->Has(character)))) {
            last->End = end;
            continue;
        }
        const Typeface* const font = &FindFor(character);
        const auto level = std::uint8_t(levels[i]);
        if (last && last->Font == font && last->Level == level)
            last->End = end;
        else
            runs.push_back({font, level, characters[i].cluster, end});
    }
    return runs;
}

float Typeface::WidthOfZero() const {
    hb_codepoint_t zero = 0;
    hb_font_get_nominal_glyph(_shaper, '0', &zero);
    return float(hb_font_get_glyph_h_advance(_shaper, zero)) / Em;
}

TextVector<Typeface::Letter> Typeface::Lay(std::string_view line, bool hasEvenDigits) const {
    const hb_feature_t noKerning{HB_TAG('k', 'e', 'r', 'n'), 0, HB_FEATURE_GLOBAL_START,
                                 HB_FEATURE_GLOBAL_END};
    TextVector<Letter> letters;
    if (!_face)
        return letters;
    letters.reserve(line.size());
    float place = 0;
    for (const Run& run : CutIntoRuns(line)) {
        hb_buffer_t* const buffer = EmptyBuffer();
        hb_buffer_add_utf8(buffer, line.data(), int(line.size()), run.Start, int(run.End - run.Start));
        hb_buffer_set_direction(buffer, run.Level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(run.Font->_shaper, buffer, &noKerning, hasEvenDigits ? 1 : 0);

        unsigned count = 0;
        const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* const positions = hb_buffer_get_glyph_positions(buffer, &count);
        for (unsigned done = 0; done < count; ++done) {
            const unsigned i = run.Level % 2 ? count - 1 - done : done;  // the shaper begins at the left
            const float ownWidth = float(positions[i].x_advance) / Em;
            const char character = line[glyphs[i].cluster];
            const bool isEven = hasEvenDigits && character >= '0' && character <= '9';
            const float width = isEven ? run.Font->WidthOfZero() : ownWidth;
            letters.push_back({run.Font, glyphs[i].codepoint, glyphs[i].cluster, place, width,
                               (width - ownWidth) / 2 + float(positions[i].x_offset) / Em, run.Level});
            place += width;
        }
    }
    return letters;
}

void Typeface::Arrange(std::span<Letter> line) {
    const auto levelOf = [](const Letter& letter) { return int(letter.Level); };
    int level = line.empty() ? 0 : levelOf(*std::ranges::max_element(line, {}, levelOf));
    if (level == 0)
        return;
    float place = line.front().Place;
    for (; level > 0; --level) {
        const auto isInside = [&](const Letter& letter) { return letter.Level >= level; };
        for (auto next = line.begin(); next != line.end();) {
            const auto first = std::find_if(next, line.end(), isInside);
            next = std::find_if_not(first, line.end(), isInside);
            std::reverse(first, next);
        }
    }
    for (Letter& letter : line)
        letter.Place = std::exchange(place, place + letter.Width);
}

Typeface::Drawing Typeface::Draw(std::uint32_t glyph, float size, float share, float outline) const {
    constexpr float Fixed = 64;  // units of FreeType per pixel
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
