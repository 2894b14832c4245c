#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// Makes a ribbon of constant width along a smooth curve through some points. It ends one sample before the
// last point, and narrows to a point where the curve has no direction.
class PathSplineGenerator {
  public:
    void Reset() { *this = {}; }
    void AddPoint(Vector2 point) { _points.push_back(point); }

    // Generates the given number of samples from one point to the next, or one more due to rounding. The
    // picture repeats every 1 / uvScale samples. The width is half that of the ribbon; the anchors are the
    // tangents at both ends.
    void Generate(int segments, float width, float tension, float uvScale, Colour colour, Vector2 anchorIn,
                  Vector2 anchorOut);
    void Assign(SceneObject& target, PicturePtr material, bool isColourSet, int depth) const;  // to its Mesh

    const std::vector<Vertex>& Vertices() const { return _vertices; }  // left and right of each sample

  private:
    std::vector<Vector2> _points;
    std::vector<Vertex> _vertices;
};

// Returns the built-in picture that a ribbon repeats. If it is missing, logs that and returns nullptr: the
// ribbon is plain.
PicturePtr LoadPathMaterial(const std::string& name);

// Draws a ribbon through all objects below it whose names begin with Prefix.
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
