#pragma once
#include "platform/widgets/Widgets.h"

namespace bingo {

// The picture of a room, which covers the screen, and may be tinted so that what lies on it stands out.
class RoomBackgroundLoader : public Component {
  public:
    Ref<Texture> ImageBackground;

    void SetBackground(PicturePtr picture) { ImageBackground->Picture = std::move(picture); }
    void Fade(Colour colour, bool isAnimated);  // in a second, or at once

    void OnLateFrame() override;
};

// What fills the screen while there is no map and no match: `BingoService::Background->Show("Popup_Splash")`.
class PopupBackground : public Component {
  public:
    Ref<RoomBackgroundLoader> BackgroundLoaderInterstitial;
    List<Ref<SceneObject>> Backgrounds;  // one of them is seen at a time

    void Show(std::string_view name);  // throws when there is none of that name
    void Hide();
    void Fade(PicturePtr picture, Colour colour, bool isAnimated);  // without a picture it keeps its own

    void OnCreated() override;
    void OnDestroyed() override;
};

}  // namespace bingo
