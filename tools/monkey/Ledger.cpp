#include "tools/monkey/Ledger.h"

#include <fmt/ranges.h>

#include "match/BingoGame.h"
#include "online/clients/BnMatchClient.h"
#include "online/records/BnEvent.h"
#include "online/records/BnGacha.h"
#include "online/records/BnStart.h"
#include "online/records/Iap.h"
#include "online/request/Headers.h"
#include "online/request/KeptCalls.h"
#include "platform/sdk/Receipt.h"
#include "player/BingoOnlineManager.h"
#include "server/MatchRules.h"
#include "server/events/Entry.h"

namespace bingo {
namespace {

constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY;

using Amounts = std::map<std::int64_t, std::int64_t>;

Amounts Add(Amounts sum, const Amounts& more, int times = 1) {
    for (const auto& [item, quantity] : more)
        sum[item] += quantity * times;
    std::erase_if(sum, [](const auto& amount) { return amount.second == 0; });
    return sum;
}

Amounts Sum(const List<ItemTxParamDto>& lines, int times) {
    Amounts sum;
    for (const ItemTxParamDto& line : lines)
        sum = Add(sum, {{line.in_ItemDef_id, line.outChangeQuantity}}, times);
    return sum;
}

}  // namespace

struct Ledger::Account {
    Amounts Items;
    std::optional<DealtMatch> Match;
    std::int64_t MatchId = 0;
    std::vector<StoreOrder> Orders;  // credited so far
};

struct Ledger::Deal {
    const WebRequest& Request;
    std::int64_t UserId;
    bool IsAnswered;  // and not refused
    Account Before, After;
    Amounts Changes = Add(After.Items, Before.Items, -1);

    template <class T>
    bool Is() const {
        return Request.Url.ends_with(T::Route::Path);
    }
};

WebResponse Ledger::Watch(const WebRequest& request, const NetworkTest::Responder& serve) {
    const std::int64_t userId = _cage.UserId();
    Account before = Read(userId);
    const WebResponse response = serve(request);
    const bool isAnswered =
        response.Error.empty() && GetHeader(response.Headers, Headers::XHttpErrorStatus).empty();
    const Deal deal{request, userId, isAnswered, std::move(before), Read(userId)};

    CheckMatch(deal);
    CheckBingos(deal);
    CheckPayBack(deal);
    if (deal.Is<VerifyPurchaseRequest>()) {
        Amounts goods;
        for (const StoreOrder& order : deal.After.Orders)
            if (std::ranges::count(deal.Before.Orders, order.OrderId, &StoreOrder::OrderId) == 0)
                goods = Add(goods, GetTradedItems(std::ranges::find(_cage.Server().Content->Tables.Packs,
                                                                    order.ProductId, &ServerPack::Product)
                                                      ->Transaction));
        Expect(deal, goods);
    }
    if (deal.Changes.empty())
        return response;

    if (deal.Is<RunItemTxRequest>()) {
        const auto run = FromJson<RunItemTxRequest>(request.Body);
        Expect(deal, GetTradedItems(FromText<std::int64_t>(run.id).value(), run.runCount));
    } else if (deal.Is<BnGachaRewardRequest>()) {
        CheckSpin(deal);
    } else if (deal.Is<BnEventJoinRequest>()) {
        CheckEventEntry(deal);
    } else if (!deal.Is<BnMatchStartRequest>() && !deal.Is<BnMatchPurchaseBonusBingoRequest>() &&
               deal.Changes.contains(Diamonds) && deal.Changes.at(Diamonds) < 0) {
        Expect(deal, {});  // nothing else costs diamonds
    }
    return response;
}

// Removes what was received: a match once the game has stored its start response, bingos once the match has
// some left. It gets them a step after their response; if the game is killed before, they are lost with it.
void Ledger::Step() {
    const BingoGame& game = *BingoService::Game;
    const BnMatchClient& client = *BingoService::Online->Client.BnMatchClient;
    const auto& dealt = client.MatchStartResponse;
    std::erase_if(_unreceived, [&](Stake& stake) {
        if (!stake.IsForBingos)
            return dealt && dealt->Meta && dealt->Meta->MatchId == stake.MatchId;
        if (!game.Meta)  // the game has started again
            return stake.HasResponse;
        if (game.Meta->MatchId != stake.MatchId)
            return false;
        stake.HasResponse = client.MatchPurchaseBonusBingoResponse.has_value();
        return game.BingoGameStatsHandler.BingoCounter.HasRemaining();
    });
}

// Skips other accounts, which are refunded only when they are played again.
void Ledger::CheckAtRest() const {
    for (const Stake& stake : _unreceived)
        if (stake.UserId == _cage.UserId())
            _cage.Complain(fmt::format("{} paid for, but neither received nor refunded",
                                       stake.IsForBingos ? "bingos were" : "a match was"));
}

Ledger::Account Ledger::Read(std::int64_t userId) const {
    Services& server = _cage.Server();
    Account account{.Match = FindLastMatch(server, userId),
                    .Orders = server.Db.All<StoreOrder>("SELECT paid FROM purchases WHERE user = ?", userId)};
    account.MatchId = account.Match ? account.Match->Meta.MatchId : 0;
    for (const ItemInstanceDto& item : server.Items.GetAll(userId))
        account.Items[item.itemDef_id] = item.quantity;
    return account;
}

Amounts Ledger::GetTradedItems(std::int64_t itemTxId, int times) const {
    return Sum(_cage.Server().Content->GetLines(itemTxId), times);
}

// Expects these changes, but no more than an item's maximum.
void Ledger::Expect(const Deal& deal, const Amounts& changes) const {
    Amounts expected = Add(deal.Before.Items, changes);
    for (auto& [item, quantity] : expected)
        quantity = std::min<std::int64_t>(quantity, _cage.Server().Content->FindItem(item)->maxQuantity);
    if (!Add(expected, deal.After.Items, -1).empty())
        _cage.Complain(fmt::format("{} has changed the items by {} instead of {}", deal.Request.Url,
                                   deal.Changes, changes));
}

void Ledger::CheckSpin(const Deal& deal) const {
    const ServerContent& content = *_cage.Server().Content;
    const Amounts price = GetTradedItems(FromJson<BnGachaRewardRequest>(deal.Request.Body).SpinCostTxId);
    const Amounts prize = Add(deal.Changes, price, -1);
    const auto isPrize = [&](const BnGachaItemDto& section) {  // 0 stands for the character or its items
        const auto& [item, quantity] = *prize.begin();
        return section.quantity == quantity && (section.itemDefId == item || section.itemDefId == 0);
    };
    if (prize.size() != 1 || std::ranges::none_of(content.StaticData->bnGachaItem, isPrize))
        _cage.Complain(fmt::format("a spin for {} has brought {}", price, prize));
}

void Ledger::CheckEventEntry(const Deal& deal) const {
    const std::optional<Entry> entry =
        Entry::Find(_cage.Server(), deal.UserId, FromJson<BnEventJoinRequest>(deal.Request.Body).EventId);
    Amounts price;
    if (entry && entry->Instance.IsEntered && entry->Instance.EntryDate == _cage.Time.UtcNow())
        for (const auto& [item, quantity] : entry->Rules().EntryCosts)
            price[item] = -quantity;
    Expect(deal, price);
}

void Ledger::CheckMatch(const Deal& deal) {
    if (!deal.Is<BnMatchStartRequest>())
        return;
    if (deal.After.MatchId == deal.Before.MatchId)
        return Expect(deal, {});
    const BnMatchMetaDto& meta = deal.After.Match->Meta;
    ExpectStake(deal, Sum(_cage.Server().Content->FindRoom(meta.RoomId)->Costs.at(meta.CardNumber), 1));
}

void Ledger::CheckBingos(const Deal& deal) {
    if (!deal.Is<BnMatchPurchaseBonusBingoRequest>() || deal.Changes.empty())
        return;
    const std::int64_t offerId = FromJson<BnMatchPurchaseBonusBingoRequest>(deal.Request.Body).Id;
    const auto offer =
        std::ranges::find(deal.Before.Match->Tuning.BnBonusBingos, offerId, &BnBonusBingoDto::Id);
    ExpectStake(deal, GetTradedItems(offer->ItemTxIdStandard));
}

void Ledger::ExpectStake(const Deal& deal, const Amounts& changes) {
    Expect(deal, changes);
    _unreceived.push_back({deal.UserId, GetHeader(deal.Request.Headers, Headers::XCallName),
                           deal.After.MatchId, deal.Is<BnMatchPurchaseBonusBingoRequest>(), deal.Changes});
}

// Expects a refund only for what wasn't received.
void Ledger::CheckPayBack(const Deal& deal) {
    const bool isServed = deal.IsAnswered || !deal.Changes.empty();  // the response may be lost afterwards
    if (!deal.Is<TakeBackRequest>() || !isServed)
        return;
    const Text name = FromJson<TakeBackRequest>(deal.Request.Body).callName;
    const auto stake = std::ranges::find_if(_unreceived, [&](const Stake& stake) {
        return stake.UserId == deal.UserId && stake.CallName == name;
    });
    Amounts refund;
    if (stake != _unreceived.end()) {
        refund = Add({}, stake->Changes, -1);
        if (std::ranges::any_of(Add(deal.Before.Items, refund), [](auto& item) { return item.second < 0; }))
            refund.clear();
        _unreceived.erase(stake);
    }
    Expect(deal, refund);
}

}  // namespace bingo
