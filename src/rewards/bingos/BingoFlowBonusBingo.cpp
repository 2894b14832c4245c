#include "rewards/bingos/BingoFlowBonusBingo.h"

#include <algorithm>

#include "analytics/BingoAnalyticsManager.h"
#include "analytics/BingoErrorReporting.h"
#include "foundation/Reply.h"
#include "match/BingoGame.h"
#include "online/clients/BnMatchClient.h"
#include "player/BingoFlowRunItemTx.h"
#include "player/BingoOnlineManager.h"
#include "player/InventoryTools.h"
#include "store/screen/PopupStore.h"
#include "ui/BingoPopup.h"
#include "ui/FlowTools.h"
#include "ui/PopupBlocker.h"

namespace bingo {
namespace {

// Returns what the offer costs (sign -1) or gives (1): from its own lines or, if none, from its transaction.
std::vector<ItemTxParamDto> GetLines(const BnBonusBingoDto& offer, int sign) {
    const auto isOther = [sign](const ItemTxParamDto& line) {
        return sign < 0 ? line.outChangeQuantity >= 0 : line.outChangeQuantity <= 0;
    };
    std::vector<ItemTxParamDto> lines(offer.TxParams.begin(), offer.TxParams.end());
    std::erase_if(lines, isOther);
    if (lines.empty())
        lines = BingoService::InventoryTools->GetTxParamsByTxId(offer.ItemTxIdStandard);
    std::erase_if(lines, isOther);
    return lines;
}

bool IsTooDear(const ItemTxResponse::TxOutputDto* output) {
    return output && !output->txInstanceOutputs.empty() &&
           output->txInstanceOutputs[0].result == ItemTxResult::Failure_RequirementsNotMet;
}

}  // namespace

bool BingoFlowBonusBingo::IsDue(const BingoGame& game) {
    return game.BallHopper.HasBalls() && !game.BingoGameStatsHandler.BingoCounter.HasRemaining() &&
           !game.ObjectivesManager.IsCompletedAllMinimum() && game.BonusBingosHandler.IsBonusBingoAvailable();
}

Routine<> BingoFlowBonusBingo::Do() {
    const BnBonusBingoDto* const offer = _game.BonusBingosHandler.TakeOffer();
    if (!offer)
        co_return;
    _offer = *offer;
    const std::vector<ItemTxParamDto> costs = GetLines(_offer, -1);
    _cost = PopupBonusBingo::GetDiamondCost(costs);

    const Reply<bool> wantsToPlay;
    _popup = &BingoPopup::Show<PopupBonusBingo>([&](PopupBonusBingo& popup) {
        popup.Init(costs, GetLines(_offer, 1), _offer.Quantity, wantsToPlay.With(true),
                   [&popup] { popup.Close(); });
    });
    for (; _popup->IsPushed(); wantsToPlay.Take()) {
        while (_popup->IsPushed() && !wantsToPlay.HasArrived())
            co_await NextStep();
        if (_popup->IsOnTop())
            co_await Purchase();
    }
}

Routine<> BingoFlowBonusBingo::Purchase() {
    if (!BingoService::Inventory->HasQuantity(BnItemDefId::SOFT_CURRENCY, _cost)) {
        BingoPopup::ShowInsufficientFundsFromQuantity(_cost);
        co_return;
    }
    if (!co_await RequestPurchase())
        co_return co_await EndWithError("Warning_Network_Server");

    const auto output = BingoService::Online->Client.BnMatchClient->MatchPurchaseBonusBingoResponse->TxOutput;
    if (GetSuccessfulItemTxOutput(output.get())) {
        _game.BonusBingosHandler.ApplyBonusBingos();
        BingoService::Screen->PopScreen(*_popup);
        BingoService::Analytics->AnalyticsPurchaseSuccess(&_offer,
                                                          _game.Meta->Type == BnMatchType::MatchEvent);
    } else if (IsTooDear(output.get())) {
        BingoPopup::ShowInsufficientFundsFromQuantity(_cost);
    } else {
        co_await EndWithError("Warning_Unknown");
    }
}

Routine<bool> BingoFlowBonusBingo::RequestPurchase() {
    BingoOnlineManager& online = *BingoService::Online;
    auto& response = online.Client.BnMatchClient->MatchPurchaseBonusBingoResponse;
    const InteractionBlock block;
    _popup->ButtonBuyBingos->SetWaiting(true);
    response.reset();
    try {
        co_await SendLocalChanges();  // the price may come from diamonds won in this match
        co_await online.MatchPurchaseBonusBingo(_offer.Id);
    } catch (const std::exception& error) {
        LogException(error, "PurchaseBonusBingos");
    }
    _popup->ButtonBuyBingos->SetWaiting(false);
    co_return response.has_value();
}

Routine<> BingoFlowBonusBingo::EndWithError(std::string messageKey) {
    BingoService::Online->SyncUserState();  // the player may have been charged anyway
    co_await BingoFlowTools::WaitWhilePushed(&BingoPopup::ShowError(messageKey));
    BingoService::Screen->PopScreen(*_popup);
}

}  // namespace bingo
