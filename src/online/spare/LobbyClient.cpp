#include "online/spare/LobbyClient.h"

#include "online/request/RequestFactory.h"

namespace bingo {

ServiceRequest<GetLobbiesByNameResponse> LobbyClient::GetLobbiesByName(List<Text> names) {
    return _factory.Call(GetLobbiesByNameRequest{names})
        .WithSuccessHandler([&factory = _factory](const GetLobbiesByNameResponse& response) {
            for (const auto& lobby : response.lobbies.Values())
                if (lobby)
                    lobby->SetServerRootUrl(factory.ServerRootUrl);
        });
}

}  // namespace bingo
