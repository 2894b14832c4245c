#pragma once
#include <optional>
#include <vector>

#include "gameevent/tube/Vector3.h"
#include "platform/drawing/Geometry.h"

namespace bingo {

// Triangles in space.
struct SolidMesh {
    std::vector<Vector3> vertices;
    std::vector<std::int32_t> indices;  // three for each triangle
    std::vector<Colour> colours;        // one for each vertex, otherwise ignored
    std::vector<Vector2> uv;            // one for each vertex, otherwise ignored
};

// A piece of a tube, with a colour and a uv for each vertex. Its z axis is laid along the tube's curve.
struct CrossSection : SolidMesh {
    // Added to indices of vertices in the previous ring.
    static constexpr std::int32_t PreviousRing = 1 << 30;
};

// The pieces of one layer of a tube.
struct CrossSections {
    CrossSection m_start;  // ends with a ring
    CrossSection m_cross;  // a ring, and the triangles between it and the one before
    CrossSection m_end;    // begins with a ring

    // Extracts the pieces from three meshes. The middle is a slice with a ring on each side of z = 0; a cap
    // has that ring at z = 0. Returns none if they don't fit together.
    static std::optional<CrossSections> Extract(const SolidMesh& start, const SolidMesh& middle,
                                                const SolidMesh& end, float zeroDetectionRange);
};

}  // namespace bingo
