#pragma once
#include <string>
#include <vector>

#include "platform/drawing/Pixels.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace bingo {

// One weight of Dosis, the game's typeface, as the system has it installed. The size of a text is that of an
// em.
class Typeface {
  public:
    static const Typeface& Get(const std::string& weight);  // "ExtraBold"

    // The letters of a line, measured in ems. No display is needed.
    struct Letter {
        std::uint32_t Glyph;  // its number in the typeface
        std::size_t Index;    // of its first byte in the text
        float Place;          // where its pen begins
        float Width;          // up to the next one
    };
    std::vector<Letter> Lay(std::string_view line) const;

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
    explicit Typeface(const std::string& weight);
    FT_FaceRec_* _face = nullptr;  // none on a system without any typeface: then nothing is written
    hb_font_t* _shaper = nullptr;
};

}  // namespace bingo
