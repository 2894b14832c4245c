#include "app/SceneObjectTools.h"

#include "platform/SceneTest.h"

namespace bingo {

using SceneObjectToolsTest = SceneTest;

TEST_F(SceneObjectToolsTest, WalksParentsBeforeChildren) {
    SceneObject& map = Build(
        R"(<Object Name="Map"><Object Name="A"><Object Name="A1"/></Object><Object Name="B"/></Object>)");
    std::string paths;
    SceneObjectTools::Walk(map, [&](SceneObject& object) {
        paths += SceneObjectTools::GetFullPath(object) + " ";
        if (object.Name == "B")
            object.AddChild("new");
    });
    EXPECT_EQ(paths, "Map/A Map/A/A1 Map/B Map/B/new ");
}

}  // namespace bingo
