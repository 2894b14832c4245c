#include "match/display/BingoCardDisplay.h"

#include <fmt/format.h>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/assets/SceneObjectPool.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/text/StringFormatter.h"
#include "foundation/text/StringTools.h"
#include "match/BingoGame.h"
#include "platform/scene/Tweens.h"

namespace bingo {

FIELDS(BingoComboLabelEffect, labelCombo, labelScore)
FIELDS(BingoButton, ImageReady, ImageWaiting, Ready, Waiting, Hint)
FIELDS(BingoCardDisplay, CALL(OnClickButton), Frames, Frame, SquaresGrid, RowsGridSprites, ColumnsGridSprites,
       cardHighlight, NumberGrid, Buttons, BingoEffect, Moves)

void BingoComboLabelEffect::Show(const BingoCallReport& report) {
    labelCombo->Caption =
        ToUpper(BingoService::Localization->Get(fmt::format("Combo_{}", report.ComboCount)));
    labelScore->Caption = "+" + Format(report.Score);
    Hide();
    Object().SetActive(true);

    Scene& scene = Object().Owner();
    const Handler<> hide{this, &BingoComboLabelEffect::Hide};
    scene.CancelCalls(hide);
    scene.CallLater(hide, BingoService::Config->QueryAsJson("Timing_LabelAnimationDelay", 3.0));
}

void BingoButton::SetReady(bool isReady) {
    Object().Find<Button>()->Image = isReady ? ImageReady : ImageWaiting;
    Ready->SetActive(isReady);
    Waiting->SetActive(!isReady);
    Tween& breath = *Object().Find<Tween>();
    if (isReady && !breath.IsPlaying())
        breath.PlayForward();
    if (!isReady && breath.IsPlaying()) {
        breath.Stop();
        breath.Reset();
    }
}

void BingoButton::SetChoosing(bool isChoosing) {
    Object().SetActive(!isChoosing);
    Hint->SetActive(isChoosing);
}

void BingoCardDisplay::InitSquares() {
    for (int i = 0; i < BingoCard::NumberSquares; ++i)
        if (SceneObject* const square = BingoService::Pool->SetClone("BingoSquare", SquaresGrid->Object())) {
            square->Name = fmt::format("BingoSquare_{:02}", i);
            _squares[i] = square->Find<BingoSquareDisplay>();
        }
    SquaresGrid->Reposition();
}

void BingoCardDisplay::Init(BingoCard& card, BingoSquarePopup* magnifier) {
    _card = &card;
    Frame->Image = Frames.at(card.Id);
    NumberGrid->Init(card, magnifier);
    SetNewestBall(0);
    BingoEffect->Hide();
    Moves->Rewind();  // the last match may have ended during a clip
}

void BingoCardDisplay::SetNewestBall(int ballValue) {
    if (_newest)
        _newest->SetNewest(false);
    const BingoSquare* const square = _card ? _card->GetSquareByValue(ballValue) : nullptr;
    _newest = square ? _squares[square->CardSquareIndex] : nullptr;
    if (_newest)
        _newest->SetNewest(!_card->IsSelecting);
}

void BingoCardDisplay::OnClickButton() {
    BingoService::Game->CallBingo(*_card);
}

BingoButton* BingoCardDisplay::GetButton() const {
    for (const auto& look : Buttons->Children())
        if (look->IsSelfActive())
            return look->FindBelow<BingoButton>();
    return nullptr;
}

void BingoCardDisplay::OnFrame() {
    if (BingoButton* const button = GetButton())
        button->SetReady(_card && _card->HasUncalledBingo());
}

void BingoCardDisplay::UpdateArt(const BingoSquare& square) {
    _squares[square.CardSquareIndex]->UpdateArt(square);
}

void BingoCardDisplay::UpdateSelection(const BingoCard& card) {
    for (int row = 0; row < std::ssize(RowsGridSprites); ++row)
        RowsGridSprites[row]->SetActive(card.SelectionRows[row]);
    for (int column = 0; column < std::ssize(ColumnsGridSprites); ++column)
        ColumnsGridSprites[column]->SetActive(card.SelectionColumns[column]);
    cardHighlight->SetActive(card.IsCardSelectable);
    for (BingoButton* const button : Buttons->FindAllBelow<BingoButton>())
        button->SetChoosing(card.IsSelecting);
    if (_newest)  // during a selection, only what can be selected glows
        _newest->SetNewest(!card.IsSelecting);
}

void BingoCardDisplay::ShowAnimation(const BingoSquare& square) {
    _squares[square.CardSquareIndex]->ShowAnimation();
}

void BingoCardDisplay::ShowBingoGood(const BingoCallReport& report, bool isUser) {
    constexpr float Interval = 0.05F;
    float delay = 0;
    for (int i = 0; i < BingoCard::NumberSquares; ++i)
        if (report.Squares >> i & 1)
            _squares[i]->ShowBingo(delay += Interval);

    Moves->Play("Good");
    BingoEffect->Show(report);
    BingoService::Pool->SetObject("VFX_GoodBingo", Object());
    if (BingoButton* const button = GetButton(); button && isUser)
        BingoService::Pool->SetObject("VFX_GoodBingo_Button", button->Object());
    BingoService::Audio->PlaySfx(AudioDefs::CARD_COMBO_EFFECT);
}

void BingoCardDisplay::ShowBingoBad() {
    Moves->Play("Bad");
    BingoService::Pool->SetObject("VFX_BadBingo", Object());
    BingoService::Audio->PlayVoice(AudioDefs::BINGO_CALL_INVALID_VO);
    BingoService::Audio->PlaySfx(AudioDefs::BINGO_CALL_INVALID_FX);
}

}  // namespace bingo
