#pragma once
#include "online/records/Lobby.h"
#include "online/request/ServiceRequest.h"

namespace bingo {

class RequestFactory;

// Fetches the layouts of lobbies, and sets the server that each came from.
class LobbyClient {
  public:
    explicit LobbyClient(RequestFactory& factory) : _factory(factory) {}

    ServiceRequest<GetLobbiesByNameResponse> GetLobbiesByName(List<Text> names);

  private:
    RequestFactory& _factory;
};

}  // namespace bingo
