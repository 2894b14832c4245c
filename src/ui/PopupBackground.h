#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// The picture of a room, which fills the screen. A tint can make the UI on it stand out.
class RoomBackgroundLoader : public Component {
  public:
    Ref<Texture> ImageBackground;

    void SetBackground(PicturePtr picture) { ImageBackground->Picture = std::move(picture); }
    void Fade(Colour colour, bool isAnimated);  // within a second, or at once

    void OnLateFrame() override;
};

// The background while neither map nor match is shown: `BingoService::Background->Show("Popup_Splash")`.
class PopupBackground : public Component {
  public:
    Ref<RoomBackgroundLoader> BackgroundLoaderInterstitial;
    List<Ref<SceneObject>> Backgrounds;  // only one is active at a time

    void Show(std::string_view name);  // throws if there is no such background
    void Hide();
    void Fade(PicturePtr picture, Colour colour, bool isAnimated);  // keeps its picture if none is given

    void OnCreated() override;
    void OnDestroyed() override;
};

}  // namespace bingo
