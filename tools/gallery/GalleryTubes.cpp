#include <fmt/format.h>

#include <algorithm>

#include "gameevent/tube/ProgressiveSplineMesh.h"
#include "gameevent/tube/RoundTube.h"
#include "platform/widgets/Widgets.h"

namespace bingo {

// Grows a winding tube again and again, and draws it with the mesh of its object. Each object of the tube has
// its own tint. The cord around the tube is its outer layer, twisted by the rotations.
class GrowingTube : public Component {
  public:
    List<Colour> Tints;
    Ref<Label> Progress;
    List<Ref<SceneObject>> Marks;  // at the control points that the tube still has

    void OnCreated() override {
        const RoundTube core{.Radius = 30}, cord{.Sides = 6, .Radius = 8, .Centre = {0, 36}};
        _tube.m_mesh1Start = core.Start();
        _tube.m_mesh1Middle = core.Middle();
        _tube.m_mesh1End = core.End();
        _tube.m_mesh2Start = cord.Start();
        _tube.m_mesh2Middle = cord.Middle();
        _tube.m_mesh2End = cord.End();
    }

    // Adds a control point every few steps, and moves the last one along in between.
    void OnFixedStep() override {
        const int step = _steps++ % (StepsPerPoint * (Points + PointsOfRest));
        if (step == 0) {
            _tube.init({.maxMiddleSections = 32,
                        .objects = 4,
                        .maxDistance = 60,
                        .maxDistError = 4,
                        .maxAngleError = 12,
                        .minLinearDistance = 6,
                        .useRotations = true});
            _tube.addControlPoint(Way(0));
        }
        if (step < StepsPerPoint * (Points - 1)) {
            const float along = float(step + 1) / StepsPerPoint;
            const quat twist = quat::Around(Way(along + 0.1f) - Way(along - 0.1f), 0.9f * std::sin(along));
            step % StepsPerPoint == 0 ? _tube.addControlPoint(Way(along), twist)
                                      : _tube.changeLastControlPoint(Way(along), twist);
        }
        Show(quat::Around({0.3f, 1, 0}, 0.45f * std::cos(float(_steps) / 70)));
    }

  private:
    static constexpr int Points = 17, PointsOfRest = 10, StepsPerPoint = 6;

    static Vector3 Way(float along) {
        return {-440 + 55 * along, 170 * std::sin(along), 170 * std::cos(along)};
    }
    static Vector2 Project(Vector3 seen) { return Vector2{seen.X, seen.Y} * (1600 / (1600 - seen.Z)); }

    // Draws the triangles that face the viewer from back to front, since there is no depth buffer.
    void Show(quat view) {
        const Vector3 light = Vector3{-1, 2, 2}.Normalised();
        Mesh& mesh = *Object().Find<Mesh>();
        mesh.Vertices.clear();
        _faces.clear();
        int countObjects = 0;
        for (const ProgressiveSplineMesh::Object& object : _tube.Objects()) {
            const Colour tint = Tints.at(countObjects % Tints.size());
            countObjects += object.IsActive;
            for (const std::vector<std::int32_t>& indices : object.SubMeshes)
                for (std::size_t i = 0; i < indices.size() && indices[i] != indices[i + 1]; i += 3) {
                    auto& [depth, first] = _faces.emplace_back(0, std::int32_t(mesh.Vertices.size()));
                    for (const std::int32_t index : std::span(indices).subspan(i, 3)) {
                        const Vector3 seen = view.Rotate(object.Vertices[index]);
                        const float lit = 0.65f + 0.35f * Dot(view.Rotate(object.Normals[index]), light);
                        const Colour own =
                            &indices == &object.SubMeshes.front() ? tint : Colour::Rgb(0xFFFDF4);
                        mesh.Vertices.push_back({Project(seen), {}, Mix(Colour::Rgb(0x160D3C), own, lit)});
                        depth += seen.Z;
                    }
                }
        }
        std::ranges::sort(_faces);
        mesh.Triangles.clear();
        for (const auto [depth, first] : _faces) {
            const Vector2 one = mesh.Vertices[first + 1].Position - mesh.Vertices[first].Position;
            const Vector2 other = mesh.Vertices[first + 2].Position - mesh.Vertices[first].Position;
            if (one.X * other.Y > one.Y * other.X)
                mesh.Triangles.insert(mesh.Triangles.end(), {first, first + 1, first + 2});
        }

        const ControlPoints& points = _tube.Points();
        for (int slot = 0; slot < std::ssize(Marks); ++slot) {
            Marks[slot]->SetActive(slot < points.Count());
            Marks[slot]->Position = Project(view.Rotate(points[slot].Pose.Position));
        }
        Progress->Caption = fmt::format("points: {}   objects: {}", points.Count(), countObjects);
    }

    ProgressiveSplineMesh _tube;
    std::vector<std::pair<float, std::int32_t>> _faces;  // depth and first vertex of each triangle
    int _steps = 0;
};
FIELDS(GrowingTube, Tints, Progress, Marks)

}  // namespace bingo
