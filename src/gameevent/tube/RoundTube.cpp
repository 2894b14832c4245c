#include "gameevent/tube/RoundTube.h"

#include <numbers>

namespace bingo {

SolidMesh RoundTube::Middle() const {
    SolidMesh mesh;
    AddRing(mesh, -1);
    AddRing(mesh, 1);
    for (int side = 0; side < Sides; ++side) {
        const int next = (side + 1) % Sides;
        mesh.indices.insert(mesh.indices.end(), {side, next, Sides + next, side, Sides + next, Sides + side});
    }
    return mesh;
}

SolidMesh RoundTube::Cap(float towardsZ) const {
    SolidMesh mesh{.vertices = {{Centre.X, Centre.Y, towardsZ * Radius}}, .colours = {Tint}, .uv = {{}}};
    AddRing(mesh, 0);
    for (int side = 0; side < Sides; ++side) {
        const int one = 1 + side, other = 1 + (side + 1) % Sides;
        mesh.indices.insert(mesh.indices.end(), {0, towardsZ > 0 ? one : other, towardsZ > 0 ? other : one});
    }
    return mesh;
}

void RoundTube::AddRing(SolidMesh& mesh, float z) const {
    for (int side = 0; side < Sides; ++side) {
        const float share = float(side) / float(Sides), angle = 2 * std::numbers::pi_v<float> * share;
        mesh.vertices.push_back(
            {Centre.X + Radius * std::cos(angle), Centre.Y + Radius * std::sin(angle), z});
        mesh.colours.push_back(Tint);
        mesh.uv.push_back({share, 0});
    }
}

}  // namespace bingo
