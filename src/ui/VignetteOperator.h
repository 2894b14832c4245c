#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// Covers what lies behind it with its tint, more and more towards the corners.
class VignetteOperator : public Mesh {
  public:
    VignetteOperator() { Tint = Colour::Rgb(0x000000); }

    float Power = 2;  // higher values leave more of the middle clear

    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    void BuildMesh();

    Rect _area;  // area and power of the current mesh
    float _power = 0;
};

}  // namespace bingo
