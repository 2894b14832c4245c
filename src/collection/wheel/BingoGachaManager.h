#pragma once
#include "online/records/BnGacha.h"
#include "player/TicketSet.h"

namespace bingo {

class BnGachaClient;

// Knows what lies on the wheel in each of its layouts, and claims the prize of a spin. It shows nothing.
class BingoGachaManager {
  public:
    explicit BingoGachaManager(BnGachaClient& client) : _client(client) {}

    void Init(const List<BnGachaItemDto>& gachaItems);  // in place of those before

    // Null when there is none. The place of a row in its list is its section.
    const List<BnGachaItemDto>* GetGachaItemList(std::int32_t wheelLayoutIndex) const;
    const BnGachaItemDto* GetGachaItem(std::int32_t wheelLayoutIndex, std::int32_t targetSection) const;

    // Price and prize are in the inventory when `onSuccess` hears of them. It hears of a refusal too, whose
    // ticket is false. The callbacks may be empty.
    Ticket GetGachaReward(TicketSet& ticketSet, std::int64_t characterId, std::int64_t spinCostTx,
                          std::int32_t wheelLayoutIndex,
                          std::function<void(const BnGachaRewardResponse&)> onSuccess,
                          std::function<void(ApplicationCode)> onFailure);

  private:
    BnGachaClient& _client;
    BnGachaTools::Layouts _layouts;
};

}  // namespace bingo
