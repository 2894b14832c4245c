#pragma once
#include "collection/CharacterTeamPanels.h"
#include "map/ResultPanels.h"
#include "platform/widgets/Layout.h"
#include "ui/UIScreen.h"

namespace bingo {

// Starts a match with CardNumber cards, and shows its price. Without a price it only says "Play".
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

// The popup before a match, of the story or of an event: the objectives, the team, and the choice of how many
// cards to play.
class PopupBeforeMatch : public Popup {
  public:
    virtual void OnCardSelectButton(int /*cardNumber*/) {}
    void HandleCharacterAvatarSelected(int slotIndex);  // replaces the overview with the choice for that slot
    void HandleShowOverview();

    Ref<Label> LabelTitle;
    Ref<TrophyPanelController> TrophyPanel;
    Ref<ObjectivePanelController> ObjectivePanel;
    Ref<SceneObject> PanelContentOverview, PanelContentTeam;
    Ref<CharacterTeamController> CharacterController;
    Ref<CharacterTeamSelectionController> SelectionController;
    Ref<Grid> CardSelectButtonGrid;
    List<Ref<CardSelectButton>> CardSelectButtons;  // small screens hide the last, large ones the first

  protected:
    void ShowRoom(std::int64_t level, std::int64_t stars, CharacterTeam& team);  // all but the objectives
    virtual std::optional<std::int64_t> GetEntryCost(int /*cardNumber*/) const { return {}; }
    CharacterTeam& Team() const { return *_team; }
    void OnPop() override;

  private:
    void ShowOverview();

    CharacterTeam* _team = nullptr;
};

}  // namespace bingo
