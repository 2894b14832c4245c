#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnGifting.h"

namespace bingo {

// Gives collection items to friends, and asks friends for some.
class BnGiftingClient : public ItemServiceClient {
  public:
    using ItemServiceClient::ItemServiceClient;

    ServiceRequest<BnGiftCollectionItemResponse> SendFromInventory(const List<SendGiftDto>& sendGifts);
};

}  // namespace bingo
