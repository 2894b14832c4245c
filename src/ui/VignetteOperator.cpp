#include "ui/VignetteOperator.h"

#include <cmath>

namespace bingo {

FIELDS(VignetteOperator, BASE(Widget), Power)

void VignetteOperator::Draw(Canvas& canvas, const Matrix& place, Colour tint) {
    if (Bounds() != _area || Power != _power)
        BuildMesh();
    Mesh::Draw(canvas, place, tint);
}

void VignetteOperator::BuildMesh() {
    constexpr int Cells = 12;  // per row and column
    _area = Bounds();
    _power = Power;
    Vertices.clear();
    Triangles.clear();
    for (int row = 0; row <= Cells; ++row)
        for (int column = 0; column <= Cells; ++column) {
            const Vector2 share{float(column) / Cells, float(row) / Cells};
            const float distance = std::hypot(share.X - 0.5f, share.Y - 0.5f) / std::hypot(0.5f, 0.5f);
            const int corner = int(Vertices.size());
            const int above = corner + Cells + 1;
            Vertices.push_back(
                {_area.At(share), {}, Colour().Faded(std::pow(distance, std::max(Power, 0.0f)))});
            if (row < Cells && column < Cells)
                Triangles.insert(Triangles.end(), {corner, corner + 1, above, corner + 1, above + 1, above});
        }
}

}  // namespace bingo
