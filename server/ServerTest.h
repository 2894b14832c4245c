#pragma once
#include <gmock/gmock.h>

#include "online/records/Account.h"
#include "server/AllServices.h"

namespace bingo {

// All services in memory, and a new player: `Ask(BnSyncRequest()).BnUser->level`
class ServerTest : public testing::Test {
  protected:
    explicit ServerTest(ServerOptions options = {})
        : Server("test-secret", Time, std::move(options), Content) {
        AddAllServices(Server);
        Player = NewPlayer();
    }

    Caller NewPlayer() {
        const LoginResponse login = Server.Ask(CreateUserRequest());
        return {login.user->zarnUserId, login.sessionToken};
    }
    auto Ask(const auto& request) { return Server.Ask(request, Player); }
    int Owned(std::int64_t itemDefId) { return Server.Items.Get(Player.Id, itemDefId).quantity; }

    Clock Time;
    std::shared_ptr<ServerContent> Content = std::make_shared<ServerContent>(*ServerContent::Shipped());
    Services Server;
    Caller Player;
};

}  // namespace bingo
