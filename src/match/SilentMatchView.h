#pragma once
#include "match/IMatchView.h"

namespace bingo {

// Displays for matches without a screen. Tests override what they check.

class SilentCardDisplay : public IBingoCardDisplay {
  public:
    void UpdateArt(const BingoSquare&) override {}
    void UpdateSelection(const BingoCard&) override {}
    void ShowAnimation(const BingoSquare&) override {}
    void ShowBingoGood(const BingoCallReport&, bool) override {}
    void ShowBingoBad() override {}
};
inline SilentCardDisplay SilentCard;

class SilentMatchView : public IMatchView {
  public:
    IBingoCardDisplay& Card(int) override { return SilentCard; }
    void InitGameplay(const BingoGame&) override {}
    void InsertBall(const BingoBall&) override {}
    void MoveBall(const BingoBall&, int) override {}
    void KickBall(const BingoBall&) override {}
    void UseBall(const BingoBall&) override {}
    void FlyIcon(MatchPlace, MatchPlace, std::string_view, double) override {}
    void FlyDaub(MatchPlace, MatchPlace, double) override {}
    void FlyAddedBall(const BingoSquare&, int) override {}
    void ShowEffect(MatchPlace, std::string_view) override {}
    void ShowKicker(MatchPlace, int) override {}
    void ShowCompleted() override {}
    void NudgeIcon(int) override {}
    void CancelIcon(int) override {}
    void RefuseIcon(int) override {}
    void PlaySfx(const char*) override {}
    void PlayVoice(const char*) override {}
    SceneObject* ObjectAt(MatchPlace) override { return nullptr; }
};
inline SilentMatchView SilentView;

}  // namespace bingo
