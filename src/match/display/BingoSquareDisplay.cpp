#include "match/display/BingoSquareDisplay.h"

#include "app/BingoService.h"
#include "app/scene/ServiceArt.h"
#include "match/RoomBonus.h"
#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(BingoSquareDaub, ImageStarBackground, ImageStar, ImageInk, ImageStamp, ColourWrong, ColourWon)
FIELDS(BingoSquareDisplay, ImageStandard, ImagePattern, ImageFree, ImageNewest, Blocker, Bonus, Highlight,
       Label, Daub, LabelBesideBonus, LabelScaleBesideBonus)

// --- Stamp ---

// Correct daubs show ImageStamp, since one sprite is drawn faster than two.
void BingoSquareDaub::SetDaub(bool isCorrect) {
    SetInk(isCorrect ? Colour() : ColourWrong, false);
    if (isCorrect)
        ImageStarBackground->Image = ImageStamp;
}

void BingoSquareDaub::SetDaubBingo(int comboCount) {
    const List<DaubColour>& colours = BingoService::Art->ColourDaub;
    const DaubColour& colour = colours[std::min<std::size_t>(comboCount, colours.size() - 1)];
    SetInk(colour.ColourDaub, true);
    ImageStar->Tint = colour.ColourStar;
}

void BingoSquareDaub::SetInk(Colour ink, bool hasStar) {
    if (hasStar && ImageStar->Object().IsSelfActive() && ink == _ink)
        return;  // ShowBingo may still be turning it gold
    _ink = ink;
    ImageStarBackground->Image = ImageInk;
    ImageStar->Object().SetActive(hasStar);
    StartTween<TweenColour>(ImageStarBackground->Object(), 0, ink);
}

void BingoSquareDaub::ShowBingo(float delaySeconds) {
    constexpr float TurnSeconds = 0.15F;
    constexpr float GoldSeconds = 0.9F;
    SceneObject& ink = ImageStarBackground->Object();
    ImageStarBackground->Tint = BingoService::Art->ColourDaub.front().ColourDaub;
    StartTween<TweenColour>(ink, TurnSeconds, ColourWon, Easing::EaseOut, delaySeconds).Then = [this, &ink] {
        StartTween<TweenColour>(ink, 2 * TurnSeconds, _ink, Easing::EaseOut, GoldSeconds);
    };
}

void BingoSquareDaub::Fall() {
    Object().Scale = {1.4F, 1.4F};
    StartTween<TweenScale>(Object(), 0.12F, {0.9F, 0.9F}, Easing::EaseIn).Then = [this] {
        StartTween<TweenScale>(Object(), 0.18F, {1, 1}, Easing::Overshoot);
    };
}

// --- Square ---

void BingoSquareDisplay::UpdateArt(const BingoSquare& square) {
    _states = square.GetStateBitmask();
    _isFree = square.GetValue() == 0 && square.HasStatesAny(BingoSquareState::DaubedFree);
    UpdateBackground();
    UpdateDaub(square);
    UpdateLabel(square);
    Highlight->Object().SetActive(square.HasStatesAny(BingoSquareState::HasSelection));

    Blocker->Image = square.GetBlockerArt();
    Bonus->Image.clear();
    if (const auto& bonus = square.GetBonus())
        Bonus->Image = !bonus->Sprite.empty() ? bonus->Sprite : GetRoomBonusKind(bonus->Bonus).Sprite;
}

void BingoSquareDisplay::UpdateBackground() {
    const bool isAwaited = _isNewest && (_states & BingoSquareState::CombinedCounted) == 0;
    Object().Find<Sprite>()->Image = _isFree                                  ? ImageFree
                                     : isAwaited                              ? ImageNewest
                                     : _states & BingoSquareState::HasPattern ? ImagePattern
                                                                              : ImageStandard;
}

// The number stays visible under a wrong daub.
void BingoSquareDisplay::UpdateLabel(const BingoSquare& square) {
    constexpr int Unreadable =
        BingoSquareState::Blocked | BingoSquareState::CombinedCounted | BingoSquareState::HasBingo;
    Label->Object().SetActive(square.GetValue() > 0 && !square.HasStatesAny(Unreadable));
    Label->Caption = std::to_string(square.GetValue());

    const bool hasBonus = square.GetBonus().has_value();
    const bool isCovered = square.HasStatesAny(BingoSquareState::BlockedDaubable);
    Label->Tint = hasBonus || isCovered ? BingoService::Art->ColourSquareLabelBonus
                                        : BingoService::Art->ColourSquareLabelStandard;
    Label->Object().Position = hasBonus ? LabelBesideBonus : Vector2();
    Label->Object().Scale = Vector2{1, 1} * (hasBonus ? LabelScaleBesideBonus : 1);
}

void BingoSquareDisplay::UpdateDaub(const BingoSquare& square) {
    const bool isDaubed = !_isFree && square.HasStatesAny(BingoSquareState::CombinedDaubed);
    const bool isNew = !Daub->Object().IsSelfActive();
    Daub->Object().SetActive(isDaubed);
    if (!isDaubed)
        return;
    if (isNew)
        Daub->Fall();
    if (square.HasStatesAny(BingoSquareState::HasBingo))
        Daub->SetDaubBingo(square.GetComboCount());
    else
        Daub->SetDaub(square.HasStatesAny(BingoSquareState::CombinedCounted));
}

void BingoSquareDisplay::SetNewest(bool isNewest) {
    _isNewest = isNewest;
    UpdateBackground();
}

void BingoSquareDisplay::ShowAnimation() {
    Object().Scale = {0.1F, 0.1F};
    StartTween<TweenScale>(Object(), 0.25F, {1, 1}, Easing::EaseOut);
}

void BingoSquareDisplay::ShowBingo(float delaySeconds) {
    Daub->ShowBingo(delaySeconds);
    StartTween<TweenScale>(Object(), 0.1F, {1.15F, 1.15F}, Easing::EaseOut, delaySeconds).Then = [this] {
        StartTween<TweenScale>(Object(), 0.25F, {1, 1}, Easing::Overshoot);
    };
}

}  // namespace bingo
