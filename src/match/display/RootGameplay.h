#pragma once
#include <optional>

#include "match/display/BingoGameDisplayHandler.h"
#include "ui/PopupBackground.h"

namespace bingo {

// The scene of the match, with a place for each part that comes from the gameplay bundle.
class RootGameplay : public Component {
  public:
    // Loads the parts and puts them in their places, once. Throws if one of them is missing.
    Routine<> Load();
    bool IsLoaded() const { return bool(_view); }

    IMatchView& View() { return *_view; }  // only once loaded
    void LoadLayout(int cardCount);        // called again when the window is resized
    void OnFrame() override;

    void OnClickOptions();

    Ref<SceneObject> PanelContent, BallStack, Magnifier, Header, PowerPlayMeter, Winners, Overlay, Cheats;
    List<Ref<SceneObject>> BingoCard;
    Ref<RoomBackgroundLoader> BackgroundLoader;

  private:
    std::optional<BingoGameDisplayHandler> _view;
    int _cardCount = 0;
    Vector2 _screen;  // size for which the layout was made
    std::vector<Ref<SceneObject>> _laidOut;
};

}  // namespace bingo
