#include "platform/drawing/Scribe.h"

#include <cmath>
#include <utility>

namespace bingo {
namespace {

constexpr float ShadowDrop = 0.06f;  // in ems
constexpr float OutlineWidth = 0.07f;
constexpr float Places = 4;  // possible positions of a letter within a pixel
constexpr float Growth = 1.1f;

// While a text grows, its letters are rendered at only a few sizes, and stretched to those in between.
float NearestStep(float size) {
    return std::pow(Growth, std::round(std::log(size) / std::log(Growth)));
}

// A pulsing text rests at slightly different sizes. Rounding lets these share their letters.
float Rounded(float size) {
    return std::max(std::round(size * Places), 1.0f) / Places;
}

}  // namespace

std::size_t Scribe::Hash::operator()(const Key& key) const {
    std::size_t hash = key.Glyph;
    for (const std::size_t part : {std::hash<const void*>()(key.Font), std::hash<float>()(key.Size),
                                   std::hash<float>()(key.Share), std::hash<float>()(key.Outline)})
        hash = hash * 0x9E3779B97F4A7C15 + part;
    return hash ^ hash >> 32;
}

// Also drops unused letters that are too large to share a sheet.
void Scribe::MoveOff(const Sheet& sheet) {
    for (auto& [key, letter] : _letters)
        if (letter.Piece.Sheet.get() == &sheet && _state.IsInUse(letter.LastFrame))
            letter.Piece = _state.Packer.Add(letter.Piece);
    std::erase_if(_letters, [&](const auto& entry) {
        const Letter& letter = entry.second;
        return !_state.IsInUse(letter.LastFrame) &&
               (letter.Piece.Sheet.get() == &sheet || !Packer::IsShared(letter.Piece));
    });
}

const Scribe::Letter& Scribe::Find(const Key& key) {
    const auto [letter, isNew] = _letters.try_emplace(key);
    if (isNew) {
        const Typeface::Drawing drawing = key.Font->Draw(key.Glyph, key.Size, key.Share, key.Outline);
        letter->second = {_state.Packer.Add(drawing.Picture), float(drawing.Left), float(drawing.Top)};
    }
    letter->second.LastFrame = _state.Frame;
    return letter->second;
}

void Scribe::Write(LaidText& text, const Spot& spot, Colour tint) {
    const TextStyle& style = text.Style();
    const float size = style.Size * spot.Pixels.Y / text.Size().Y;
    const float lastSize = std::exchange(text.LastSize, size);
    const bool isGrowing = lastSize > 0 && std::abs(lastSize - size) > 0.01f;
    const float drawnSize = isGrowing ? NearestStep(size) : Rounded(size);

    const float outline = style.Outline.Alpha > 0 ? OutlineWidth : 0;
    if (style.Shadow.Alpha > 0)
        Write(text, spot, drawnSize, {ShadowDrop, outline, style.Shadow}, tint);
    if (outline > 0)
        Write(text, spot, drawnSize, {0, outline, style.Outline}, tint);
    Write(text, spot, drawnSize, {}, tint);
}

void Scribe::Write(const LaidText& text, const Spot& spot, float drawnSize, const Layer& layer, Colour tint) {
    const float pixelsPerUnit = spot.Pixels.Y / text.Size().Y;
    const float size = text.Style().Size * pixelsPerUnit;
    const float stretch = drawnSize == Rounded(size) ? 1 : size / drawnSize;
    const bool isStill = stretch == 1 && spot.IsUpright;
    Spot pen = spot;  // its corner is the pen of each letter
    for (const LaidText::Letter& letter : text.Letters()) {
        pen.ToScreen.Origin = spot.ToScreen.Apply(letter.Pen * pixelsPerUnit + Vector2{0, layer.Drop * size});
        float share = 0;
        if (isStill) {
            const float place = std::round(pen.ToScreen.Origin.X * Places) / Places;
            share = place - std::floor(place);
            pen.ToScreen.Origin = {std::floor(place), std::round(pen.ToScreen.Origin.Y)};
        }
        // Sooner or later a countdown needs each digit at each position within a pixel. Render a new digit at
        // all of them now, rather than in later frames.
        for (float other = 0; isStill && text.IsTime() && other < 1; other += 1 / Places)
            Find({letter.Font, letter.Glyph, drawnSize, other, layer.Outline * drawnSize});
        const Letter& drawn = Find({letter.Font, letter.Glyph, drawnSize, share, layer.Outline * drawnSize});
        const float width = float(drawn.Piece.Width);
        const float height = float(drawn.Piece.Height);
        if (width > 0)
            DrawPiece(_renderer, drawn.Piece, {0, 0, width, height}, pen,
                      {drawn.Left * stretch, drawn.Top * stretch, width * stretch, height * stretch},
                      layer.Ink.value_or(letter.Ink) * tint);
    }
}

}  // namespace bingo
