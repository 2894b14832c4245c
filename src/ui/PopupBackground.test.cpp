#include "ui/PopupBackground.h"

#include "ui/PopupFader.h"
#include "ui/UiTest.h"

namespace bingo {

TEST_F(UiTest, ShowsOneBackgroundAtATime) {
    Build(R"(
        <UiRoot With="PopupBackground">
          <Object Name="Backgrounds">
            <Object Name="Popup_Splash"/>
            <Object Name="Popup_Background" Active="false">
              <Texture Name="BackgroundLoaderInterstitial" With="RoomBackgroundLoader"
                       ImageBackground="BackgroundLoaderInterstitial"/>
            </Object>
          </Object>
        </UiRoot>)");
    PopupBackground& backgrounds = *BingoService::Background;
    const auto isShown = [this](const char* name) { return Stage.Find(name) != nullptr; };
    EXPECT_THROW(backgrounds.Show("Popup_Other"), std::invalid_argument);
    EXPECT_TRUE(isShown("Popup_Splash"));
    backgrounds.Show("Popup_Background");
    EXPECT_FALSE(isShown("Popup_Splash"));
    EXPECT_TRUE(isShown("Popup_Background"));

    const Texture& room = *backgrounds.BackgroundLoaderInterstitial->ImageBackground;
    const PicturePtr picture = Stage.Screen->GetSprite("room-garden");
    backgrounds.Fade(picture, Colour::Rgb(0x969696), false);
    EXPECT_EQ(room.Tint, Colour::Rgb(0x969696));
    backgrounds.Fade({}, {}, true);
    PlayFor(0.5);
    EXPECT_NE(room.Tint, Colour());
    PlayFor(0.6);
    EXPECT_EQ(room.Tint, Colour());
    EXPECT_EQ(room.Picture, picture);

    backgrounds.Hide();
    EXPECT_FALSE(isShown("Popup_Background"));
}

TEST_F(UiTest, FaderUnblocksTouchesBeforeItIsBright) {
    PopupFader& fader = *BingoSceneTools::SetupSceneItem("Templates/Roots/Root_Fader").Find<PopupFader>();
    fader.Begin();
    EXPECT_TRUE(fader.IsFading());
    EXPECT_EQ(Stage.Touch.Hit({}), &fader.Blocker->Object());
    PlayFor(0.5);
    EXPECT_FALSE(fader.IsFading());
    EXPECT_EQ(fader.Screen->Object().Alpha, 1);

    // An error in the dark is visible, and its button works.
    BingoPopup::ShowError("Warning_Unknown");
    Settle();
    EXPECT_TRUE(TapOn(*Screens->GetTopScreen(), "ButtonOk"));
    Settle();

    fader.End();
    EXPECT_TRUE(fader.IsFading());
    EXPECT_EQ(Stage.Touch.Hit({}), nullptr);
    PlayFor(0.5);
    EXPECT_EQ(fader.Screen->Object().Alpha, 0);
}

}  // namespace bingo
