#include "match/popup/GameplayPopups.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/WorldStateKeys.h"
#include "match/BingoGame.h"
#include "match/display/BingoObjectiveTools.h"

namespace bingo {

FIELDS(PopupGameplayObjectives, BASE(Popup), LabelTitle, LabelScore, Patterns)
FIELDS(PopupGameplayFinish, BASE(Popup), LabelTitle, Pippet)
FIELDS(PopupExtraDaub, BASE(Popup), LabelTitle)
FIELDS(PopupOptionsGameplay, BASE(Popup), CALL(EndGame), LabelTitle)

void PopupGameplayObjectives::OnPush() {
    const BingoGame& game = *BingoService::Game;
    const ObjectivesManager& objectives = game.ObjectivesManager;
    LabelTitle->Caption = BingoObjectiveTools::GetObjectiveTitleStrings(objectives.RequirementType,
                                                                        objectives.BingosRequiredMin)
                              .ToString();
    LabelScore->Caption = BingoObjectiveTools::GetPluralizedRequirementKey(BnRequirementType::Score,
                                                                           objectives.ScoreRequiredMin);
    if (!game.Cards.empty())
        Patterns->InitGameplay(game);
    BingoService::Audio->PlaySfx(AudioDefs::OBJECTIVES_PANEL_TRANSITION);
}

void PopupGameplayObjectives::CountdownFinished() {
    BingoService::Audio->PlaySfx(AudioDefs::OBJECTIVES_PANEL_TRANSITION);
}

void PopupGameplayFinish::Init(bool isSuccess) {
    LabelTitle->Caption =
        BingoService::Localization->Get(isSuccess ? "Title_Gameplay_Success" : "Title_Gameplay_Failure");
    if (Pippet)
        isSuccess ? Pippet->Ecstatic() : Pippet->Sad();
}

void PopupGameplayFinish::OnPush() {
    BingoService::Audio->PlaySfx(AudioDefs::OBJECTIVES_PANEL_TRANSITION);
}

void PopupExtraDaub::OnPush() {
    LabelTitle->Caption = BingoService::Localization->Get("Title_ExtraDaubs");
}

void PopupOptionsGameplay::OnPush() {
    LabelTitle->Caption = BingoService::Localization->Get("Popup_Options_Title");
}

void PopupOptionsGameplay::EndGame() {
    BingoService::WorldState->InsertEntry(WorldStateKeys::USER_QUITTING, true);
    BingoService::Game->GameplayEnd();
    Close();
}

}  // namespace bingo
