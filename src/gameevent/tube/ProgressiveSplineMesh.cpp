#include "gameevent/tube/ProgressiveSplineMesh.h"

#include <algorithm>
#include <numbers>

#include "foundation/Log.h"

namespace bingo {
namespace {

float SquaredDistanceToLine(Vector3 point, Vector3 from, Vector3 to) {
    const Vector3 away = from - point, along = to - from;
    const float squaredLength = along.SquaredLength();
    return squaredLength == 0 ? 0 : (away - along * (Dot(away, along) / squaredLength)).SquaredLength();
}

float Squared(float value) {
    return value * value;
}

// Clear and Copy ignore arrays that the object doesn't use.
template <class T>
void Clear(std::vector<T>& values, int from, int to, T zero = {}) {
    if (!values.empty() && from < to)
        std::fill(values.begin() + from, values.begin() + to, zero);
}
template <class T>
void Copy(const std::vector<T>& source, int from, int count, std::vector<T>& target, int to) {
    if (!target.empty())
        std::copy_n(source.begin() + from, count, target.begin() + to);
}

constexpr Colour NoColour{0, 0, 0, 0};

}  // namespace

// The position and orientation of a section.
struct ProgressiveSplineMesh::Frame {
    Vector3 X, Y, Z, Position;
};

bool ProgressiveSplineMesh::init(const Tuning& tuning) {
    _tuning = tuning;
    _layers.clear();
    _objects.clear();
    if (tuning.objects < 1 || tuning.maxMiddleSections < 1) {
        LogWarning("A tube needs at least one object, with space for a ring");
        return false;
    }
    if (!AddLayer(m_mesh1Start, m_mesh1Middle, m_mesh1End) ||
        (!m_mesh2Middle.vertices.empty() && !AddLayer(m_mesh2Start, m_mesh2Middle, m_mesh2End))) {
        LogWarning("The middle of a tube needs two equal rings, and each cap the same ring");
        return false;
    }

    const std::size_t vertices = _layers.back().End.Vertices;
    for (int i = 0; i < tuning.objects; ++i) {
        Object& object = _objects.emplace_back("Progressive Spline Mesh #" + std::to_string(i));
        object.Vertices.resize(vertices);
        object.Normals.resize(vertices);
        object.Colours.resize(m_doVertexColour ? vertices : 0, NoColour);
        object.Uv.resize(m_doVertexUV ? vertices : 0);
        for (const Layer& layer : _layers)
            object.SubMeshes.emplace_back(layer.End.Indices);
    }
    _points = ControlPoints(tuning.tension);
    m_fixedControlPoints = 0;
    _hasStopped = false;
    Enter(0);
    return true;
}

bool ProgressiveSplineMesh::AddLayer(const SolidMesh& start, const SolidMesh& middle, const SolidMesh& end) {
    const auto sections = CrossSections::Extract(start, middle, end, _tuning.zeroDetectionRange);
    if (!sections)
        return false;
    const auto room = [&](auto array) {
        return int((sections->m_start.*array).size() + (sections->m_end.*array).size() +
                   (sections->m_cross.*array).size() * _tuning.maxMiddleSections);
    };
    const int begin = _layers.empty() ? 0 : _layers.back().End.Vertices;
    _layers.push_back(
        {*sections, {begin, 0}, {begin + room(&SolidMesh::vertices), room(&SolidMesh::indices)}});
    return true;
}

void ProgressiveSplineMesh::addControlPoint(Vector3 position, quat rotation) {
    _points.Add(position, _tuning.useRotations ? rotation : quat::Identity());
    remesh();
}

void ProgressiveSplineMesh::changeLastControlPoint(Vector3 position, quat rotation) {
    _points.ChangeLast(position, _tuning.useRotations ? rotation : quat::Identity());
    remesh();
}

void ProgressiveSplineMesh::fixSection() {
    if (_objects.empty())
        return;
    remesh();  // each build ends with a cap, so this one can stay as it is
    _points.Clear();
    m_fixedControlPoints = 0;
    _hasStopped = false;
    Enter(std::min(_current + 1, _objects.size()));
}

void ProgressiveSplineMesh::remesh() {
    const int last = _points.Count() - 2;  // the last segment
    if (_objects.empty() || last < 0)
        return;
    if (m_fixedControlPoints < last)
        BuildSegment(m_fixedControlPoints++, true);
    BuildSegment(last, false);
    if (_current < _objects.size())
        updateMesh();
}

void ProgressiveSplineMesh::BuildSegment(int segment, bool fix) {
    if (!_hasStopped && _current == _objects.size())
        StopGrowing(segment, "no object is left for it");
    while (!_hasStopped && !dovertices(segment, fix)) {
        if (_layers.front().Fixed.Indices == 0)  // it doesn't fit into an empty object either
            StopGrowing(segment, "a segment has more rings than fit into an object");
        else if (_current + 1 == _objects.size())
            StopGrowing(segment, "its last object is full");
        else
            HandOver(segment);
    }
}

bool ProgressiveSplineMesh::dovertices(int segment, bool fix) {
    for (Layer& layer : _layers)
        layer.Written = layer.Fixed;
    if (!HasSpace())
        return false;

    const Hermite<Pose> curve = _points.Segment(segment);
    const Vector3 end = curve.To.Position;
    Vector3 last = curve.From.Position, lastDirection = curve.TangentFrom.Position.Normalised();
    Write(segment == 0 ? &CrossSections::m_start : &CrossSections::m_cross,
          GetFrame(last, lastDirection, _points[segment].Rotation));

    const float minDot = std::cos(_tuning.maxAngleError * std::numbers::pi_v<float> / 180);
    for (int step = 1; step <= _tuning.distanceSubdivision; ++step) {
        const float t = float(step) / float(_tuning.distanceSubdivision + 1);
        const Pose pose = curve.Point(t);
        const Vector3 direction = curve.Tangent(t).Position.Normalised();
        const float squaredDistance = (pose.Position - last).SquaredLength();
        const bool isDue = SquaredDistanceToLine(last, pose.Position, end) > Squared(_tuning.maxDistError) ||
                           std::abs(Dot(lastDirection, direction)) < minDot ||
                           squaredDistance > Squared(_tuning.maxDistance);
        if (!isDue || squaredDistance <= Squared(_tuning.minLinearDistance))
            continue;
        if (!HasSpace())
            return false;
        Write(&CrossSections::m_cross, GetFrame(pose.Position, direction, pose.Logarithm.exp()));
        last = pose.Position;
        lastDirection = direction;
    }

    if (!fix)
        Write(&CrossSections::m_end, GetFrame(end, curve.TangentTo.Position, _points[segment + 1].Rotation));
    for (std::size_t i = 0; i < _layers.size(); ++i) {
        Layer& layer = _layers[i];
        Clear(_objects[_current].SubMeshes[i], layer.Written.Indices, layer.IndicesBuilt);
        layer.IndicesBuilt = layer.Written.Indices;
        if (fix)
            layer.Fixed = layer.Written;
    }
    return true;
}

// Returns whether another ring and the cap after it fit. The inner layer must have space for one more ring
// and one more vertex, so it usually decides.
bool ProgressiveSplineMesh::HasSpace() const {
    return std::ranges::all_of(_layers, [&](const Layer& layer) {
        const CrossSection &ring = layer.Sections.m_cross, &cap = layer.Sections.m_end;
        const int spare = &layer == &_layers.front() ? layer.RingSize() + 1 : 0;
        return layer.Written.Vertices + layer.RingSize() + std::ssize(cap.vertices) + spare <=
                   layer.End.Vertices &&
               layer.Written.Indices + 2 * std::ssize(ring.indices) + std::ssize(cap.indices) <=
                   layer.End.Indices;
    });
}

// Continues in the next object. The full one ends with a ring where the segment begins, and the next one
// starts from a copy of that ring. The ring ignores the rotation of its point. This is kept, although a tube
// with rotations twists there.
void ProgressiveSplineMesh::HandOver(int segment) {
    const ControlPoints::Point& point = _points[segment];
    ClearUnfixed();
    Write(&CrossSections::m_cross, GetFrame(point.Pose.Position, point.Tangent.Position, quat::Identity()));
    updateMesh();

    const Object& full = _objects[_current];
    Object& next = _objects[_current + 1];
    for (const Layer& layer : _layers) {
        Copy(full.Vertices, layer.Fixed.Vertices, layer.RingSize(), next.Vertices, layer.Begin.Vertices);
        Copy(full.Colours, layer.Fixed.Vertices, layer.RingSize(), next.Colours, layer.Begin.Vertices);
        Copy(full.Uv, layer.Fixed.Vertices, layer.RingSize(), next.Uv, layer.Begin.Vertices);
    }
    Enter(_current + 1);
    for (Layer& layer : _layers)
        layer.Fixed.Vertices += layer.RingSize();
}

// Closes the tube where the segment would have begun, and logs why.
void ProgressiveSplineMesh::StopGrowing(int segment, const char* reason) {
    LogWarning(std::string("A tube stops growing: ") + reason);
    _hasStopped = true;
    if (_current == _objects.size())
        return;
    ClearUnfixed();
    const ControlPoints::Point& point = _points[segment];
    if (segment > 0)
        Write(&CrossSections::m_end, GetFrame(point.Pose.Position, point.Tangent.Position, point.Rotation));
}

// Makes an object the current one. The index after the last stands for none.
void ProgressiveSplineMesh::Enter(std::size_t object) {
    _current = object;
    if (object < _objects.size())
        _objects[object].IsActive = true;
    for (Layer& layer : _layers) {
        layer.Fixed = layer.Begin;
        layer.IndicesBuilt = 0;
    }
}

void ProgressiveSplineMesh::ClearUnfixed() {
    Object& object = _objects[_current];
    for (std::size_t i = 0; i < _layers.size(); ++i) {
        Layer& layer = _layers[i];
        Clear(object.Vertices, layer.Fixed.Vertices, layer.End.Vertices);
        Clear(object.Colours, layer.Fixed.Vertices, layer.End.Vertices, NoColour);
        Clear(object.Uv, layer.Fixed.Vertices, layer.End.Vertices);
        Clear(object.SubMeshes[i], layer.Fixed.Indices, layer.End.Indices);
        layer.Written = layer.Fixed;
    }
}

// Updates the bounds and normals of the current object.
void ProgressiveSplineMesh::updateMesh() {
    Object& object = _objects[_current];
    Vector3 &low = object.BoundsMin, &high = object.BoundsMax;
    low = high = object.Vertices.front();
    std::ranges::fill(object.Normals, Vector3());
    for (const std::vector<std::int32_t>& indices : object.SubMeshes)
        for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
            const auto at = [&](std::size_t corner) { return object.Vertices[indices[i + corner]]; };
            const Vector3 normal = Cross(at(1) - at(0), at(2) - at(0));  // a larger triangle weighs more
            for (std::size_t corner = 0; corner < 3; ++corner) {
                Vector3& sum = object.Normals[indices[i + corner]];
                sum = sum + normal;
                const Vector3 place = at(corner);
                low = {std::min(low.X, place.X), std::min(low.Y, place.Y), std::min(low.Z, place.Z)};
                high = {std::max(high.X, place.X), std::max(high.Y, place.Y), std::max(high.Z, place.Z)};
            }
        }
    for (Vector3& normal : object.Normals)
        normal = normal.Normalised();
}

ProgressiveSplineMesh::Frame ProgressiveSplineMesh::GetFrame(Vector3 position, Vector3 direction,
                                                             quat rotation) const {
    const Vector3 z = direction.Normalised(), x = Cross(_up, z).Normalised(), y = Cross(z, x).Normalised();
    return {rotation.Rotate(x), rotation.Rotate(y), rotation.Rotate(z), position};
}

void ProgressiveSplineMesh::Write(CrossSection CrossSections::* part, const Frame& frame) {
    Object& object = _objects[_current];
    for (std::size_t i = 0; i < _layers.size(); ++i) {
        Layer& layer = _layers[i];
        const CrossSection& section = layer.Sections.*part;
        const int base = layer.Written.Vertices, count = int(section.vertices.size());
        for (const Vector3 vertex : section.vertices)
            object.Vertices[layer.Written.Vertices++] =
                frame.X * vertex.X + frame.Y * vertex.Y + frame.Z * vertex.Z + frame.Position;
        Copy(section.colours, 0, count, object.Colours, base);
        Copy(section.uv, 0, count, object.Uv, base);
        WriteIndices(i, section, base);
        if (part == &CrossSections::m_end)
            WriteIndices(i, layer.Sections.m_cross, base);  // joins its ring to the last one
    }
}

void ProgressiveSplineMesh::WriteIndices(std::size_t layerIndex, const CrossSection& section, int base) {
    Layer& layer = _layers[layerIndex];
    for (const std::int32_t index : section.indices)
        _objects[_current].SubMeshes[layerIndex][layer.Written.Indices++] =
            base + (index < CrossSection::PreviousRing
                        ? index
                        : index - CrossSection::PreviousRing - layer.RingSize());
}

}  // namespace bingo
