#include "gameevent/map/PathSpline.h"

#include "platform/scene/SceneTest.h"

namespace bingo {

class PathSplineTest : public SceneTest {
  protected:
    const Mesh& Draw(std::initializer_list<Vector2> points, int segments, float uvScale = 1,
                     bool isColourSet = true) {
        Path.Reset();
        for (const Vector2 point : points)
            Path.AddPoint(point);
        Path.Generate(segments, 10, 0.5f, uvScale, Colour::Rgb(0xFF0000), {}, {});
        Path.Assign(Stage.Root, nullptr, isColourSet, 0);
        return *Stage.Root.Find<Mesh>();
    }
    PathSplineGenerator Path;
};

TEST_F(PathSplineTest, RibbonFollowsItsPoints) {
    EXPECT_EQ(Draw({{0, 0}, {100, 0}, {200, 0}}, 10).Triangles.size(), 114u);
    const std::vector<Vertex>& edges = Path.Vertices();
    ASSERT_EQ(edges.size(), 40u);
    EXPECT_EQ(edges[0].Position, edges[1].Position);  // no direction yet
    EXPECT_EQ(edges[20].Position, (Vector2{100, 10}));
    EXPECT_EQ(edges[21].Position, (Vector2{100, -10}));
    EXPECT_EQ(edges[21].Uv, (Vector2{1, 10}));
    EXPECT_LT(edges.back().Position.X, 200);

    Draw({{0, 0}, {100, 0}}, 12);
    EXPECT_EQ(edges.size(), 2u * 13);  // rounding: twelve twelfths are less than 1
    EXPECT_TRUE(Draw({{0, 0}}, 10).Triangles.empty());
}

TEST_F(PathSplineTest, PictureRepeatsAtAnyScale) {
    for (const float uvScale : {0.0f, 0.3f, 1.0f, 2.5f}) {
        const Mesh& mesh = Draw({{0, 0}, {100, 50}}, 4, uvScale);
        float pictures = 0;
        for (std::size_t quad = 0; quad < mesh.Vertices.size(); quad += 4) {
            const float from = mesh.Vertices[quad].Uv.Y, to = mesh.Vertices[quad + 2].Uv.Y;
            EXPECT_TRUE(0 <= from && from <= to && to <= 1) << from << " to " << to;
            pictures += to - from;
        }
        EXPECT_NEAR(pictures, 3 * uvScale, 1e-4);
    }
    EXPECT_EQ(Draw({{0, 0}, {1, 0}}, 2).Vertices[0].Tint, Colour::Rgb(0xFF0000));
    EXPECT_EQ(Draw({{0, 0}, {1, 0}}, 2, 1, false).Vertices[0].Tint, Colour());
}

}  // namespace bingo
