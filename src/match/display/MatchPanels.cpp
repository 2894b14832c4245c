#include "match/display/MatchPanels.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "foundation/StringFormatter.h"
#include "match/BingoGame.h"
#include "match/display/BingoObjectiveTools.h"
#include "platform/Tweens.h"

namespace bingo {

FIELDS(ScorePanel)
FIELDS(StarMeter, stars, ImageMeter, Span, StarInset)
FIELDS(PlayerPictures, Player, Opponents)
FIELDS(BingosLeft, valueLabel, labelChange, Taker, Pictures, BingosLeftStartAlert, Pitch, PitchIncrement)
FIELDS(PatternDisplay, ItemParent, ImageEmpty, ImagePattern, Delay)
FIELDS(ObjectiveDisplay, CheckMark, delayBetweenDisplayUpdate)

// --- Score and stars ---

void ScorePanel::InitGameplay(const BingoGame&) {
    _score = 0;
    StartTween<TweenCount>(Object(), 0, 0);
}

void ScorePanel::OnFrame() {
    const int score = BingoService::Game->BingoGameStatsHandler.ScoreTotal();
    if (score != std::exchange(_score, score))
        StartTween<TweenCount>(Object(), 0.5F, score);
}

void StarMeter::InitGameplay(const BingoGame& game) {
    _starsEarned = 0;
    for (int i = 0; i < std::ssize(stars); ++i) {
        SceneObject& star = stars[i]->Object();
        star.FindChild("Full")->SetActive(false);
        if (ImageMeter)
            star.Position.X = std::clamp(PlaceOf(game.Tuning->StarThresholds[i]), Span.Min + StarInset,
                                         Span.Max - StarInset);
    }
}

float StarMeter::PlaceOf(int score) const {
    const int scoreMax = BingoService::Game->Tuning->StarThresholds[2];
    return Mix(Span.Min, Span.Max, scoreMax > 0 ? std::clamp(float(score) / float(scoreMax), 0.0F, 1.0F) : 1);
}

void StarMeter::OnFrame() {
    const BingoGameStatsHandler& stats = BingoService::Game->BingoGameStatsHandler;
    if (ImageMeter) {
        const Rect bounds = ImageMeter->Bounds();
        ImageMeter->FillAmount = (PlaceOf(stats.ScoreTotal()) - bounds.X) / bounds.Width;
    }
    for (; _starsEarned < stats.GetStarEarnedCurrent(); ++_starsEarned) {
        stars[_starsEarned]->Play();
        BingoService::Audio->PlaySfx(AudioDefs::STAR_METER[_starsEarned]);
    }
}

// --- Bingos left ---

void BingosLeft::InitGameplay(const BingoGame& game) {
    _bingosLeft = game.BingoGameStatsHandler.BingoCounter.NumberRemaining();
    valueLabel->Caption = std::to_string(_bingosLeft);
}

void BingosLeft::OnEnabled() {
    BingoService::EventBus->AddListener<OnBingoCalled>({this, &BingosLeft::OnCalled});
}

void BingosLeft::OnDisabled() {
    BingoService::EventBus->RemoveListener<OnBingoCalled>({this, &BingosLeft::OnCalled});
}

void BingosLeft::OnCalled(const OnBingoCalled& call) {
    Taker->Object().Find<Sprite>()->Image =
        call.IsUser ? Pictures.Player : Pictures.GetOpponent(call.BingoOrder - 1);
    Taker->Play();
}

void BingosLeft::OnFrame() {
    const int bingosLeft =
        std::max(BingoService::Game->BingoGameStatsHandler.BingoCounter.NumberRemaining(), 0);
    if (bingosLeft == _bingosLeft)
        return;
    const bool isLess = bingosLeft < std::exchange(_bingosLeft, bingosLeft);
    valueLabel->Caption = std::to_string(bingosLeft);
    labelChange->Play();
    if (isLess)
        PlayAlert();
}

void BingosLeft::PlayAlert() const {
    const int beyond = BingosLeftStartAlert - _bingosLeft;
    if (beyond == 0)
        BingoService::Audio->PlaySfx(AudioDefs::BINGO_ALERT);
    else if (beyond > 0)
        BingoService::Audio->PlaySfx(
            AudioDefs::BINGO_HURRY,
            std::clamp(Pitch.Min + float(beyond) * PitchIncrement, Pitch.Min, Pitch.Max));
}

// --- Goal ---

void PatternDisplay::SetPattern(int bitmask) {
    for (int i = 0; i < std::ssize(ItemParent); ++i)
        ItemParent[i]->Image = bitmask >> i & 1 ? ImagePattern : ImageEmpty;
}

void PatternDisplay::InitGameplay(const BingoGame& game) {
    const auto bitmasks = game.Cards.front().GetValidBingoBitmasks();
    _bitmasks.assign(bitmasks.begin(), bitmasks.end());
    _index = 0;
    _seconds = 0;
    SetPattern(_bitmasks.front());
}

void PatternDisplay::OnFixedStep() {
    _seconds += Clock::StepSeconds;
    if (_seconds < Delay || _bitmasks.size() < 2)
        return;
    _seconds = 0;
    _index = (_index + 1) % _bitmasks.size();
    SetPattern(_bitmasks[_index]);
}

static std::string DescribeBingos(const ObjectivesManager& objectives) {
    if (objectives.IsCompletedBingo() || objectives.IsCompletedOodles())
        return BingoService::Localization->Get("Bingo_Objective_Completed");
    // There is no room for more.
    if (objectives.RequirementComboCount > 0)
        return BingoObjectiveTools::GetComboName(objectives.RequirementComboCount,
                                                 objectives.BingosRemaining);
    return BingoObjectiveTools::GetObjectiveTitle(objectives.RequirementType, objectives.BingosRemaining);
}

static std::string DescribeScore(const ObjectivesManager& objectives) {
    const auto& texts = *BingoService::Localization;
    if (objectives.IsCompletedScore())
        return texts.Get("Score_Objective_Completed");
    return texts.Get("Score_Prefix") + " " + Format(objectives.ScoreRemaining);
}

void ObjectiveDisplay::InitGameplay(const BingoGame&) {
    _seconds = 0;
}

void ObjectiveDisplay::OnFixedStep() {
    const ObjectivesManager& objectives = BingoService::Game->ObjectivesManager;
    const bool isScoresTurn = int(_seconds / delayBetweenDisplayUpdate) % 2 == 1;
    Object().Find<Label>()->Caption = isScoresTurn ? DescribeScore(objectives) : DescribeBingos(objectives);
    CheckMark->SetActive(objectives.IsCompletedAllMinimum());
    _seconds += Clock::StepSeconds;
}

}  // namespace bingo
