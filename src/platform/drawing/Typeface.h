#pragma once
#include <map>
#include <string>

#include "platform/drawing/Pixels.h"
#include "platform/drawing/TextMemory.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace bingo {

// One weight of Dosis, the game's typeface, as the system has it installed. The size of a text is that of an
// em. Letters that Dosis lacks come from another typeface of the system.
class Typeface {
  public:
    static const Typeface& Get(const std::string& weight);  // "ExtraBold"

    // The letters of a line, measured in ems. No display is needed.
    struct Letter {
        const Typeface* Font;  // which draws it
        std::uint32_t Glyph;   // its number there
        std::size_t Index;     // of its first byte in the text
        float Place;           // where its room begins
        float Width;           // up to the next one
        float Pen;             // where it begins in its room
    };
    // With even digits each has the room of a 0, as on a clock that ticks.
    TextVector<Letter> Lay(std::string_view line, bool hasEvenDigits = false) const;

    // Without the characters that no typeface of the system can write, such as most emoji.
    std::string KeepWritable(std::string_view text) const;

    // A letter in white with so many pixels for an em. The pen begins a share of a pixel to the right, and
    // the outline goes so many pixels round it.
    struct Drawing {
        Pixels Picture;
        int Left = 0, Top = 0;  // of the picture, from the pen on the baseline, y down
    };
    Drawing Draw(std::uint32_t glyph, float size, float share, float outline) const;

    Typeface(const Typeface&) = delete;
    ~Typeface();

  private:
    struct Run;
    Typeface(const std::string& path, int index, int weight);
    bool Has(char32_t character) const;
    const Typeface& FindFor(char32_t character) const;  // itself when no other has it either
    TextVector<Run> CutIntoRuns(std::string_view line) const;
    float WidthOfZero() const;

    int _weight;  // as the system counts it
    mutable std::map<char32_t, const Typeface*> _fallbacks;
    FT_FaceRec_* _face = nullptr;  // none on a system without any typeface: then nothing is written
    hb_font_t* _shaper = nullptr;
};

}  // namespace bingo
