#pragma once
#include <map>
#include <span>
#include <string>

#include "platform/drawing/Pixels.h"
#include "platform/drawing/TextMemory.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace bingo {

// One weight of Dosis, the game's typeface, from the fonts of the system. Letters that Dosis lacks come from
// another font. The size of a text is that of an em.
class Typeface {
  public:
    static const Typeface& Get(const std::string& weight);  // such as "ExtraBold"

    // A letter on a line. Lengths are in ems.
    struct Letter {
        const Typeface* Font;  // that draws it
        std::uint32_t Glyph;   // its number in Font
        std::size_t Index;     // of its first byte in the line
        float Place;           // where its space begins
        float Width;           // of its space
        float Pen;             // where the letter begins in its space
        std::uint8_t Level;    // for Arrange: 0 for a letter that stays where it is
    };
    // Lays out a line in the order in which it is read, which needs no display. With even digits, each is as
    // wide as a 0, so that a ticking clock doesn't jump.
    TextVector<Letter> Lay(std::string_view line, bool hasEvenDigits = false) const;

    // Puts the letters of a line in the order in which they appear from the left, which differs from Lay's in
    // Hebrew, Arabic and the like. Call it after breaking a long line, or the last words would come first.
    static void Arrange(std::span<Letter> line);

    // Removes the characters that no font of the system can write, such as many emoji.
    std::string KeepWritable(std::string_view text) const;

    // A letter drawn in white.
    struct Drawing {
        Pixels Picture;
        int Left = 0, Top = 0;  // of the picture, from the pen on the baseline, y down
    };
    // Draws a letter with size pixels per em. share moves it to the right by a part of a pixel, and outline
    // makes it that many pixels thicker all round.
    Drawing Draw(std::uint32_t glyph, float size, float share, float outline) const;

    Typeface(const Typeface&) = delete;
    ~Typeface();

  private:
    struct Run;
    Typeface(const std::string& path, int index, int weight);
    bool Has(char32_t character) const;
    const Typeface& FindFor(char32_t character) const;  // itself if no font has the character
    TextVector<Run> CutIntoRuns(std::string_view line) const;
    float WidthOfZero() const;

    int _weight;  // in units of fontconfig
    mutable std::map<char32_t, const Typeface*> _fallbacks;
    FT_FaceRec_* _face = nullptr;  // null if no font can be read: then no text is drawn
    hb_font_t* _shaper = nullptr;
};

}  // namespace bingo
