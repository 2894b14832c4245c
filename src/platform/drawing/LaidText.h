#pragma once
#include "platform/drawing/Canvas.h"
#include "platform/drawing/Typeface.h"

namespace bingo {

// A text that has found its lines, in units of the scene. To lay one out needs no display.
class LaidText final : public Picture {
  public:
    LaidText(std::string_view text, const TextStyle& style);
    Vector2 Size() const override { return _size; }

    // A letter and its pen on the baseline, from the upper left of the text, y down.
    struct Letter {
        const Typeface* Font;
        std::uint32_t Glyph;
        Vector2 Pen;
        Colour Ink;
    };
    const TextVector<Letter>& Letters() const { return _letters; }
    const TextStyle& Style() const { return _style; }
    bool IsTime() const { return _isTime; }  // it has something like 4:07, and digits of even width

    float LastSize = 0;  // in pixels, as it was last written

  private:
    TextStyle _style;
    TextVector<Letter> _letters;
    Vector2 _size;
    bool _isTime;
};

}  // namespace bingo
