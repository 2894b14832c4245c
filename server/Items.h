#pragma once
#include "foundation/Clock.h"
#include "online/records/ItemTx.h"
#include "server/Database.h"

namespace bingo {

class ServerContent;

// What a change of items has done, as answers carry it. It has one instance output: popups read no other.
using TxOutput = std::shared_ptr<ItemTxResponse::TxOutputDto>;
bool Succeeded(const TxOutput& output);
TxOutput FailedOutput(ItemTxResult result);

struct ItemChange {
    std::int64_t ItemDefId = 0;
    std::int64_t Quantity = 0;  // negative: taken
    std::int64_t Level = 0;
};

// What the players own. Nothing else changes it, and each change is made whole or not at all.
//
// A gain is cut at the most that one can have of the item, and still succeeds. The output has every item that
// was named, in that order; its deltas are what really changed.
class Items {
  public:
    Items(Database& db, const Clock& clock, const ServerContent& content);

    // A transaction of the static data. The bounds of its lines must hold before each run.
    TxOutput Run(std::int64_t userId, std::int64_t itemTxId, int runCount = 1);
    // The output has what he owns of the items that it names: his game may not know yet what he has got or
    // spent on another device.
    TxOutput Refuse(std::int64_t userId, std::int64_t itemTxId, ItemTxResult result);
    // One that he is owed. When it fails, this throws, which undoes the request: nothing is used up in vain.
    TxOutput Grant(std::int64_t userId, std::int64_t itemTxId, int runCount = 1);

    // Fails for an unknown item, and when he has less than is taken.
    TxOutput Change(std::int64_t userId, const std::vector<ItemChange>& changes);
    TxOutput SetQuantity(std::int64_t userId, std::int64_t itemDefId, int quantity);

    ItemInstanceDto Get(std::int64_t userId, std::int64_t itemDefId);  // all 0 when he never had it
    List<ItemInstanceDto> GetAll(std::int64_t userId);

  private:
    class Draft;
    std::vector<ItemInstanceDto> Find(std::int64_t userId, std::int64_t firstDefId, std::int64_t lastDefId);

    Database& _db;
    const Clock& _clock;
    const ServerContent& _content;
};

}  // namespace bingo
