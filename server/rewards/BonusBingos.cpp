// Bingos that are bought during a match of the story or of an event.
#include "server/AllServices.h"
#include "server/MatchRules.h"
#include "server/Stakes.h"

namespace bingo {
namespace {

// Sells an offer as often as it is requested: the request names no match, and there may be one on each
// device. Each game makes an offer once per match, and repeated requests count once.
BnMatchPurchaseBonusBingoResponse Purchase(Services& services,
                                           const BnMatchPurchaseBonusBingoRequest& request,
                                           const Caller& user) {
    using Result = BnMatchPurchaseBonusBingoResult;
    const std::optional<DealtMatch> match = FindLastMatch(services, user.Id);
    if (!match)
        return {Result::FAILURE_INVALID};
    const BnBonusBingoDto* const offer =
        FindBy(match->Tuning.BnBonusBingos, &BnBonusBingoDto::Id, request.Id);
    if (!offer)
        return {Result::FAILURE_INVALID};

    const TxOutput output = services.Items.Run(user.Id, offer->ItemTxIdStandard);
    if (!Succeeded(output))
        return {Result::FAILURE_TRANSACTION, output};  // tells the game why
    Stakes::Keep(services, user, output, match->Meta.MatchId, offer->Id);
    return {Result::SUCCESS, output};
}

}  // namespace

void AddBonusBingos(Services& services) {
    services.Db.DefineTables("bonusBingos", {R"(
        CREATE TABLE boughtBingos (matchId INTEGER, offer INTEGER, PRIMARY KEY (matchId, offer)) WITHOUT ROWID)",
                                             "DROP TABLE boughtBingos"});

    services.On<BnMatchPurchaseBonusBingoRequest>(std::bind_front(Purchase, std::ref(services)));
}

}  // namespace bingo
