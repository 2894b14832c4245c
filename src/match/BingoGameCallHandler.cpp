#include "match/BingoGameCallHandler.h"

#include <bit>

#include "match/BingoGame.h"

namespace bingo {

void BingoGameCallHandler::OnBingoCallUser(BingoCard& card, bool isUser, bool isApplied) {
    const int comboCountBefore = card.ComboCountTotal;
    BingoCallReport report = card.CallBingo();
    if (!card.HasPattern()) {
        constexpr int FourCorners = GetBingoPatternIndex(GetPatternBitmask({0, 4, 12, 20, 24}));
        if (report.Patterns >> FourCorners & 1)
            _game.SendRequirement(BnRequirementType::FourCornerBingo, 1);
        if (std::popcount(static_cast<unsigned>(card.BingoBitmask)) == BingoCard::NumberSquares)
            _game.SendRequirement(BnRequirementType::BlackoutBingo, 1);  // at every call on a full card
    }
    if (!report.HasBingo()) {
        if (isUser)
            card.Display->ShowBingoBad();
        return;
    }

    _game.BingoGameStatsHandler.ApplyBingoScore(report);
    if (isApplied)
        Announce(report, comboCountBefore);
    card.Display->ShowBingoGood(report, isUser);
    _game.Schedule([] {}, 2);  // does nothing, but leaves time to see the bingo before the results
}

void BingoGameCallHandler::Announce(const BingoCallReport& report, int comboCountBefore) {
    BingoCounter& counter = _game.BingoGameStatsHandler.BingoCounter;
    const OnBingoCalled call{.IsUser = true,
                             .BingoCount = report.BingoCount,
                             .ComboCount = report.ComboCount,
                             .BingoOrder = counter.BingoOrder(),
                             .BingoLimit = counter.BingoLimit(),
                             .CardComboCount = comboCountBefore};
    counter.SetOrder(counter.BingoOrder() + report.BingoCount);
    _game.Services.Bus.Send(call);
    _game.ObjectivesManager.HandleBingoCalled(call);  // after Send: listeners read what was still required
    _game.View->PlayVoice(AudioDefs::BINGO_CALL_VALID_VO);
}

void BingoGameCallHandler::OnBingoCallOpponent(const ISocialUser& socialUser) {
    BingoCounter& counter = _game.BingoGameStatsHandler.BingoCounter;
    if (counter.BingoOrder() == 0)
        _game.View->PlayVoice(AudioDefs::BINGO_CALL_OPPONENT_VO);
    if (!counter.HasRemaining())
        return;
    counter.SetOrder(counter.BingoOrder() + 1);
    _game.Services.Bus.Send(OnBingoCalled{
        .SocialUser = &socialUser, .BingoOrder = counter.BingoOrder(), .BingoLimit = counter.BingoLimit()});
}

}  // namespace bingo
