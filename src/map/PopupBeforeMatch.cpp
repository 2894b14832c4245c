#include "map/PopupBeforeMatch.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/TutorialEvent.h"
#include "app/WorldStateKeys.h"
#include "app/scene/BingoScene.h"

namespace bingo {

FIELDS(CardSelectButton, CardNumber, LabelEntryCost, PanelCost, PanelFree)
FIELDS(PopupBeforeMatch, BASE(Popup), CALL(HandleShowOverview), LabelTitle, TrophyPanel, ObjectivePanel,
       PanelContentOverview, PanelContentTeam, CharacterController, SelectionController, CardSelectButtonGrid,
       CardSelectButtons)

void CardSelectButton::Init(bool isActive, std::function<void(int)> onSelectCallback,
                            std::optional<std::int64_t> entryCost) {
    Object().SetActive(isActive);
    _onSelectCallback = std::move(onSelectCallback);
    LabelEntryCost->Caption = std::to_string(entryCost.value_or(0));
    PanelCost->SetActive(entryCost.has_value());
    PanelFree->SetActive(!entryCost);
}

void CardSelectButton::OnClick() {
    if (_onSelectCallback)
        _onSelectCallback(CardNumber);
}

void PopupBeforeMatch::ShowRoom(std::int64_t level, std::int64_t stars, CharacterTeam& team) {
    _team = &team;
    LabelTitle->Caption = BingoService::Localization->Get("Level", {{"[level]", level}});
    ShowOverview();
    TrophyPanel->SetRatingStatic(stars);

    const bool isLarge = BingoService::Scene->IsFourCard();
    for (const Ref<CardSelectButton>& button : CardSelectButtons) {
        const bool isForOtherScreens =
            button == (isLarge ? CardSelectButtons.front() : CardSelectButtons.back());
        button->Init(
            !isForOtherScreens, [this](int cardNumber) { OnCardSelectButton(cardNumber); },
            GetEntryCost(button->CardNumber));
    }
    CardSelectButtonGrid->Reposition();
    BingoService::WorldState->InsertEntry(WorldStateKeys::GAMESTATE_SCREEN, "PreLevelPlay_ChooseCards");
}

void PopupBeforeMatch::HandleCharacterAvatarSelected(int slotIndex) {
    PanelContentOverview->SetActive(false);
    PanelContentTeam->SetActive(true);
    SelectionController->Init(Team(), slotIndex);
}

void PopupBeforeMatch::HandleShowOverview() {
    ShowOverview();
    BingoService::EventBus->Send(OnTutorialEvent{"PopupStateCardSelectReturn"});
}

void PopupBeforeMatch::ShowOverview() {
    PanelContentOverview->SetActive(true);
    PanelContentTeam->SetActive(false);
    CharacterController->Init(Team(), [this](int slotIndex) { HandleCharacterAvatarSelected(slotIndex); });
}

void PopupBeforeMatch::OnPop() {
    ForgetMatchScreen();
}

}  // namespace bingo
