// What residents do about gifts. They send the same requests as a game, which are checked like a player's.
#include <fmt/format.h>

#include "online/records/BnGifting.h"
#include "online/records/ExternalIdentity.h"
#include "server/ItemKinds.h"
#include "server/gifts/Gifts.h"
#include "server/gifts/Mailboxes.h"
#include "server/social/Friends.h"

namespace bingo {
namespace {

// A resident's visit to one friend.
class Visit {
  public:
    Visit(Services& services, const ServerResidentGifts& habits, std::int64_t residentId,
          std::int64_t friendId)
        : _services(services), _habits(habits), _resident{residentId}, _friendId(friendId) {}

    void Pay() {
        if (_mail.Happens(fmt::format("stock of {}", _resident.Id)))
            for (const auto& [itemDefId, quantity] : _habits.Stock)
                _services.Items.Change(_resident.Id, {{itemDefId, quantity}});

        AnswerMail();
        SendDiamonds();
        if (_habits.GivesLastItem)
            GiveLastItem();
        if (_habits.AsksForSpare)
            AskForSpare();
    }

  private:
    void AnswerMail() {
        const auto gifts = std::make_shared<CollectGiftAndGiftBackRequest>();
        const auto requests = std::make_shared<CollectGiftRequest>();
        const auto answers = std::make_shared<SendGiftRequest>();
        for (const GiftInstanceDto& gift : _mail.GetWaiting(_resident.Id)) {
            if (gift.sender_user_id != _friendId)
                continue;
            (gift.isRequest ? requests->giftInstanceIds : gifts->giftInstanceIds).push_back(gift.id);
            if (gift.giftDef_id == BnGiftDefId::GiftRequestCurrencyDiamond && gift.isRequest)
                answers->gifts.push_back(ToFriend(gift.giftDef_id));
            else if (gift.isRequest)
                SendItem(gift.giftDef_id);
            else if (const auto giftBack = FindGiftBack(gift.giftDef_id))
                gifts->giftsSentBack.push_back(ToFriend(*giftBack));
        }
        if (!gifts->giftInstanceIds.empty() || !requests->giftInstanceIds.empty())
            _services.Ask(SendCollectIgnoreRequest{.giftRequestsToConsume = requests,
                                                   .requestedGifts = answers,
                                                   .collectAndGiftBackRequest = gifts},
                          _resident);
    }

    // Tries at each visit; the rules allow it at most once a day.
    void SendDiamonds() {
        const auto sends = std::make_shared<SendGiftRequest>();
        if (_habits.SendsDiamonds)
            sends->gifts.push_back(ToFriend(BnGiftDefId::GiftSendCurrencyDiamond));
        if (_habits.AsksForDiamonds)
            sends->gifts.push_back(ToFriend(BnGiftDefId::GiftRequestCurrencyDiamond, true));
        if (!sends->gifts.empty())
            _services.Ask(SendCollectIgnoreRequest{.sendGifts = sends}, _resident);
    }

    // Gives, once per friend, the last item that one of the friend's characters lacks. A character's rescue
    // has its id.
    void GiveLastItem() {
        const std::string occasion = fmt::format("last item from {} to {}", _resident.Id, _friendId);
        if (_mail.HasHappened(occasion))
            return;
        for (const ItemInstanceDto& character : _services.Items.GetAll(_friendId)) {
            const std::int64_t id = character.itemDef_id;
            if (!IsCharacter(id) || character.quantity < 1 || character.level > 0)
                continue;
            std::vector<std::int64_t> lacking;
            for (const ItemTxParamDto& line : _services.Content->GetLines(id))
                if (_services.Items.Get(_friendId, line.in_ItemDef_id).quantity < line.inMinQuantity)
                    lacking.push_back(line.in_ItemDef_id);
            if (lacking.size() == 1 && SendItem(lacking.front())) {
                _mail.Happens(occasion);
                return;
            }
        }
    }

    // Asks for a spare item of the friend: for one at a time, and never twice for the same.
    void AskForSpare() {
        for (const GiftInstanceDto& gift : _mail.GetWaiting(_friendId))
            if (gift.sender_user_id == _resident.Id && gift.isRequest)
                return;
        for (const ItemInstanceDto& item : _services.Items.GetAll(_friendId)) {
            const std::int64_t id = item.itemDef_id;
            if (IsCollectionItem(id) && item.quantity >= 2 &&
                _mail.Happens(fmt::format("wish of {} to {} for {}", _resident.Id, _friendId, id))) {
                SendItem(id, true);
                return;
            }
        }
    }

    // The gift of a collection item has the item's id.
    bool SendItem(std::int64_t itemDefId, bool isRequest = false) {
        const auto response =
            _services.Ask(BnGiftCollectionItemRequest{{ToFriend(itemDefId, isRequest)}}, _resident);
        return response.SendGiftResponse->perGiftResults.front().result == GiftResult::Success;
    }

    std::optional<std::int64_t> FindGiftBack(std::int64_t giftDefId) const {
        for (const GiftBackDto& rule : _services.Content->StaticData->giftBacks)
            if (rule.in_giftDef_id == giftDefId)
                return rule.out_giftDef_id;
        return std::nullopt;
    }

    SendGiftDto ToFriend(std::int64_t giftDefId, bool isRequest = false) {
        return {giftDefId, _friendId, isRequest,
                _mail.Translate(isRequest ? _habits.Asks : _habits.Says, _friendId)};
    }

    Services& _services;
    const ServerResidentGifts& _habits;
    const Caller _resident;
    const std::int64_t _friendId;
    Mailboxes _mail{_services};
};

}  // namespace

void LetResidentsAct(Services& services, std::int64_t userId) {
    const ServerTables& tables = services.Content->Tables;
    const ServerResidentGifts onlyAnswers;
    for (const Text& id : GetFriendIds(services, userId)) {
        const ServerNeighbour* const person = FindBy(tables.Neighbours, &ServerNeighbour::Id, id);
        if (!person || person->Role == NeighbourRole::Seat)
            continue;
        const ServerResidentGifts* const habits =
            FindBy(tables.ResidentGifts, &ServerResidentGifts::Resident, id);
        Visit(services, habits ? *habits : onlyAnswers,
              *services.Identities.FindUser(ExternalIdentityProvider::Facebook, id), userId)
            .Pay();
    }
}

}  // namespace bingo
