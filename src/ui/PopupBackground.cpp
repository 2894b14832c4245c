#include "ui/PopupBackground.h"

#include <algorithm>
#include <stdexcept>

#include "app/BingoService.h"
#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(RoomBackgroundLoader, ImageBackground)
FIELDS(PopupBackground, BackgroundLoaderInterstitial, Backgrounds)

void RoomBackgroundLoader::Fade(Colour colour, bool isAnimated) {
    StartTween<TweenColour>(ImageBackground->Object(), isAnimated ? 1 : 0, colour, Easing::Linear);
}

void RoomBackgroundLoader::OnLateFrame() {
    if (!ImageBackground->Picture)
        return;
    const Vector2 size = ImageBackground->Picture->Size();
    const Vector2 screen = Object().Owner().Screen->Size();
    ImageBackground->Size = size * std::max(screen.X / size.X, screen.Y / size.Y);
}

void PopupBackground::Show(std::string_view name) {
    const auto hasName = [&](const Ref<SceneObject>& background) { return background->Name == name; };
    if (std::ranges::none_of(Backgrounds, hasName))
        throw std::invalid_argument("There is no background " + std::string(name));
    for (const Ref<SceneObject>& background : Backgrounds)
        background->SetActive(hasName(background));
}

void PopupBackground::Hide() {
    for (const Ref<SceneObject>& background : Backgrounds)
        background->SetActive(false);
}

void PopupBackground::Fade(PicturePtr picture, Colour colour, bool isAnimated) {
    if (picture)
        BackgroundLoaderInterstitial->SetBackground(std::move(picture));
    BackgroundLoaderInterstitial->Fade(colour, isAnimated);
}

void PopupBackground::OnCreated() {
    BingoService::Background = this;
}

void PopupBackground::OnDestroyed() {
    BingoService::Background = nullptr;
}

}  // namespace bingo
