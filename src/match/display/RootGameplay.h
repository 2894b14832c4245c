#pragma once
#include <optional>

#include "match/display/BingoGameDisplayHandler.h"
#include "ui/PopupBackground.h"

namespace bingo {

// The scene of the match: a place for each of its parts, which come from the gameplay bundle.
class RootGameplay : public Component {
  public:
    // Fetches the parts and puts them in their places, once. Throws when one of them is missing.
    Routine<> Load();
    bool IsLoaded() const { return bool(_view); }

    IMatchView& View() { return *_view; }  // once it is loaded
    void LoadLayout(int cardCount);        // again by itself when the window changes its shape
    void OnFrame() override;

    void OnClickOptions();

    Ref<SceneObject> PanelContent, BallStack, Magnifier, Header, PowerPlayMeter, Winners, Overlay, Cheats;
    List<Ref<SceneObject>> BingoCard;
    Ref<RoomBackgroundLoader> BackgroundLoader;

  private:
    std::optional<BingoGameDisplayHandler> _view;
    int _cardCount = 0;
    Vector2 _screen;  // that the layout was made for
    std::vector<Ref<SceneObject>> _laidOut;
};

}  // namespace bingo
