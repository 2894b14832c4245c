#pragma once
#include "app/BingoService.h"
#include "app/EventBus.h"
#include "app/settings/DeviceInfo.h"
#include "app/settings/ServiceConfig.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "online/clients/ItemTxClient.h"
#include "online/clients/StaticData.h"
#include "online/request/RequestTest.h"
#include "platform/system/CredentialStore.h"
#include "player/BingoInventory.h"
#include "player/BingoOnlineManager.h"
#include "player/CharacterTeam.h"
#include "player/ClientManager.h"
#include "player/CollectionItems.h"
#include "player/InventoryTools.h"
#include "player/User.h"

namespace bingo {

// The player's services. The test responds in place of the server.
class PlayerTest : public RequestTest {
  protected:
    PlayerTest() {
        Config->Init();
        Online->Init();
    }

    ItemTxClient& Items() { return *Online->Client.ItemTxClient; }
    void Own(std::int64_t itemDefId, int quantity, int level = 0) {  // as if received from the services
        Items().UpdateUserItemInstanceCache(
            {{.id = itemDefId, .itemDef_id = itemDefId, .quantity = quantity, .level = level}});
    }

    ThrowAwayFolder Folder;
    Device ThisDevice;
    Registered<BingoPreferences> Preferences{BingoService::Preferences};
    CredentialStore Credentials;
    DeviceInfoId DeviceId{ThisDevice, *Preferences};
    LumoSocial Social;
    Registered<ServiceConfig> Config{
        BingoService::Config, "key,client\nversion.Code,8\nclient.ServerUrl,https://services.example\n", ""};
    Registered<EventBus> Bus{BingoService::EventBus};
    Registered<StaticData> Data{BingoService::Data};
    Registered<BingoOnlineManager> Online{BingoService::Online, Calls,        Time, DeviceId,
                                          Credentials,          Folder.Path()};
    Registered<ClientManager> Accounts{BingoService::ClientManager, Social, Online->Client, *Preferences,
                                       Credentials};
    Registered<User> Player{BingoService::User, *Accounts};
    Registered<InventoryTools> Tools{BingoService::InventoryTools, Items(), *Data};
    Registered<BingoInventory, IBingoInventory> Inventory{BingoService::Inventory, *Tools, *Bus};
    Registered<CollectionItems> Characters{BingoService::CollectionItems, *Inventory, *Tools, *Data};
    Registered<CharacterTeam> Team{BingoService::CharacterTeam, *Inventory, *Characters, *Preferences};
};

}  // namespace bingo
