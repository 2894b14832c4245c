#pragma once
#include <unordered_map>

#include "platform/drawing/Artwork.h"
#include "platform/drawing/LaidText.h"
#include "platform/drawing/Renderer.h"

namespace bingo {

// The painter of texts. Rendered letters are kept on sheets, so that a text that changes all the time costs
// little more than any other.
class Scribe {
  public:
    Scribe(IRenderer& renderer, DrawingState& state) : _renderer(renderer), _state(state) {}
    void Write(LaidText& text, const Spot& spot, Colour tint);
    void MoveOff(const Sheet& sheet);  // moves letters in use to another sheet, drops the rest

  private:
    struct Key {
        const Typeface* Font;
        std::uint32_t Glyph;
        float Size, Share, Outline;  // see Typeface::Draw
        bool operator==(const Key&) const = default;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };
    // A rendered letter, and its offset from the pen.
    struct Letter {
        bingo::Piece Piece;
        float Left, Top;
        std::int64_t LastFrame = 0;  // in which it was last looked up
    };
    const Letter& Find(const Key& key);

    // A layer of a text: its shadow, its outline, or the letters themselves. Measured in ems.
    struct Layer {
        float Drop = 0;
        float Outline = 0;
        std::optional<Colour> Ink = {};  // replaces the colour of each letter
    };
    void Write(const LaidText& text, const Spot& spot, float drawnSize, const Layer& layer, Colour tint);

    IRenderer& _renderer;
    DrawingState& _state;
    std::unordered_map<Key, Letter, Hash> _letters;
};

}  // namespace bingo
