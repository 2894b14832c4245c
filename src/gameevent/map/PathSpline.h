#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// Makes a ribbon of even width that follows a smooth curve through some points. It stops one sample short of
// the last, and is pointed where it has no direction.
class PathSplineGenerator {
  public:
    void Reset() { *this = {}; }
    void AddPoint(Vector2 point) { _points.push_back(point); }

    // So many samples from one point to the next, and a picture's length every 1 / uvScale of them. The width
    // is that to each side; the anchors are the tangents at both ends.
    void Generate(int segments, float width, float tension, float uvScale, Colour colour, Vector2 anchorIn,
                  Vector2 anchorOut);
    void Assign(SceneObject& target, PicturePtr material, bool isColourSet, int depth) const;  // to its Mesh

    const std::vector<Vertex>& Vertices() const { return _vertices; }  // left and right of each sample

  private:
    std::vector<Vector2> _points;
    std::vector<Vertex> _vertices;
};

// The built-in picture that a ribbon repeats. Without it the ribbon is plain, and the log says so.
PicturePtr LoadPathMaterial(const std::string& name);

// A ribbon through all objects below it whose names begin with the prefix.
class SplineCreator : public Component {
  public:
    void Create();
    void OnStarted() override { Create(); }

    std::string Prefix = "Node";
    std::int32_t Segments = 10;
    float Width = 45;
    float Tension = 0.4f;
    std::string MaterialName = "Materials/MapPath";
    float UvScale = 1;
    bingo::Colour Colour;
    std::int32_t Depth = 0;
    Vector2 AnchorIn, AnchorOut;
};

}  // namespace bingo
