#pragma once
#include "collection/CharacterTeamPanels.h"
#include "map/ResultPanels.h"
#include "map/board/LeaderboardScreen.h"
#include "match/MatchConfig.h"
#include "platform/widgets/Layout.h"
#include "ui/UIScreen.h"

namespace bingo {

// So many cards, at that price.
class CardSelectButton : public Component {
  public:
    void Init(bool isActive, std::function<void(int cardNumber)> onSelectCallback, std::int64_t entryCost);
    void OnClick() override;

    std::int32_t CardNumber = 1;
    Ref<Label> LabelEntryCost;

  private:
    std::function<void(int)> _onSelectCallback;
};

// Shown before a match: what the room asks for, and the choice of how many cards to play.
class PopupPreGameplay : public Popup {
  public:
    using PlayCallback = std::function<void(const MatchConfig&)>;
    void Init(std::int64_t roomId, PlayCallback callbackPlay, std::function<void()> callbackClose = {});

    void OnCardSelectButton(int cardNumber);
    void HandleCharacterAvatarSelected(int slotIndex);  // the choice for that slot replaces the overview
    void HandleShowOverview();
    void OnClickedClose();
    void OnBack() override { OnClickedClose(); }

    static constexpr std::int64_t ROOM_ID_INVALID = -1;
    std::int64_t RoomId = ROOM_ID_INVALID;  // that it shows

    Ref<Label> LabelTitle;
    Ref<LeaderboardScreen> Board;
    Ref<TrophyPanelController> TrophyPanel;
    Ref<ObjectivePanelController> ObjectivePanel;
    Ref<SceneObject> PanelContentOverview, PanelContentTeam;
    Ref<CharacterTeamController> CharacterController;
    Ref<CharacterTeamSelectionController> SelectionController;
    Ref<Grid> CardSelectButtonGrid;
    List<Ref<CardSelectButton>> CardSelectButtons;  // a small screen has no room for the last, a large one
                                                    // no need of the first

  protected:
    void OnPush() override;
    void OnPop() override;

  private:
    void ShowCardSelectButtons();

    std::int64_t _lastRoomId = 0;  // before it was shown
    PlayCallback _callbackPlay;
    std::function<void()> _callbackClose;
};

namespace BingoPopup {

// The popup before a match, from which it begins. Without a room it is the one that the player chose after
// the last match, else the same again.
PopupPreGameplay& ShowPreGameplay(std::int64_t roomId = -1);

}  // namespace BingoPopup

}  // namespace bingo
