#include "match/display/MatchPanels.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "foundation/text/StringFormatter.h"
#include "match/BingoGame.h"
#include "match/display/BingoObjectiveTools.h"
#include "platform/scene/Tweens.h"
#include "social/people/ServiceSocialUser.h"

namespace bingo {

FIELDS(ScorePanel)
FIELDS(PlayersPanel, LabelCount)
FIELDS(StarMeter, stars, ImageMeter, Span, StarWidth)
FIELDS(PlayerPictures, Player, Opponents)
FIELDS(BingosLeft, valueLabel, labelChange, Taker, TakerFace, Pictures, BingosLeftStartAlert, Pitch,
       PitchIncrement)
FIELDS(PatternDisplay, ItemParent, ImageEmpty, ImagePattern, Delay)
FIELDS(ObjectiveDisplay, CheckMark, delayBetweenDisplayUpdate)
FIELDS(StarSelectController, starList)
FIELDS(ScorePanelController, labelQuantity, labelUnit, starSelectController)
FIELDS(RotateXYZBehaviour, Xspeed, Yspeed, Zspeed)

// --- Score and stars ---

void ScorePanel::InitGameplay(const BingoGame&) {
    _score = 0;
    StartTween<UITweenLabelValue>(Object(), 0, 0);
}

void ScorePanel::OnFrame() {
    const int score = BingoService::Game->BingoGameStatsHandler.ScoreTotal();
    if (score != std::exchange(_score, score))
        StartTween<UITweenLabelValue>(Object(), 0.5F, score);
}

void StarMeter::InitGameplay(const BingoGame& game) {
    _starsEarned = 0;
    for (const Ref<ClipPlayer>& star : stars) {
        star->Stop();
        star->Object().FindChild("Full")->SetActive(false);
    }
    if (!ImageMeter)
        return;
    PlaceStars(game.Tuning->StarThresholds);
    ImageMeter->FillAmount = GetFillAmount(0);
}

// Places each star by its score, but within the bar, apart from the others and not too near the start. The
// bar still reaches the first two exactly at their scores, and is full at the last one's.
void StarMeter::PlaceStars(const List<int>& thresholds) {
    constexpr int Last = 2;
    _placeOfScore.Keys = {{0, Span.Min}};
    float lowest = Span.Min + StarWidth * 1.5F;
    for (int i = 0; i <= Last; ++i) {
        const float share = thresholds[Last] > 0 ? float(thresholds[i]) / float(thresholds[Last]) : 1;
        const float highest = Span.Max - StarWidth / 2 - float(Last - i) * StarWidth;
        const float place = std::min(std::max(Mix(Span.Min, Span.Max, share), lowest), highest);
        stars.at(i)->Object().Position.X = place;
        _placeOfScore.Keys.push_back({float(thresholds[i]), i < Last ? place : Span.Max});
        lowest = place + StarWidth;
    }
}

float StarMeter::GetFillAmount(int score) const {
    const float place = float(score) < _placeOfScore.Length() ? _placeOfScore.At(float(score)) : Span.Max;
    const Rect bounds = ImageMeter->Bounds();
    return (place - bounds.X) / bounds.Width;
}

void StarMeter::OnFrame() {
    const BingoGameStatsHandler& stats = BingoService::Game->BingoGameStatsHandler;
    if (ImageMeter) {
        constexpr float SharePerSecond = 10;  // of the remaining distance
        const float share = std::min(SharePerSecond * float(Object().Owner().Time.FrameSeconds), 1.0F);
        ImageMeter->FillAmount = Mix(ImageMeter->FillAmount, GetFillAmount(stats.ScoreTotal()), share);
    }
    // A room may give more stars than the meter has.
    const int shown =
        std::min({stats.GetStarEarnedCurrent(), int(stars.size()), int(std::size(AudioDefs::STAR_METER))});
    for (; _starsEarned < shown; ++_starsEarned) {
        ClipPlayer& star = *stars.at(_starsEarned);
        star.Play();
        if (Particles* const particles = star.Object().FindBelow<Particles>())
            particles->Play();
        BingoService::Audio->PlaySfx(AudioDefs::STAR_METER[_starsEarned]);
    }
}

// --- Players and bingos left ---

void PlayersPanel::InitGameplay(const BingoGame& game) {
    LabelCount->Caption = std::to_string(game.Tuning->PlayerNumber);
}

void PlayerPictures::Show(const OnBingoCalled& call, int placeIndex, Sprite& animal, Texture& face) const {
    const ISocialUser* const caller = call.IsUser ? BingoService::Game->Services.Player : call.SocialUser;
    const bool hasFace =
        caller && !caller->GetFacebookUserId().empty() && BingoService::SocialUser->IsAvailable();
    face.Object().SetActive(hasFace);
    animal.Image = hasFace ? "" : call.IsUser ? Player : Opponents[placeIndex % Opponents.size()];
    if (!hasFace)
        return;
    ServiceSocialUser& users = *BingoService::SocialUser;
    users.RequestFacebookUserAvatar(call.IsUser ? users.AvatarSocial : users.AvatarOpponent,
                                    caller->GetFacebookUserId(), face);
}

void BingosLeft::InitGameplay(const BingoGame& game) {
    _bingosLeft = game.BingoGameStatsHandler.BingoCounter.NumberRemaining();
    labelChange->Rewind();
    Taker->Object().Alpha = 0;  // may still be shown from the last match
    valueLabel->Caption = std::to_string(_bingosLeft);
}

void BingosLeft::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnBingoCalled>(), {this, &BingosLeft::OnCalled});
}

void BingosLeft::OnCalled(const OnBingoCalled& call) {
    Pictures.Show(call, call.BingoOrder - 1, *Taker->Object().Find<Sprite>(), *TakerFace);
    Taker->Play();
}

void BingosLeft::OnFrame() {
    const int bingosLeft =
        std::max(BingoService::Game->BingoGameStatsHandler.BingoCounter.NumberRemaining(), 0);
    if (bingosLeft == _bingosLeft)
        return;
    const int before = std::exchange(_bingosLeft, bingosLeft);
    valueLabel->Caption = std::to_string(bingosLeft);
    labelChange->Play();
    if (bingosLeft < before)
        PlayAlert(before);
}

// Compares with the count before, since several bingos can go in one frame.
void BingosLeft::PlayAlert(int before) const {
    const int beyond = BingosLeftStartAlert - _bingosLeft;
    if (before > BingosLeftStartAlert && beyond >= 0)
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

// If the goal is as many bingos as possible, shows the minimum first.
static std::string DescribeBingos(const ObjectivesManager& objectives) {
    if (objectives.IsCompletedBingo())
        return BingoService::Localization->Get("Bingo_Objective_Completed");
    const int bingos =
        objectives.BingosRecorded == 0 ? objectives.BingosRequiredMin : objectives.BingosRemaining;
    return BingoObjectiveTools::GetObjectiveTitleStrings(objectives.RequirementType, bingos).ToString();
}

static std::string DescribeScore(const ObjectivesManager& objectives) {
    const auto& texts = *BingoService::Localization;
    if (objectives.IsCompletedScore())
        return texts.Get("Score_Objective_Completed");
    return fmt::format("{} {} {}", texts.Get("Score_Prefix"), Format(objectives.ScoreRemaining),
                       texts.Get("Points_Text"));
}

void ObjectiveDisplay::InitGameplay(const BingoGame& game) {
    _seconds = 0;
    _isScoresTurn = false;
    CheckMark->SetActive(false);
    UpdateText(game.ObjectivesManager);
}

void ObjectiveDisplay::OnFixedStep() {
    const ObjectivesManager& objectives = BingoService::Game->ObjectivesManager;
    CheckMark->SetActive(objectives.IsCompletedAllMinimum());
    if (!objectives.IsCompletedAllMaximum())
        _seconds += Clock::StepSeconds;
    if (_seconds >= delayBetweenDisplayUpdate) {
        _seconds = 0;
        _isScoresTurn = !_isScoresTurn;
        UpdateText(objectives);
    } else if (_remaining != (_isScoresTurn ? objectives.ScoreRemaining : objectives.BingosRemaining)) {
        UpdateText(objectives);
    }
}

void ObjectiveDisplay::UpdateText(const ObjectivesManager& objectives) {
    _remaining = _isScoresTurn ? objectives.ScoreRemaining : objectives.BingosRemaining;
    Object().Find<Label>()->Caption = _isScoresTurn ? DescribeScore(objectives) : DescribeBingos(objectives);
}

// --- Final score ---

void StarSelectController::SetStar(int star) {
    for (int i = 0; i < std::ssize(starList); ++i)
        starList[i]->Object().SetActive(star == i + 1);
}

void ScorePanelController::SetScoreState(int star, int quantity, std::string unit) {
    labelQuantity->Caption = Format(quantity);
    labelUnit->Caption = std::move(unit);
    starSelectController->SetDisplay(true);
    starSelectController->SetStar(star);
}

void RotateXYZBehaviour::OnFrame() {
    Object().Rotation += Zspeed * float(Object().Owner().Time.FrameSeconds);
}

}  // namespace bingo
