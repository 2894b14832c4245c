// The rules for sending, collecting and ignoring gifts.
#include "server/gifts/Gifts.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/text/Utf8.h"
#include "online/records/BnGifting.h"
#include "online/records/ExternalIdentity.h"
#include "server/AllServices.h"
#include "server/ItemKinds.h"
#include "server/gifts/Mailboxes.h"
#include "server/social/Friends.h"

namespace bingo {
namespace {

using enum GiftResult;
using GiftIds = List<std::int64_t>;

constexpr std::size_t MaxCharacters = 200;  // messages are sent again with each refresh of the mailbox

// Returns whether the gift's metadata has a "source", which only rewards for invitations may have.
bool NamesSource(const Text& meta) {
    if (meta.empty())
        return false;
    try {
        return FromJson<Map<std::string, Value>>(meta).ContainsKey("source");
    } catch (const std::exception&) {
        return meta.find("source") != Text::npos;  // another parser may accept it
    }
}

bool IsOfCollection(const GiftDefDto& giftDef) {
    return IsCollectionItem(giftDef.itemDef_id.value_or(0));
}

// One request of one player. Each entry is checked before it changes anything.
class GiftCall {
  public:
    GiftCall(Services& services, const Caller& user) : _services(services), _userId(user.Id) {}

    // Collects first: answers and gifts in return depend on it, and collected gifts can't be ignored too.
    SendCollectIgnoreResponse Serve(const SendCollectIgnoreRequest& batch) {
        SendCollectIgnoreResponse response;
        if (const auto& part = batch.collectGiftRequest)
            response.collectGiftResponse = Take(part->giftInstanceIds, false);
        if (const auto& part = batch.collectAndGiftBackRequest) {
            const auto collected = Take(part->giftInstanceIds, false);
            response.collectAndGiftBackResponse = std::make_shared<CollectAndGiftBackResponse>(
                collected, SendEach(part->giftsSentBack, &GiftCall::GiftBack));
        }
        if (const auto& part = batch.giftRequestsToConsume)
            response.consumedGiftRequests = Take(part->giftInstanceIds, true);
        if (const auto& part = batch.requestedGifts)
            response.giftResultsFromGiftRequests = SendEach(part->gifts, &GiftCall::AnswerRequest);
        if (const auto& part = batch.ignoreGiftRequest) {
            response.ignoreGiftResponse = std::make_shared<IgnoreGiftResponse>(std::vector<GiftResult>());
            for (const std::int64_t id : part->giftInstanceIds)
                response.ignoreGiftResponse->results.push_back(Ignore(id));
        }
        if (const auto& part = batch.sendGifts) {
            response.sendGiftResponse = SendEach(part->gifts, &GiftCall::SendDiamonds);
            for (const SendGiftCardDto& card : part->giftCards)
                response.sendGiftResponse->perGiftCardResults.push_back(UseCard(card));
            response.sendGiftResponse->updatedGiftCards = _mail.GetCards(_userId);
        }
        response.refreshResponse = std::make_shared<RefreshGiftingSystemResponse>(_mail.Describe(_userId));
        return response;
    }

    BnGiftCollectionItemResponse Serve(const BnGiftCollectionItemRequest& request) {
        const auto results = SendEach(request.Gifts, &GiftCall::SendFromInventory);
        return {_givenAway, results};
    }

  private:
    // --- Receiving ---

    std::shared_ptr<CollectGiftResponse> Take(const GiftIds& ids, bool areRequests) {
        const std::vector<ItemTxResponse::TxOutputDto> none;
        CollectGiftResponse response{std::vector<GiftResult>(), std::vector<std::int64_t>(), none, none};
        for (const std::int64_t id : ids)
            response.results.push_back(Take(id, areRequests, response));
        return std::make_shared<CollectGiftResponse>(std::move(response));
    }

    GiftResult Take(std::int64_t id, bool isRequest, CollectGiftResponse& response) {
        const std::optional<GiftInstanceDto> gift = _mail.Find(id);
        const GiftDefDto* const giftDef = gift ? _mail.FindDefinition(gift->giftDef_id) : nullptr;
        if (!giftDef)
            return Failed_CollectInvalid;
        if (gift->recipient_user_id != _userId)
            return Failed_CollectInvalidUser;
        if (gift->isConsumed) {
            AddQuantity(*giftDef, response);
            _causes.push_back(*gift);
            return Failed_CollectNoGifts;  // not a failure for the game
        }
        if (gift->isRequest != isRequest)
            return Failed_CollectInvalid;
        if (gift->timeExpired && *gift->timeExpired <= _services.Time.UtcNow())
            return Failed_CollectExpired;

        if (!isRequest && giftDef->onReceiptRecipient_itemTx_id) {
            const TxOutput output = _services.Items.Run(_userId, *giftDef->onReceiptRecipient_itemTx_id);
            response.itemTxOutputs.push_back(*output);
            if (!Succeeded(output))
                return Failed_CollectTransactionFailure;
        }
        _mail.Consume(id);
        response.collectedGiftInstances.push_back(id);
        _causes.push_back(*gift);
        return Success;
    }

    // Adds the player's quantity to the response: the gift may have been collected on another device, or the
    // first response may be lost.
    void AddQuantity(const GiftDefDto& giftDef, CollectGiftResponse& response) {
        if (const ItemInstanceDto item = _services.Items.Get(_userId, giftDef.itemDef_id.value_or(0));
            item.id != 0)
            response.recovery.emplace_back().txInstanceOutputs.push_back({.itemsChanged = {item}});
    }

    // Ignores a gift. A collection item returns to its sender, or it would be lost.
    GiftResult Ignore(std::int64_t id) {
        const std::optional<GiftInstanceDto> gift = _mail.Find(id);
        if (!gift || gift->recipient_user_id != _userId || gift->isConsumed)
            return Failed_GiftIgnore;
        const GiftDefDto* const giftDef = _mail.FindDefinition(gift->giftDef_id);
        if (giftDef && IsOfCollection(*giftDef) && !gift->isRequest && !gift->isGiftFromAdmin)
            _services.Items.Change(gift->sender_user_id, {{*giftDef->itemDef_id, 1}});
        _mail.Consume(id);
        return Success;
    }

    // --- Sending: a function for each way ---

    std::shared_ptr<SendGiftResponse> SendEach(const List<SendGiftDto>& gifts,
                                               GiftResultDto (GiftCall::*send)(const SendGiftDto&)) {
        std::vector<GiftResultDto> results;
        for (const SendGiftDto& gift : gifts)
            results.push_back((this->*send)(gift));
        return std::make_shared<SendGiftResponse>(_mail.GetCards(_userId), results,
                                                  std::vector<GiftResultDto>());
    }

    GiftResultDto SendDiamonds(const SendGiftDto& gift) {
        if (gift.giftDef_id !=
            (gift.isRequest ? BnGiftDefId::GiftRequestCurrencyDiamond : BnGiftDefId::GiftSendCurrencyDiamond))
            return {Failed_InvalidGiftDef};
        const GiftResult verdict = Check(gift);
        return verdict == Success ? PutThrottled(gift) : GiftResultDto{verdict};
    }

    GiftResultDto AnswerRequest(const SendGiftDto& gift) {
        if (gift.giftDef_id != BnGiftDefId::GiftRequestCurrencyDiamond)
            return {Failed_InvalidGiftDef};
        return Reply(gift, Failed_SendGift, [&](const GiftInstanceDto& cause) {
            return cause.isRequest && cause.giftDef_id == gift.giftDef_id;
        });
    }

    GiftResultDto GiftBack(const SendGiftDto& gift) {
        return Reply(gift, Failed_GiftBack, [&](const GiftInstanceDto& cause) {
            const auto allows = [&](const GiftBackDto& rule) {
                return rule.in_giftDef_id == cause.giftDef_id && rule.out_giftDef_id == gift.giftDef_id;
            };
            return !cause.isRequest && std::ranges::any_of(_services.Content->StaticData->giftBacks, allows);
        });
    }

    // Sends a reply, without a waiting time. Uses up its cause: the gift or request that it replies to.
    GiftResultDto Reply(const SendGiftDto& gift, GiftResult withoutCause, const auto& isCause) {
        if (const GiftResult verdict = Check(gift); verdict != Success)
            return {verdict};
        const auto cause = std::ranges::find_if(_causes, [&](const GiftInstanceDto& taken) {
            return taken.sender_user_id == gift.to_user_id && isCause(taken);
        });
        if (cause == _causes.end() || gift.isRequest)
            return {withoutCause};
        const bool isAnswered = cause->isConsumed;
        _causes.erase(cause);
        if (isAnswered)
            return {Failed_CollectNoGifts};
        Put(gift);
        return {};
    }

    GiftResultDto UseCard(const SendGiftCardDto& use) {
        const std::vector<GiftCardDto> cards = _mail.GetCards(_userId);
        const GiftCardDto* const card = FindBy(cards, &GiftCardDto::id, use.giftCard_id);
        if (!card)
            return {Failed_SendGiftCard};
        if (card->quantity < 1)
            return {Failed_SendGiftCardNoneLeft};

        const SendGiftDto gift{card->giftDef_id, use.user_id, false, use.message, use.meta};
        if (const GiftResult verdict = Check(gift, Payment::Card); verdict != Success)
            return {verdict};
        const GiftResultDto result = PutThrottled(gift);
        if (result.result == Success)
            _mail.AddCards(_userId, card->giftDef_id, -1);
        return result;
    }

    GiftResultDto SendFromInventory(const SendGiftDto& gift) {
        if (const GiftResult verdict = Check(gift, Payment::Item); verdict != Success)
            return {verdict};
        if (gift.isRequest && IsWaiting(gift))
            return {Failed_SendUnconsumedByrecipient};
        if (!gift.isRequest && !TakeSpare(*_mail.FindDefinition(gift.giftDef_id)->itemDef_id))
            return {Failed_SendLockedItem};
        Put(gift);
        return {};
    }

    // Returns whether the recipient already has this request from the player. Requests for items are free and
    // never expire, so they could fill the mailbox.
    bool IsWaiting(const SendGiftDto& wish) {
        return std::ranges::any_of(_mail.GetWaiting(wish.to_user_id), [&](const GiftInstanceDto& gift) {
            return gift.isRequest && gift.sender_user_id == _userId && gift.giftDef_id == wish.giftDef_id;
        });
    }

    // Refusals are in the output too: the spare item may have been given away on another device.
    bool TakeSpare(std::int64_t itemDefId) {
        const TxOutput output =
            _services.Items.Run(_userId, BnItemTxIdOffset::CollectionRemoveOffset + itemDefId -
                                             BnItemDefIdOffset::COLLECTION_OFFSET);
        if (_givenAway)
            _givenAway->txInstanceOutputs.push_back(output->txInstanceOutputs.front());
        else
            _givenAway = output;
        return Succeeded(output);
    }

    // --- What holds for every send ---

    enum class Payment { None, Card, Item };

    GiftResult Check(const SendGiftDto& gift, Payment payment = Payment::None) {
        const GiftDefDto* const giftDef = _mail.FindDefinition(gift.giftDef_id);
        if (!giftDef || IsOfCollection(*giftDef) != (payment == Payment::Item))
            return Failed_InvalidGiftDef;
        if (gift.to_user_id == _userId)
            return Failed_SendToSelf;
        if (!IsFriend(gift.to_user_id))
            return Failed_SendToInvalidUser;
        if (const auto key = giftDef->unlockedBy_itemDef_id;
            key && _services.Items.Get(_userId, *key).quantity < 1)
            return Failed_SendLockedItem;
        if (giftDef->requiresGiftCard && payment != Payment::Card)
            return Failed_RequiresGiftCard;
        return NamesSource(gift.meta) ? Failed_SendGift : Success;
    }

    bool IsFriend(std::int64_t otherId) {
        if (!_friendIds)
            _friendIds = GetFriendIds(_services, _userId);
        return std::ranges::count(*_friendIds, GetSocialId(_services, otherId)) > 0;
    }

    GiftResultDto PutThrottled(const SendGiftDto& gift) {
        const Date now = _services.Time.UtcNow();
        for (const auto& [send, until] : _mail.GetBlocks(_userId)) {
            if (send.to_user_id != gift.to_user_id || send.giftDef_id != gift.giftDef_id ||
                send.isRequest != gift.isRequest)
                continue;
            if (until <= now)
                return {Failed_SendUnconsumedByrecipient};
            return {Failed_ThrottleTimeNotExpired,
                    std::int32_t(std::chrono::ceil<std::chrono::seconds>(until - now).count())};
        }

        const std::int32_t waitSeconds = GetWaitSeconds(gift);
        Put(gift, std::chrono::seconds(waitSeconds));
        return {Success, waitSeconds};
    }

    // Returns the time of the gift's own throttle, or of the general one.
    std::int32_t GetWaitSeconds(const SendGiftDto& gift) const {
        std::int32_t ofAll = 0;
        for (const GiftThrottleDto& throttle : _services.Content->StaticData->giftThrottles) {
            const std::int32_t seconds = gift.isRequest ? throttle.waitTimeRequest : throttle.waitTimeGift;
            if (throttle.giftDef_id == gift.giftDef_id)
                return seconds;
            if (!throttle.giftDef_id)
                ofAll = seconds;
        }
        return ofAll;
    }

    void Put(SendGiftDto gift, std::optional<TimeSpan> throttle = {}) {
        gift.message = FirstCharacters(gift.message, MaxCharacters);
        gift.meta = FirstCharacters(gift.meta, MaxCharacters);
        _mail.Put(_userId, gift, throttle);
    }

    Services& _services;
    const std::int64_t _userId;
    Mailboxes _mail{_services};
    std::optional<std::vector<Text>> _friendIds;
    // Gifts and requests taken, but not replied to yet. If isConsumed, they had been taken before.
    std::vector<GiftInstanceDto> _causes;
    TxOutput _givenAway;
};

// Gives all gifts from the operators that the player hasn't had yet.
void GiveOperatorGifts(Services& services, std::int64_t userId) {
    Mailboxes mail(services);
    for (const ServerOperatorGift& gift : services.Content->Tables.OperatorGifts) {
        if (!mail.Happens(fmt::format("gift {} of the operators to {}", gift.Id, userId)))
            continue;
        if (gift.Cards > 0)
            mail.AddCards(userId, gift.Gift, gift.Cards);
        else
            mail.Put(Mailboxes::Operators, {gift.Gift, userId, false, mail.Translate(gift.Messages, userId)});
    }
}

RefreshGiftingSystemResponse Refresh(Services& services, const RefreshGiftingSystemRequest&,
                                     const Caller& user) {
    GiveOperatorGifts(services, user.Id);
    LetResidentsAct(services, user.Id);
    return Mailboxes(services).Describe(user.Id);
}

}  // namespace

void AddGifts(Services& services) {
    Mailboxes(services).DefineTables();

    const auto serve = [&services](const auto& request, const Caller& user) {
        return GiftCall(services, user).Serve(request);
    };
    services.On<SendCollectIgnoreRequest>(serve);
    services.On<BnGiftCollectionItemRequest>(serve);
    services.On<RefreshGiftingSystemRequest>(std::bind_front(Refresh, std::ref(services)));
}

void SetMailLocale(Services& services, std::int64_t userId, const Text& locale) {
    Mailboxes(services).SetLocale(userId, locale);
}

void GiveInvitationGifts(Services& services, std::int64_t newcomerId) {
    Mailboxes mail(services);
    const std::string newcomer = GetSocialId(services, newcomerId);
    for (const std::string& inviter : services.Network->GetInviters(newcomer)) {
        const auto inviterId = services.Identities.FindUser(ExternalIdentityProvider::Facebook, inviter);
        const auto [one, other] = std::minmax(inviter, newcomer);
        if (!inviterId || !mail.Happens(fmt::format("invitation between {} and {}", one, other)))
            continue;
        mail.Put(newcomerId,
                 {BnGiftDefId::GiftInviteSentReward, *inviterId, false, "", R"({"source":"inviteSent"})"});
        mail.Put(*inviterId, {BnGiftDefId::GiftInviteAcceptReward, newcomerId, false, "",
                              R"({"source":"inviteAccept"})"});
    }
}

}  // namespace bingo
