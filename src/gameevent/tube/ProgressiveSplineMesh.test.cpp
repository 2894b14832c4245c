#include "gameevent/tube/ProgressiveSplineMesh.h"

#include <gmock/gmock.h>

#include <map>

#include "foundation/LogTest.h"
#include "gameevent/tube/RoundTube.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;
using TubeObject = ProgressiveSplineMesh::Object;

class TubeTest : public testing::Test {
  protected:
    static constexpr int Ring = 4, Cap = 5;  // vertices

    TubeTest() {
        const RoundTube inner{.Sides = Ring, .Tint = Colour::Rgb(0xFF0000)};
        Tube.m_mesh1Start = inner.Start();
        Tube.m_mesh1Middle = inner.Middle();
        Tube.m_mesh1End = inner.End();
    }
    void AddSkin() {
        const RoundTube outer{.Sides = 7, .Radius = 2};
        Tube.m_mesh2Start = outer.Start();
        Tube.m_mesh2Middle = outer.Middle();
        Tube.m_mesh2End = outer.End();
    }
    void GrowStraight(int points) {
        while (points-- > 0)
            Tube.addControlPoint({0, 0, 10.0f * float(Tube.Points().Count())});
    }
    const TubeObject& First() const { return Tube.Objects().front(); }

    // Returns the z of each ring of a straight tube with one layer, and of the tips of its caps.
    static std::vector<long> Stations(const TubeObject& object) {
        std::set<long> stations;
        for (const std::int32_t index : object.SubMeshes[0])
            stations.insert(std::lround(object.Vertices[index].Z));
        return {stations.begin(), stations.end()};
    }
    // Counts the edges that don't join two triangles with the same orientation.
    static int CountOpenEdges(const TubeObject& object) {
        std::map<std::pair<int, int>, int> balance;
        for (const auto& indices : object.SubMeshes)
            for (std::size_t i = 0; i < indices.size(); ++i) {
                const int from = indices[i], to = indices[i % 3 == 2 ? i - 2 : i + 1];
                balance[{std::min(from, to), std::max(from, to)}] += (from < to) - (to < from);
            }
        return int(std::ranges::count_if(balance, [](const auto& edge) { return edge.second != 0; }));
    }
    static bool IsNear(Vector3 one, Vector3 other) { return (one - other).Length() < 1e-4f; }

    LogTest Logged;
    ProgressiveSplineMesh Tube;
};

TEST_F(TubeTest, AddsRingsWhereTheyAreDue) {
    const std::pair<ProgressiveSplineMesh::Tuning, std::vector<long>> cases[] = {
        {{.distanceSubdivision = 0}, {-1, 0, 10, 11}},
        {{.distanceSubdivision = 4}, {-1, 0, 2, 4, 6, 8, 10, 11}},
        {{.maxDistance = 3, .distanceSubdivision = 4}, {-1, 0, 4, 8, 10, 11}},
        {{.minLinearDistance = 5, .distanceSubdivision = 4}, {-1, 0, 6, 10, 11}},
        {{.maxDistance = 100}, {-1, 0, 10, 11}},
    };
    for (const auto& [tuning, stations] : cases) {
        ASSERT_TRUE(Tube.init(tuning));
        GrowStraight(2);
        EXPECT_EQ(Stations(First()), stations);
        EXPECT_EQ(CountOpenEdges(First()), 0);
        EXPECT_TRUE(IsNear(First().BoundsMin, {-1, -1, -1}) && IsNear(First().BoundsMax, {1, 1, 11}));
        EXPECT_GT(First().Normals[1].X, 0.8f);  // outwards
    }
}

TEST_F(TubeTest, BendsGetMoreRings) {
    for (const auto [distanceError, angleError] : {std::pair{0.2f, 90.0f}, {100.0f, 10.0f}}) {
        Tube.init({.maxDistance = 100, .maxDistError = distanceError, .maxAngleError = angleError});
        GrowStraight(3);
        EXPECT_EQ(Stations(First()).size(), 5u);
        Tube.changeLastControlPoint({10, 0, 10});
        EXPECT_GT(std::ranges::max(First().SubMeshes[0]), 2 * Cap + 2 * Ring);
        Tube.changeLastControlPoint({0, 0, 20});  // removes the extra rings
        EXPECT_EQ(std::ranges::max(First().SubMeshes[0]), 2 * Cap + Ring - 1);
        EXPECT_EQ(CountOpenEdges(First()), 0);
    }
}

TEST_F(TubeTest, NearbyLastPointBorrowsItsTangent) {
    ControlPoints points(0.5f);
    points.Add({0, 0, 0}, quat::Identity());
    points.Add({8, 0, 0}, quat::Identity());
    EXPECT_EQ(points[0].Tangent.Position, (Vector3{4, 0, 0}));
    EXPECT_EQ(points[1].Tangent.Position, (Vector3{4, 0, 0}));
    points.Add({}, quat::Identity());
    for (const auto [distance, trust] : {std::pair{0.5f, 0.0f}, {1.5f, 0.5f}, {3.0f, 1.0f}}) {
        points.ChangeLast({8, distance, 0}, quat::Identity());
        const Vector3 before{2, distance / 4, 0},
            natural = (Vector3{0, 1.5f * distance, 0} - before * 0.5f) * 0.5f;
        EXPECT_TRUE(IsNear(points[0].Tangent.Position, (Vector3{12, 0, 0} - before * 0.5f) * 0.5f));
        EXPECT_TRUE(IsNear(points[1].Tangent.Position, before));
        EXPECT_TRUE(IsNear(points[2].Tangent.Position, before + (natural - before) * trust)) << distance;
    }
}

TEST_F(TubeTest, TwistsTheShortWay) {
    Tube.init({.distanceSubdivision = 1, .useRotations = true});
    const quat turned = quat::Around({0, 0, 1}, 1);
    Tube.addControlPoint({0, 0, 0});
    Tube.addControlPoint({0, 0, 10}, turned * -1);
    EXPECT_EQ(Tube.Points()[1].Rotation, turned);
    EXPECT_TRUE(IsNear(First().Vertices[Cap], {std::cos(0.5f), std::sin(0.5f), 5}));
    EXPECT_TRUE(IsNear(First().Vertices[Cap + Ring], {std::cos(1.0f), std::sin(1.0f), 10}));
}

TEST_F(TubeTest, FixedSegmentsStay) {
    Tube.init({.maxDistance = 0, .distanceSubdivision = 2});
    for (const Vector3 point : {Vector3{0, 0, 0}, {0, 3, 10}, {5, 0, 20}})
        Tube.addControlPoint(point);
    const std::vector<Vector3> before = First().Vertices;
    Tube.addControlPoint({-20, 5, 20});
    EXPECT_EQ(std::ranges::mismatch(before, First().Vertices).in1 - before.begin(), Cap + 3 * Ring);
}

TEST_F(TubeTest, ContinuesUntilTheLastObjectIsFull) {
    Tube.m_doVertexColour = true;
    Tube.init({.maxMiddleSections = 7, .objects = 2, .distanceSubdivision = 1});
    GrowStraight(4);
    EXPECT_FALSE(Tube.Objects()[1].IsActive);
    GrowStraight(1);
    const TubeObject& second = Tube.Objects()[1];
    EXPECT_THAT(Stations(First()), ElementsAre(-1, 0, 5, 10, 15, 20, 25, 30));
    EXPECT_THAT(Stations(second), ElementsAre(30, 35, 40, 41));
    EXPECT_EQ(second.Colours[0], Colour::Rgb(0xFF0000));
    EXPECT_EQ(CountOpenEdges(First()) + CountOpenEdges(second), 2 * Ring);

    GrowStraight(20);
    EXPECT_THAT(Stations(second), ElementsAre(30, 35, 40, 45, 50, 55, 60, 61));
    EXPECT_EQ(CountOpenEdges(second), Ring);
    Tube.fixSection();
    GrowStraight(3);
    EXPECT_THAT(Logged.Texts, ElementsAre(HasSubstr("last object is full"), HasSubstr("no object is left")));
}

TEST_F(TubeTest, EachTubeHasItsOwnObject) {
    AddSkin();
    Tube.init({.objects = 2, .distanceSubdivision = 2});
    for (const TubeObject& object : Tube.Objects()) {
        GrowStraight(8);
        Tube.fixSection();
        EXPECT_EQ(object.SubMeshes.size(), 2u);
        EXPECT_TRUE(IsNear(object.BoundsMax - Vector3{0, object.BoundsMax.Y, 0}, {2, 0, 72}));
        EXPECT_EQ(CountOpenEdges(object), 0);
    }
    EXPECT_THAT(Logged.Texts, testing::IsEmpty());
}

// Runs out of space in many places, also with a cap that has more vertices than triangles.
TEST_F(TubeTest, NeverWritesBeyondItsArrays) {
    AddSkin();
    Tube.m_doVertexColour = Tube.m_doVertexUV = true;
    for (const int loose : {0, 60}) {
        Tube.m_mesh1Start.vertices.resize(Cap + loose, {0, 0, -1});
        for (int rings = 1; rings < 12; ++rings)
            for (int subdivision = 0; subdivision < 6; ++subdivision) {
                ASSERT_TRUE(Tube.init(
                    {.maxMiddleSections = rings, .objects = 3, .distanceSubdivision = subdivision}));
                GrowStraight(25);
                for (const TubeObject& object : Tube.Objects())
                    EXPECT_LE(CountOpenEdges(object), 2 * (Ring + 7));
            }
    }
}

TEST_F(TubeTest, MismatchedMeshesBuildNothing) {
    const std::function<void(ProgressiveSplineMesh&)> faults[] = {
        [](auto& tube) { tube.m_mesh1Middle.vertices.push_back({}); },
        [](auto& tube) { tube.m_mesh1Middle.indices.back() = 99; },
        [](auto& tube) { tube.m_mesh1Start = {}; },
        [](auto& tube) { tube.m_mesh1End = RoundTube{.Sides = 3}.End(); },
        [](auto& tube) { tube.m_mesh2Middle = tube.m_mesh1Middle; },
    };
    for (const auto& spoil : faults) {
        ProgressiveSplineMesh tube = Tube;
        spoil(tube);
        EXPECT_FALSE(tube.init({}));
        tube.addControlPoint({});
        tube.addControlPoint({1, 2, 3});
        tube.fixSection();
        EXPECT_TRUE(tube.Objects().empty());
        EXPECT_EQ(tube.Points()[1].Tangent.Position, (Vector3{1, 2, 3}));
    }
}

}  // namespace bingo
