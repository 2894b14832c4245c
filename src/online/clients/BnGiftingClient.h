#pragma once
#include "online/clients/ItemServiceClient.h"
#include "online/records/BnGifting.h"

namespace bingo {

// Gifts from the player's own collection.
class BnGiftingClient : public ItemServiceClient {
  public:
    using ItemServiceClient::ItemServiceClient;

    ServiceRequest<BnGiftCollectionItemResponse> SendFromInventory(const List<SendGiftDto>& sendGifts);
};

}  // namespace bingo
