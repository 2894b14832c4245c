#include "platform/drawing/Canvas.h"

namespace bingo {
namespace {

class NoPicture : public Picture {
  public:
    Vector2 Size() const override { return {100, 100}; }
};

class NoCanvas : public Canvas {
  public:
    Vector2 Size() const override { return {1280, Height}; }
    PicturePtr GetSprite(const std::string&, Shade) override { return _picture; }
    PicturePtr MakeText(const std::string&, const TextStyle&) override { return _picture; }
    void Draw(Picture&, const Matrix&, const Rect&, const Rect&, Colour) override {}
    void DrawSliced(Picture&, const Matrix&, const Rect&, float, Colour) override {}
    void Fill(const Matrix&, const Rect&, Colour) override {}
    void DrawMesh(Picture*, const Matrix&, std::span<const Vertex>, std::span<const std::int32_t>,
                  Colour) override {}
    void PushClip(const Matrix&, const Rect&) override {}
    void PopClip() override {}

  private:
    const PicturePtr _picture = std::make_shared<NoPicture>();
};

}  // namespace

Canvas& SilentCanvas() {
    static NoCanvas canvas;
    return canvas;
}

}  // namespace bingo
