#pragma once
#include <fmt/format.h>

#include <cmath>
#include <map>

#include "platform/drawing/Canvas.h"

namespace bingo {

// A canvas that logs what is drawn, in order, with its middle and its size: "panel 0,0 600x400". Pictures
// measure 100 by 100, and letters are half as wide as high.
class CanvasTest : public Canvas {
  public:
    float Width = 1280;
    std::map<std::string, Vector2> PictureSizes;  // by name, for those that aren't 100 by 100
    std::string Log;
    int TextsMade = 0;

    Vector2 Size() const override { return {Width, Height}; }
    PicturePtr GetSprite(const std::string& name, Shade shade) override {
        const auto size = PictureSizes.find(name);
        const char* const shades[] = {"", " grey", " silhouette"};
        return std::make_shared<Named>(name + shades[int(shade)],
                                       size != PictureSizes.end() ? size->second : Vector2{100, 100});
    }
    PicturePtr MakeText(const std::string& text, const TextStyle& style) override {
        ++TextsMade;
        const float width = float(text.size()) * style.Size / 2;
        const float lines = style.WrapWidth > 0 ? std::ceil(width / style.WrapWidth) : 1;
        return std::make_shared<Named>('"' + text + '"', Vector2{width / lines, lines * style.Size});
    }

    void Draw(Picture& picture, const Matrix& place, const Rect& target, const Rect& part,
              Colour tint) override {
        Note(NameOf(picture), place, target, tint);
        if (part != Rect{0, 0, 1, 1})
            Log += fmt::format(" part {},{} {}x{}", part.X, part.Y, part.Width, part.Height);
    }
    void DrawSliced(Picture& picture, const Matrix& place, const Rect& target, float border,
                    Colour tint) override {
        Note(NameOf(picture), place, target, tint);
        Log += fmt::format(" border {}", border);
    }
    void Fill(const Matrix& place, const Rect& target, Colour colour) override {
        Note("fill", place, target, colour);
    }
    void DrawMesh(Picture*, const Matrix& place, std::span<const Vertex> vertices,
                  std::span<const std::int32_t>, Colour tint) override {
        Note(fmt::format("mesh of {}", vertices.size()), place, {0, 0, 0, 0}, tint);
    }
    void PushClip(const Matrix& place, const Rect& target) override { Note("clip", place, target, {}); }
    void PopClip() override { Log += "\nend"; }

  private:
    // A picture with a name for the log.
    struct Named : Picture {
        Named(std::string name, Vector2 size) : Name(std::move(name)), Extent(size) {}
        Vector2 Size() const override { return Extent; }
        std::string Name;
        Vector2 Extent;
    };

    static std::string NameOf(const Picture& picture) {
        const auto* const named = dynamic_cast<const Named*>(&picture);
        return named ? named->Name : "image";
    }

    void Note(const std::string& what, const Matrix& place, const Rect& target, Colour tint) {
        const Rect bounds = place.BoundsOf(target);
        const auto whole = [](float value) { return std::lround(value); };
        Log += fmt::format("\n{} {},{} {}x{}", what, whole(bounds.Centre().X), whole(bounds.Centre().Y),
                           whole(bounds.Width), whole(bounds.Height));
        if (tint != Colour())
            Log += fmt::format(" #{:02X}{:02X}{:02X}{:02X}", tint.Red, tint.Green, tint.Blue, tint.Alpha);
    }
};

}  // namespace bingo
