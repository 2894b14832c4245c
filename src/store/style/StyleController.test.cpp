#include "store/style/StyleController.h"

#include "platform/scene/Template.h"
#include "store/screen/StoreTest.h"

namespace bingo {

using StyleControllerTest = StoreTest;

TEST_F(StyleControllerTest, AppliesValidValuesOncePerStyle) {
    Start();
    SceneObject& object = Template("Styled", R"(
        <Sprite Name="Box" Image="diamond" Size="40,30" With="StyleController">
          <StyleableWidget Widget="Box" StyleId="box"/>
          <AssetGroup Root="Place" StyleId="place"/>
          <Object Name="Place"><Object Name="Old"/></Object>
        </Sprite>)")
                              .Instantiate(Game->Stage().Root);
    Sprite& box = *object.Find<Sprite>();
    StyleConfigProvider style;
    style.Load(R"({"box": {"depth": "deep", "width": 80, "color": "FF000080", "sprite": "treat"},
                   "place": {"asset": "..\\Store\\Popup_Store"}})");
    const auto applyAs = [&](const char* name) {
        style.Name = name;
        object.Find<StyleController>()->ApplyStyle(&style, *BingoService::ResourceFacade);
        Step();
    };

    applyAs(StyleConfigProvider::DefaultStyle);
    EXPECT_EQ(box.Image, "diamond") << "templates are written in the default style";

    applyAs("Red");
    EXPECT_EQ(box.Image, "treat");
    EXPECT_EQ(box.Size, (Vector2{80, 30}));
    EXPECT_EQ(box.Tint, (Colour{255, 0, 0, 128}));
    EXPECT_TRUE(object.FindChild("Place")->Children().empty());
    EXPECT_THAT(Logged.Texts, testing::ElementsAre(testing::HasSubstr("box: depth can't be \"deep\""),
                                                   testing::HasSubstr("refused")));
    box.Image = "star-full";
    applyAs("Red");
    EXPECT_EQ(box.Image, "star-full");
}

}  // namespace bingo
