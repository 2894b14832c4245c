#pragma once
#include <unordered_map>

#include "platform/drawing/Artwork.h"
#include "platform/drawing/LaidText.h"
#include "platform/drawing/Renderer.h"

namespace bingo {

// Writes texts letter by letter. Each letter is drawn once in a size and then kept on a sheet, so that a
// text that changes all the time costs no more than another.
class Scribe {
  public:
    Scribe(IRenderer& renderer, Desk& desk) : _renderer(renderer), _desk(desk) {}
    void Write(LaidText& text, const Spot& spot, Colour tint);
    void Leave(const Sheet& sheet);  // what is in use there moves to another

  private:
    struct Key {
        const Typeface* Font;
        std::uint32_t Glyph;
        float Size, Share, Outline;  // as Typeface::Draw takes them
        bool operator==(const Key&) const = default;
    };
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };
    // On its sheet, and where it lies from its pen.
    struct Letter {
        bingo::Piece Piece;
        float Left, Top;
        std::int64_t LastFrame = 0;  // in which it was written
    };
    const Letter& Find(const Key& key);

    // A layer of a text: its shadow, its outline, or the letters themselves. Measured in ems.
    struct Coat {
        float Drop = 0;
        float Outline = 0;
        std::optional<Colour> Ink = {};  // in place of that of each letter
    };
    void Write(const LaidText& text, const Spot& spot, float drawnSize, const Coat& coat, Colour tint);

    IRenderer& _renderer;
    Desk& _desk;
    std::unordered_map<Key, Letter, Hash> _letters;
};

}  // namespace bingo
