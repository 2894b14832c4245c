#include "collection/wheel/BingoGachaManager.h"

#include "online/clients/BnGachaClient.h"

namespace bingo {

void BingoGachaManager::Init(const List<BnGachaItemDto>& gachaItems) {
    _layouts = BnGachaTools::WheelLayoutCollection(gachaItems);
}

const List<BnGachaItemDto>* BingoGachaManager::GetGachaItemList(std::int32_t wheelLayoutIndex) const {
    return _layouts.Find(wheelLayoutIndex);
}

const BnGachaItemDto* BingoGachaManager::GetGachaItem(std::int32_t wheelLayoutIndex,
                                                      std::int32_t targetSection) const {
    const List<BnGachaItemDto>* const rows = GetGachaItemList(wheelLayoutIndex);
    return rows && targetSection >= 0 && targetSection < std::ssize(*rows) ? &(*rows)[targetSection]
                                                                           : nullptr;
}

Ticket BingoGachaManager::GetGachaReward(TicketSet& ticketSet, std::int64_t characterId,
                                         std::int64_t spinCostTx, std::int32_t wheelLayoutIndex,
                                         std::function<void(const BnGachaRewardResponse&)> onSuccess,
                                         std::function<void(ApplicationCode)> onFailure) {
    return ticketSet.Execute(
        _client.CalculateAndClaimReward(characterId, spinCostTx, wheelLayoutIndex),
        [onSuccess](const BnGachaRewardResponse& response) {
            if (onSuccess)
                onSuccess(response);
            return response.Result == BnGachaRewardResponse::RequestResult::Success;
        },
        [onFailure](const RequestInfo& failure) {
            if (onFailure)
                onFailure(failure.Code);
            return false;
        });
}

}  // namespace bingo
