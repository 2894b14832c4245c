#pragma once
#include "gameevent/tube/CrossSection.h"

namespace bingo {

// Makes the three meshes of a round tube with pointed ends, since there are no files of such meshes.
struct RoundTube {
    int Sides = 12;
    float Radius = 1;
    Vector2 Centre;  // relative to the curve
    Colour Tint;

    SolidMesh Start() const { return Cap(-1); }
    SolidMesh Middle() const;
    SolidMesh End() const { return Cap(1); }

  private:
    SolidMesh Cap(float towardsZ) const;
    void AddRing(SolidMesh& mesh, float z) const;
};

}  // namespace bingo
