#pragma once
#include "collection/CharacterTeamPanels.h"
#include "map/ResultPanels.h"
#include "platform/widgets/Layout.h"
#include "ui/UIScreen.h"

namespace bingo {

// So many cards, at that price. Without one it only says "Play".
class CardSelectButton : public Component {
  public:
    void Init(bool isActive, std::function<void(int cardNumber)> onSelectCallback,
              std::optional<std::int64_t> entryCost);
    void OnClick() override;

    std::int32_t CardNumber = 1;
    Ref<Label> LabelEntryCost;
    Ref<SceneObject> PanelCost, PanelFree;

  private:
    std::function<void(int)> _onSelectCallback;
};

// What comes before a match, of the story or of an event: what the room asks for, the team, and the choice of
// how many cards to play.
class PopupBeforeMatch : public Popup {
  public:
    virtual void OnCardSelectButton(int /*cardNumber*/) {}
    void HandleCharacterAvatarSelected(int slotIndex);  // the choice for that slot replaces the overview
    void HandleShowOverview();

    Ref<Label> LabelTitle;
    Ref<TrophyPanelController> TrophyPanel;
    Ref<ObjectivePanelController> ObjectivePanel;
    Ref<SceneObject> PanelContentOverview, PanelContentTeam;
    Ref<CharacterTeamController> CharacterController;
    Ref<CharacterTeamSelectionController> SelectionController;
    Ref<Grid> CardSelectButtonGrid;
    List<Ref<CardSelectButton>> CardSelectButtons;  // a small screen has no room for the last, a large one
                                                    // no need of the first

  protected:
    void ShowRoom(std::int64_t level, std::int64_t stars, CharacterTeam& team);  // all but its objectives
    virtual std::optional<std::int64_t> GetEntryCost(int /*cardNumber*/) const { return {}; }
    CharacterTeam& Team() const { return *_team; }
    void OnPop() override;

  private:
    void ShowOverview();

    CharacterTeam* _team = nullptr;
};

}  // namespace bingo
