#include "tutorial/tips/PopupGameplayTip.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "online/records/BnStaticRows.h"
#include "player/CollectionItems.h"
#include "ui/SpriteName.h"

namespace bingo {
namespace {

bool HasCard(const GameplayTipDisplay& tip) {
    using Type = GameplayTipType;
    return !tip.Pattern.empty() &&
           (tip.Type == Type::ObjectivePattern || tip.Type == Type::ObjectiveBingos ||
            tip.Type == Type::GamePlayRandom || (tip.Type == Type::Blocker && tip.BlockerType > 0));
}

}  // namespace

FIELDS(PopupGameplayTip, BASE(Popup), LabelTitle, LabelDescription, labelItemsCollected, PanelCard,
       panelItemDetail, Picture, characterAvatar)

void PopupGameplayTip::ShowTip(const GameplayTipDisplay& tip) {
    const BingoLocalization& texts = *BingoService::Localization;
    PanelCard->SetActive(false);
    panelItemDetail->SetActive(false);
    Picture->Object().SetActive(false);
    characterAvatar->Object().SetActive(false);
    const bool isGoal = tip.Type == GameplayTipType::ObjectiveBingos;
    LabelTitle->Caption = texts.Get(isGoal ? "Tip_Title_Goal" : "Tip_Title");
    LabelDescription->Caption = isGoal ? std::string(tip.Description) : texts.Get(tip.Description);

    const auto showCharacter = [&](std::int64_t id, CharacterState state) {
        LabelDescription->Caption =
            texts.Get(tip.Description, {{"[name]", texts.Get(CollectionItems::GetCharacterNameKey(id))}});
        CharacterAvatarTools::SetContextInfo(id, state, *characterAvatar, CharacterAvatar::Facing::Right);
        characterAvatar->Object().SetActive(true);
    };
    const bool isOfItem = tip.Type == GameplayTipType::CollectionItem;
    if (isOfItem || tip.Type == GameplayTipType::UnlockCharacter) {
        if (tip.ItemDefId <= 0) {
            LabelDescription->Caption = "";
        } else if (isOfItem) {
            showCharacter(tip.CharacterId, CharacterState::Found);
            labelItemsCollected->Caption =
                std::to_string(tip.ItemCount) + "/" + std::to_string(tip.ItemTotal);
            panelItemDetail->SetActive(true);
        } else {
            showCharacter(tip.ItemDefId, CharacterState::Lost);
        }
    } else if (HasCard(tip)) {
        ShowCard(tip);
    } else if (tip.Type == GameplayTipType::GamePlayRandom && !tip.DisplayIcon.empty()) {
        Picture->Image = tip.DisplayIcon;
        Picture->Object().SetActive(true);
    }
}

// Shows the tip's pattern, with random numbers.
void PopupGameplayTip::ShowCard(const GameplayTipDisplay& tip) {
    for (const int index : tip.Pattern)
        if (tip.Type != GameplayTipType::Blocker && (index < 0 || index >= BingoCard::NumberSquares))
            return LogWarning("The pattern of a tip names the square " + std::to_string(index) +
                              ", which no card has");

    PanelCard->SetActive(true);
    if (BingoService::Pool->TrySafeSetObjectClone(_cardDisplay, "BingoCard", *PanelCard)) {
        _cardDisplay->InitSquares();
        _cardDisplay->Frame->Image = _cardDisplay->Frames.front();
        _card.Display = _cardDisplay.Get();
    }

    constexpr int Centre[] = {BingoCard::NumberSquares / 2};
    const bool isPattern = tip.Type == GameplayTipType::ObjectivePattern;
    _card.Populate(Centre, isPattern ? tip.Pattern : List<std::int32_t>(), *GeneralRandom);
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
