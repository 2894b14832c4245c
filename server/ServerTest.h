#pragma once
#include <gmock/gmock.h>

#include "online/records/Account.h"
#include "online/records/BnStart.h"
#include "server/AllServices.h"

namespace bingo {

// Items of the shipped content, for `using namespace ShippedItems;`.
namespace ShippedItems {
constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY, Treats = BnItemDefId::TREATS;
constexpr std::int64_t Panda = 3000, Badger = 3001, Mouse = 3002, Frog = 3003, Rabbit = 3004, Hedgehog = 3005,
                       Squirrel = 3006;
constexpr std::int64_t BambooShoot = 4000, PaperKite = 4001;  // of the panda
constexpr std::int64_t Blanket = 4002, Lamp = 4003;           // of the badger
constexpr std::int64_t StarsOf(std::int64_t roomId) {
    return BnItemDefIdOffset::STAR_OFFSET + roomId;
}
}  // namespace ShippedItems

// A test of the services. They run in memory unless the options name a file. Ask sends them requests of a new
// player:
//
//     EXPECT_EQ(Ask(BnSyncRequest()).BnUser->level, 0);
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
    // Reports treats that were found in matches, and returns how many of them count.
    int FindTreats(int count) {
        const int before = Owned(BnItemDefId::TREATS);
        Ask(BnApplyItemInstanceDeltaRequest{{{.ItemDefId = BnItemDefId::TREATS, .Quantity = count}}});
        return Owned(BnItemDefId::TREATS) - before;
    }

    Clock Time;
    std::shared_ptr<ServerContent> Content = std::make_shared<ServerContent>(*ServerContent::Shipped());
    Services Server;
    Caller Player;
};

}  // namespace bingo
