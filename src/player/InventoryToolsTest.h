#pragma once
#include "app/BingoService.h"
#include "online/clients/ItemTxClient.h"
#include "online/clients/StaticData.h"
#include "online/request/RequestFactory.h"
#include "platform/system/WebTest.h"
#include "player/InventoryTools.h"

namespace bingo {

// BingoService::InventoryTools, with items that the test defines:
//
//     items.Client.CacheItemTxData({.itemDefs = {{.id = 13}}, .userItemInstances = {{1, 13, 50}}});
struct TestItems {
    explicit TestItems(const StaticData& data) : Tools(BingoService::InventoryTools, Client, data) {}

    Clock Time;
    RoutineRunner Async;
    WebClientTest Web;
    CallHelper Calls{Async, Web};
    RequestFactory Factory{Calls, Time, ""};
    ItemTxClient Client{Factory};
    Registered<InventoryTools> Tools;
};

}  // namespace bingo
