#pragma once
#include "match/IMatchView.h"
#include "match/display/BallStackDisplay.h"
#include "match/display/BingoCardDisplay.h"
#include "match/display/MatchEffects.h"
#include "match/display/PowerPlayMeterDisplay.h"

namespace bingo {

class RootGameplay;

// Passes the events of a match on to the displays in its scene.
class BingoGameDisplayHandler : public IMatchView {
  public:
    explicit BingoGameDisplayHandler(RootGameplay& root);

    IBingoCardDisplay& Card(int cardId) override;
    void InitGameplay(const BingoGame& game) override;

    void InsertBall(const BingoBall& ball) override;
    void MoveBall(const BingoBall& ball, int place) override;
    void KickBall(const BingoBall& ball) override;
    void UseBall(const BingoBall& ball) override;

    void FlyIcon(MatchPlace from, MatchPlace to, std::string_view sprite, double seconds) override;
    void FlyDaub(MatchPlace from, MatchPlace to, double seconds) override;
    void FlyAddedBall(const BingoSquare& from, int count) override;

    void ShowEffect(MatchPlace at, std::string_view effect) override;
    void ShowKicker(MatchPlace at, int quantity) override;

    void ShowCompleted() override;
    void NudgeIcon(int index) override;
    void CancelIcon(int index) override;
    void RefuseIcon(int index) override;

    void PlaySfx(const char* audioId) override;
    void PlayVoice(const char* audioIdSuffix) override;

    SceneObject* ObjectAt(MatchPlace place) override;

  private:
    void Launch(FlipperFlycon& flycon, Vector2 from, Vector2 to, double seconds,
                std::function<void()> onLanded = {});
    Vector2 PositionOf(MatchPlace place);

    RootGameplay& _root;
    std::vector<BingoCardDisplay*> _cards;
    Ref<BallStackDisplay> _balls;  // the one that the layout shows
    Ref<PowerPlayMeterDisplay> _meter;
};

}  // namespace bingo
