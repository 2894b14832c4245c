#pragma once
#include "match/display/MatchPanels.h"
#include "platform/widgets/Scrolling.h"

namespace bingo {

// A place among the winners: empty, or taken by someone.
class WinnerAvatarSquare : public Component {
  public:
    void SetPlacement(int placement);
    void SetAvatarPlaceholder();
    void Arrive();  // the winner pops up in a burst of stars

    Ref<Sprite> Icon;
    Ref<Texture> Face;
    Ref<SceneObject> Placeholder;
    Ref<Label> numberLabel;
    Ref<ClipPlayer> Moves;
};

// Lists who has called bingo, in order. It keeps count while hidden, since it may show after a resize. The
// layout sets how far above the middle the list begins; it ends as far below.
class WinnerPanelManager : public Component, public IMatchPanel {
  public:
    void InitGameplay(const BingoGame& game) override;
    void OnEnabled() override;
    void OnFrame() override;

    Ref<Grid> grid;
    Ref<ScrollView> Drag;
    std::int32_t numberOfStartingAvatars = 5;
    float scrollDownSpeed = 8;
    PlayerPictures Pictures;

  private:
    void OnCalled(const OnBingoCalled& call);
    void AddSquare();
    void ScrollToLatest();

    std::vector<Ref<WinnerAvatarSquare>> _squares;
    int _bingoCount = 0;
};

}  // namespace bingo
