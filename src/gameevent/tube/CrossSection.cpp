#include "gameevent/tube/CrossSection.h"

#include <algorithm>
#include <span>

namespace bingo {
namespace {

constexpr int None = -1;

enum class SearchMode { SEEK_GREATER_THAN_ZERO = 1, SEEK_LESS_THAN_ZERO = 2, SEEK_ZERO = 3 };

SearchMode Classify(float z, float range) {
    using enum SearchMode;
    return z > range ? SEEK_GREATER_THAN_ZERO : z < -range ? SEEK_LESS_THAN_ZERO : SEEK_ZERO;
}

// Of the vertices whose z fits the mode, returns the one nearest in x and y, or None.
int findMatchingVertex(std::span<const Vector3> vertices, Vector3 vertex, SearchMode mode, float range) {
    int found = None;
    float nearest = 1e8;
    for (int i = 0; i < std::ssize(vertices); ++i) {
        const float distance = Vector3{vertices[i].X - vertex.X, vertices[i].Y - vertex.Y}.SquaredLength();
        if (Classify(vertices[i].Z, range) == mode && distance < nearest) {
            nearest = distance;
            found = i;
        }
    }
    return found;
}

// Puts the vertices of a mesh into another order, and adapts its triangles.
class Sorter {
  public:
    explicit Sorter(const SolidMesh& mesh) : _mesh(mesh), _places(mesh.vertices.size(), None) {}

    bool IsPlaced(int vertex) const { return _places[vertex] != None; }
    void Place(int vertex, std::int32_t index) { _places[vertex] = index; }
    std::int32_t Take(int vertex) {  // appends it; returns its new index
        const std::size_t count = _mesh.vertices.size();
        Place(vertex, std::int32_t(_section.vertices.size()));
        _section.vertices.push_back(_mesh.vertices[vertex]);
        _section.colours.push_back(_mesh.colours.size() == count ? _mesh.colours[vertex] : Colour());
        _section.uv.push_back(_mesh.uv.size() == count ? _mesh.uv[vertex] : Vector2());
        return _places[vertex];
    }
    std::optional<CrossSection> Finish() {  // none if a corner has no place
        for (const std::int32_t corner : _mesh.indices) {
            if (corner < 0 || corner >= std::ssize(_places) || !IsPlaced(corner))
                return {};
            _section.indices.push_back(_places[corner]);
        }
        return std::move(_section);
    }

  private:
    const SolidMesh& _mesh;
    std::vector<std::int32_t> _places;  // the new index of each vertex
    CrossSection _section;
};

std::optional<CrossSection> extractCrossSection(const SolidMesh& mesh, float range) {
    Sorter sorter(mesh);
    for (int front = 0; front < std::ssize(mesh.vertices); ++front) {
        if (mesh.vertices[front].Z <= 0)
            continue;
        const int back =
            findMatchingVertex(mesh.vertices, mesh.vertices[front], SearchMode::SEEK_LESS_THAN_ZERO, range);
        if (back == None)
            return {};
        sorter.Place(back, sorter.Take(front) + CrossSection::PreviousRing);
    }
    std::optional<CrossSection> slice = sorter.Finish();
    if (!slice || slice->vertices.empty() || slice->vertices.size() * 2 != mesh.vertices.size())
        return {};
    for (Vector3& vertex : slice->vertices)
        vertex.Z = 0;
    return slice;
}

std::optional<CrossSection> extractEndSection(const SolidMesh& mesh, const CrossSection& slice, bool isStart,
                                              float range) {
    std::vector<int> ring, order;
    for (const Vector3 vertex : slice.vertices) {
        const int junction = findMatchingVertex(mesh.vertices, vertex, SearchMode::SEEK_ZERO, range);
        if (junction == None || std::ranges::count(ring, junction) > 0)
            return {};
        ring.push_back(junction);
    }
    for (int vertex = 0; vertex < std::ssize(mesh.vertices); ++vertex)
        if (std::ranges::count(ring, vertex) == 0)
            order.push_back(vertex);
    order.insert(isStart ? order.end() : order.begin(), ring.begin(), ring.end());

    Sorter sorter(mesh);
    for (const int vertex : order)
        sorter.Take(vertex);
    return sorter.Finish();
}

}  // namespace

std::optional<CrossSections> CrossSections::Extract(const SolidMesh& start, const SolidMesh& middle,
                                                    const SolidMesh& end, float zeroDetectionRange) {
    const auto slice = extractCrossSection(middle, zeroDetectionRange);
    if (!slice)
        return {};
    const auto startCap = extractEndSection(start, *slice, true, zeroDetectionRange);
    const auto endCap = extractEndSection(end, *slice, false, zeroDetectionRange);
    if (!startCap || !endCap)
        return {};
    return CrossSections{*startCap, *slice, *endCap};
}

}  // namespace bingo
