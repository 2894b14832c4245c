#pragma once
#include "platform/drawing/Canvas.h"
#include "platform/drawing/Typeface.h"

namespace bingo {

// A text laid out in lines, in units of the scene. Laying it out needs no display.
class LaidText final : public Picture {
  public:
    LaidText(std::string_view text, const TextStyle& style);
    Vector2 Size() const override { return _size; }

    // A letter. Its pen is on the baseline, measured from the upper left of the text with y pointing down.
    struct Letter {
        const Typeface* Font;
        std::uint32_t Glyph;
        Vector2 Pen;
        Colour Ink;
    };
    const TextVector<Letter>& Letters() const { return _letters; }
    const TextStyle& Style() const { return _style; }
    // True for a text with a time such as 4:07. Its digits are all equally wide.
    bool IsTime() const { return _isTime; }

    float LastSize = 0;  // of its letters in pixels, when last drawn

  private:
    TextStyle _style;
    TextVector<Letter> _letters;
    Vector2 _size;
    bool _isTime;
};

}  // namespace bingo
