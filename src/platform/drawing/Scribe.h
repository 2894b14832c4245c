#pragma once
#include <unordered_map>

#include "platform/drawing/LaidText.h"
#include "platform/drawing/Renderer.h"

namespace bingo {

// Writes texts letter by letter. Each letter is drawn once in a size and then kept on a sheet, so that a
// text that changes all the time costs no more than another.
class Scribe {
  public:
    Scribe(IRenderer& renderer, Packer& packer) : _renderer(renderer), _packer(packer) {}
    void Write(LaidText& text, const Spot& spot, Colour tint);
    void Tidy();  // between two frames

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
    Packer& _packer;
    std::unordered_map<Key, Letter, Hash> _letters;
};

}  // namespace bingo
