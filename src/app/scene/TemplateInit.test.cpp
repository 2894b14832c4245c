#include "app/AppTest.h"

namespace bingo {

using TemplateInitTest = AppTest;

TEST_F(TemplateInitTest, CreatesOnlyOneInstance) {
    Resources->Add("Templates/Help", R"(<Object Name="Anything"/>)");
    const char* const xml =
        R"(<Object With="TemplateInit" Template="Builtin/Templates/Help.template" Type="Name"/>)";
    Build(xml);
    Build(xml);
    EXPECT_EQ(Stage.Root.FindAllBelow<Component>().size(), 2u);
    EXPECT_TRUE(Stage.Find("Help"));
    EXPECT_EQ(Stage.Root.Children().size(), 4u) << "the pool, both objects and the instance";

    SceneObject& local = Build(R"(
        <Object With="TemplateInit" Template="Builtin/Templates/Help.template" Identifier="HelpTag"
                Location="Local" Persistent="true"/>)");
    EXPECT_EQ(Stage.FindWithTag("HelpTag"), local.FindChild("HelpTag"));
    EXPECT_TRUE(local.FindChild("HelpTag")->SurvivesSceneChange);
}

TEST_F(TemplateInitTest, IgnoresObjectsWithoutATag) {
    Resources->Add("Templates/Help", "<Object/>");
    Build(R"(<Object Name="Bystander"/>)");
    const auto countAdded = [&](const std::string& attributes) {
        const std::size_t before = Stage.Root.Children().size();
        Build(R"(<Object With="TemplateInit" Template="Builtin/Templates/Help" )" + attributes + "/>");
        Stage.Step();
        return Stage.Root.Children().size() - before - 1;
    };
    EXPECT_EQ(countAdded(""), 1u);
    EXPECT_EQ(countAdded(R"(RemoveExisting="true")"), 1u);
    EXPECT_EQ(countAdded(R"(Active="false")"), 0u);
    EXPECT_TRUE(Stage.Find("Bystander"));
}

}  // namespace bingo
