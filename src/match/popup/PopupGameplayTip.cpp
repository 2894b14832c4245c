#include "match/popup/PopupGameplayTip.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/SceneObjectPool.h"
#include "app/ServiceArt.h"
#include "online/request/BnStaticRows.h"
#include "ui/SpriteName.h"

namespace bingo {

FIELDS(PopupGameplayTip, BASE(Popup), LabelTitle, LabelDescription, PanelCard, Picture)

void PopupGameplayTip::ShowTip(const GameplayTipDisplay& tip) {
    PanelCard->SetActive(false);
    Picture->Object().SetActive(false);

    std::vector<TextToken> tokens;
    if (tip.Type == GameplayTipType::UnlockCharacter) {
        tokens = {{"[name]", BingoService::Localization->Get("BN_CN_" + std::to_string(tip.ItemDefId))}};
        ShowPicture(BingoService::Art->GetSpriteNameByItemDefId(tip.ItemDefId), Shade::Silhouette);
    } else if (!tip.Pattern.empty()) {
        ShowCard(tip);
    } else if (!tip.DisplayIcon.empty()) {
        ShowPicture(tip.DisplayIcon);
    }
    LabelTitle->Caption = BingoService::Localization->Get("Tip_Title");
    LabelDescription->Caption = BingoService::Localization->Get(tip.Description, tokens);
}

void PopupGameplayTip::ShowPicture(const std::string& sprite, Shade shade) {
    Picture->Image = sprite;
    Picture->Shade = shade;
    Picture->Object().SetActive(true);
}

// It has other numbers each time.
void PopupGameplayTip::ShowCard(const GameplayTipDisplay& tip) {
    PanelCard->SetActive(true);
    if (BingoService::Pool->TrySafeSetObjectClone(_cardDisplay, "BingoCard", *PanelCard)) {
        _cardDisplay->InitSquares();
        _cardDisplay->Frame->Image = _cardDisplay->Frames.front();
        _card.Display = _cardDisplay.Get();
    }

    constexpr int Centre[] = {BingoCard::NumberSquares / 2};
    const bool isPattern = tip.Type == GameplayTipType::ObjectivePattern;
    _card.Deal(Centre, isPattern ? tip.Pattern : List<std::int32_t>(), *GeneralRandom);
    if (isPattern)
        return;
    if (tip.Type != GameplayTipType::Blocker) {
        for (const int index : tip.Pattern)
            _card.Squares.at(index).SetStates(BingoSquareState::DaubedCorrectly);
        return;
    }
    for (std::size_t i = 0; i < tip.Pattern.size() && i < _card.Squares.size(); ++i)
        if (tip.Pattern[i] == tip.BlockerType) {
            _card.Squares[i].SetBlockerArt(std::string(SpriteName::BlockerIdToSprite(tip.BlockerType)));
            _card.Squares[i].SetStates(SpriteName::BlockerIdToIsDaubable(tip.BlockerType)
                                           ? BingoSquareState::BlockedDaubable
                                           : BingoSquareState::Blocked);
        }
}

}  // namespace bingo
