#pragma once
#include "online/records/BnGacha.h"
#include "player/TicketSet.h"

namespace bingo {

class BnGachaClient;

// The prizes on the wheel in each of its layouts, and the request for a spin. Shows nothing.
class BingoGachaManager {
  public:
    explicit BingoGachaManager(BnGachaClient& client) : _client(client) {}

    void Init(const List<BnGachaItemDto>& gachaItems);  // replaces the earlier ones

    // Both may return null. A row's index in its list is its section on the wheel.
    const List<BnGachaItemDto>* GetGachaItemList(std::int32_t wheelLayoutIndex) const;
    const BnGachaItemDto* GetGachaItem(std::int32_t wheelLayoutIndex, std::int32_t targetSection) const;

    // When `onSuccess` is called, the inventory already includes price and prize. A refusal calls it too, but
    // gives a false ticket. The callbacks may be empty.
    Ticket GetGachaReward(TicketSet& ticketSet, std::int64_t characterId, std::int64_t spinCostTx,
                          std::int32_t wheelLayoutIndex,
                          std::function<void(const BnGachaRewardResponse&)> onSuccess,
                          std::function<void(ApplicationCode)> onFailure);

  private:
    BnGachaClient& _client;
    BnGachaTools::Layouts _layouts;
};

}  // namespace bingo
