#pragma once
#include "foundation/Clock.h"
#include "online/records/ItemTx.h"
#include "server/Database.h"

namespace bingo {

class ServerContent;

// The result of a change of items, as sent to the game. From Items, it always has one instance output.
using TxOutput = std::shared_ptr<ItemTxResponse::TxOutputDto>;
bool Succeeded(const TxOutput& output);
TxOutput FailedOutput(ItemTxResult result);

struct ItemChange {
    std::int64_t ItemDefId = 0;
    std::int64_t Quantity = 0;  // negative to take
    std::int64_t Level = 0;
};

// The players' items. Only this class changes them, and each change is made whole or not at all.
//
// A gain beyond an item's maximum is cut, and still succeeds. On success the output lists every item of the
// change, in order; its deltas are the real changes of quantity.
class Items {
  public:
    Items(Database& db, const Clock& clock, const ServerContent& content);

    // Runs a transaction of the static data. Before each run, the player's items must be within the minimum
    // and maximum of every line.
    TxOutput Run(std::int64_t userId, std::int64_t itemTxId, int runCount = 1);
    // Refuses a transaction. The output has what the player owns of its items, which may have changed on
    // another device.
    TxOutput Refuse(std::int64_t userId, std::int64_t itemTxId, ItemTxResult result);
    // Runs a transaction that is owed to the player. Throws if it fails, so that the purchase, advert or
    // prize that it pays for isn't used up.
    TxOutput Grant(std::int64_t userId, std::int64_t itemTxId, int runCount = 1);

    // Fails for an unknown item, or if more is taken than is owned.
    TxOutput Change(std::int64_t userId, const std::vector<ItemChange>& changes);
    TxOutput SetQuantity(std::int64_t userId, std::int64_t itemDefId, int quantity);

    ItemInstanceDto Get(std::int64_t userId, std::int64_t itemDefId);  // id and quantity 0 if never owned
    List<ItemInstanceDto> GetAll(std::int64_t userId);

  private:
    class Draft;
    std::vector<ItemInstanceDto> Find(std::int64_t userId, std::int64_t firstDefId, std::int64_t lastDefId);

    Database& _db;
    const Clock& _clock;
    const ServerContent& _content;
};

}  // namespace bingo
