#include "gameevent/map/PathSpline.h"

#include <cmath>

#include "app/BingoService.h"
#include "app/assets/HostObjectResourcePool.h"
#include "app/scene/SceneObjectTools.h"
#include "foundation/Hermite.h"
#include "platform/drawing/Image.h"

namespace bingo {

FIELDS(SplineCreator, Prefix, Segments, Width, Tension, MaterialName, UvScale, Colour, Depth, AnchorIn,
       AnchorOut)

namespace {

Vector2 GetSide(Vector2 tangent, float width) {  // to its right
    const float length = std::hypot(tangent.X, tangent.Y);
    return length > 1e-5f ? Vector2{tangent.Y, -tangent.X} * (width / length) : Vector2();
}

// Adds the ribbon between two samples, with a quad for each repetition of its picture.
void AddStretch(Mesh& mesh, std::span<const Vertex, 4> corners) {
    constexpr std::int32_t Quad[] = {0, 2, 3, 0, 3, 1};
    const float from = corners[0].Uv.Y, to = corners[2].Uv.Y;
    const bool isRising = to > from;
    float start = from;
    do {
        const float whole = std::floor(start);
        const float end = isRising ? std::min(to, whole + 1) : to;
        for (const std::int32_t index : Quad)
            mesh.Triangles.push_back(std::int32_t(mesh.Vertices.size()) + index);
        for (std::size_t corner = 0; corner < 4; ++corner) {
            const bool isFar = corner >= 2;
            const float v = isFar ? end : start;
            const float share = isRising ? (v - from) / (to - from) : float(isFar);
            const Vertex& near = corners[corner % 2];
            mesh.Vertices.push_back({Mix(near.Position, corners[corner % 2 + 2].Position, share),
                                     {near.Uv.X, v - whole},
                                     near.Tint});
        }
        start = end > start ? end : to;  // a huge float can't grow by 1
    } while (start < to);
}

}  // namespace

void PathSplineGenerator::Generate(int segments, float width, float tension, float uvScale, Colour colour,
                                   Vector2 anchorIn, Vector2 anchorOut) {
    _vertices.clear();
    const float step = 1 / float(std::max(segments, 1));
    Vector2 tangentIn = anchorIn;
    float v = 0;
    for (std::size_t i = 0; i + 1 < _points.size(); ++i) {
        const Vector2 tangentOut =
            i + 2 < _points.size() ? (_points[i + 2] - _points[i]) * tension : anchorOut;
        const Hermite<Vector2> curve{_points[i], tangentIn, _points[i + 1], tangentOut};
        for (float t = 0; t < 1; t += step, v += uvScale) {
            const Vector2 point = curve.Point(t);
            const Vector2 side = GetSide(curve.Tangent(t), width);
            _vertices.push_back({point - side, {0, v}, colour});
            _vertices.push_back({point + side, {1, v}, colour});
        }
        tangentIn = tangentOut;
    }
}

void PathSplineGenerator::Assign(SceneObject& target, PicturePtr material, bool isColourSet,
                                 int depth) const {
    Mesh& mesh = target.FindOrAdd<Mesh>();
    mesh.Picture = std::move(material);
    mesh.Depth = depth;
    mesh.Vertices.clear();
    mesh.Triangles.clear();
    for (std::size_t first = 0; first + 4 <= _vertices.size(); first += 2)
        AddStretch(mesh, std::span(_vertices).subspan(first).first<4>());
    if (!isColourSet)
        for (Vertex& vertex : mesh.Vertices)
            vertex.Tint = {};
}

PicturePtr LoadPathMaterial(const std::string& name) {
    if (const auto image = BingoService::ResourcePool->Load<ImageAsset>(name))
        return image->Picture;
    LogWarning("There is no picture " + name + " for a path; it is plain");
    return nullptr;
}

void SplineCreator::Create() {
    PathSplineGenerator path;
    SceneObjectTools::Walk(Object(), [&](const SceneObject& object) {
        if (object.Name.starts_with(Prefix))
            path.AddPoint(Object().ToLocal(object.WorldPosition()));
    });
    path.Generate(Segments, std::max(Width, 0.0f), std::max(Tension, 0.0f), UvScale, Colour, AnchorIn,
                  AnchorOut);
    path.Assign(Object(), LoadPathMaterial(MaterialName), true, Depth);
}

}  // namespace bingo
