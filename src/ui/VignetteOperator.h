#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// Lets what lies behind it sink into its tint towards the corners.
class VignetteOperator : public Mesh {
  public:
    VignetteOperator() { Tint = Colour::Rgb(0x000000); }

    float Power = 2;  // the higher, the more of the middle stays clear

    void Draw(Canvas& canvas, const Matrix& place, Colour tint) override;

  private:
    void Weave();

    Rect _area;  // as it was woven
    float _power = 0;
};

}  // namespace bingo
