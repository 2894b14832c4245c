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
    std::vector<Colour> colours;        // one for each vertex, or they don't count
    std::vector<Vector2> uv;            // likewise
};

// A piece of a tube as it is put along the curve, which runs along z. It has a colour and a uv for each
// vertex.
struct CrossSection : SolidMesh {
    static constexpr std::int32_t PreviousRing = 1 << 30;  // in an index: that vertex of the ring before
};

// All that one layer of a tube is made of.
struct CrossSections {
    CrossSection m_start;  // ends with a ring
    CrossSection m_cross;  // a ring, and the triangles between it and the one before
    CrossSection m_end;    // begins with a ring

    // The middle is a slice with a ring on each side of z = 0; a cap has that ring at z = 0. None when they
    // don't fit together.
    static std::optional<CrossSections> Extract(const SolidMesh& start, const SolidMesh& middle,
                                                const SolidMesh& end, float zeroDetectionRange);
};

}  // namespace bingo
