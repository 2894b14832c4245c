#pragma once
#include <string>

#include "gameevent/tube/ControlPoints.h"
#include "gameevent/tube/CrossSection.h"

namespace bingo {

// A tube that grows along a curve as points are added. Only the vertices of its end are ever rebuilt, in
// arrays of fixed size. When those of one object are full, the tube continues in the next.
//
//     ProgressiveSplineMesh tube;  // and its meshes: see the page Tubes of bingo-gallery
//     tube.init({.maxMiddleSections = 64, .objects = 4});
//     tube.addControlPoint({0, 0, 0});
//     tube.addControlPoint({0, 1, 4});
class ProgressiveSplineMesh {
  public:
    struct Tuning {
        float zeroDetectionRange = 1e-5f;  // the tolerance for z = 0 in a cap's ring
        int maxMiddleSections = 64;        // rings in an object; a segment must fit into one
        int objects = 1;
        // A ring is added after maxDistance, or where the tube strays from a line by maxDistError or bends by
        // maxAngleError degrees.
        float maxDistance = 1, maxDistError = 0.05f, maxAngleError = 10;
        float minLinearDistance = 0;  // added rings are farther than this from the one before
        int distanceSubdivision = 8;  // places within a segment where a ring may be added
        float tension = 0;
        bool useRotations = false;
    };
    // A part of the tube, with its own arrays.
    struct Object {
        std::string Name;
        bool IsActive = false;                             // true once the objects before it are done
        std::vector<Vector3> Vertices, Normals;            // of the inner layer, then of the outer one
        std::vector<Colour> Colours;                       // with m_doVertexColour
        std::vector<Vector2> Uv;                           // with m_doVertexUV
        std::vector<std::vector<std::int32_t>> SubMeshes;  // the indices of each layer; unused ones are 0
        Vector3 BoundsMin, BoundsMax;
    };

    // Read by init. m_mesh2 is an outer layer, used if its middle has vertices.
    SolidMesh m_mesh1Start, m_mesh1Middle, m_mesh1End;
    SolidMesh m_mesh2Start, m_mesh2Middle, m_mesh2End;
    bool m_doVertexUV = false, m_doVertexColour = false;

    bool init(const Tuning& tuning);  // on failure, logs a warning and builds nothing
    void setUpVector(Vector3 up) { _up = up.Normalised(); }
    void addControlPoint(Vector3 position, quat rotation = quat::Identity());
    void changeLastControlPoint(Vector3 position, quat rotation = quat::Identity());
    void fixSection();  // ends this tube; further points begin another, in the next object

    const std::vector<Object>& Objects() const { return _objects; }
    const ControlPoints& Points() const { return _points; }

  private:
    struct Frame;
    struct Counts {
        int Vertices = 0;  // a position in the object's array, which the layers share
        int Indices = 0;
    };
    struct Layer {
        CrossSections Sections;
        Counts Begin, End;  // the layer's part of each object's arrays
        Counts Fixed;       // the layer is final before this, in the current object
        Counts Written;
        int IndicesBuilt = 0;  // where the last build ended

        int RingSize() const { return int(Sections.m_cross.vertices.size()); }
    };

    bool AddLayer(const SolidMesh& start, const SolidMesh& middle, const SolidMesh& end);
    void remesh();
    void BuildSegment(int segment, bool fix);
    bool dovertices(int segment, bool fix);  // false if the object is full
    bool HasSpace() const;
    void HandOver(int segment);
    void StopGrowing(int segment, const char* reason);
    void Enter(std::size_t object);
    void ClearUnfixed();
    void updateMesh();

    Frame GetFrame(Vector3 position, Vector3 direction, quat rotation) const;
    void Write(CrossSection CrossSections::* part, const Frame& frame);  // in all layers
    void WriteIndices(std::size_t layer, const CrossSection& section, int base);

    Tuning _tuning;
    Vector3 _up{0, 1, 0};
    ControlPoints _points;
    int m_fixedControlPoints = 0;  // the number of segments that no later point can change
    std::vector<Layer> _layers;
    std::vector<Object> _objects;  // none before init
    std::size_t _current = 0;
    bool _hasStopped = false;  // for lack of space, until fixSection
};

}  // namespace bingo
