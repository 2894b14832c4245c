#pragma once
#include <map>
#include <optional>

#include "online/records/ItemTx.h"

namespace bingo {

class BingoLocalization;
class ItemTxClient;
class StaticData;
struct ItemTxCache;

// Lookups of items, transactions and prices, in the data from the services. Anything unknown is null, absent,
// false, 0 or empty, as are all items before the start request.
class InventoryTools {
  public:
    using TxParams = std::vector<ItemTxParamDto>;
    using TxOutput = ItemTxResponse::TxOutputDto;

    InventoryTools(ItemTxClient& client, const StaticData& data) : _client(client), _data(data) {}

    // Items
    const ItemTxCache* GetTxCache() const;
    const ItemDefDto* GetItemDef(std::int64_t itemDefId) const;
    bool HasItemDefTag(std::int64_t itemDefId, std::int64_t tagId) const;  // a BnItemDefTag
    std::vector<ItemDefDto> GetAllItemDefsWithTag(std::int64_t tagId) const;

    // What the player holds. Don't keep an instance: the next response from the services may remove it.
    ItemInstanceDto* GetItemInstance(std::int64_t itemDefId) const;
    int GetLevel(std::int64_t itemDefId) const;
    // Adds an empty instance. Returns null if the player has one already, or the item doesn't exist.
    ItemInstanceDto* AddItemInstance(std::int64_t itemDefId);

    // Transactions. A line with a positive change is "earned", with a negative one "used".
    const ItemTxDto* GetItemTxDto(std::int64_t itemTxId) const;
    std::vector<ItemTxDto> GetAllItemTxWithTag(std::int64_t tagId) const;  // a BnItemTxTag
    bool TxHasTag(std::int64_t itemTxId, std::string_view tagName) const;
    TxParams GetTxParamsByTxId(std::int64_t itemTxId) const;
    TxParams GetListOfEarnedTxParamsByTxId(std::int64_t itemTxId) const;
    TxParams GetListOfUsedTxParamsByTxId(std::int64_t itemTxId) const;
    std::optional<ItemTxParamDto> GetEarnedItemTxParamByTxId(std::int64_t itemTxId) const;  // the first
    std::optional<ItemTxParamDto> GetUsedItemTxParamByTxId(std::int64_t itemTxId) const;
    std::map<std::int64_t, int> GetTxItemsWithBalance(std::int64_t itemTxId) const;  // the change, by item
    static int ExtractSpentQuantity(const ItemTxParamDto& line) { return std::abs(line.outChangeQuantity); }
    bool IsItemTxConstraintSatisfied(std::int64_t itemTxId) const;  // the player is within all its bounds

    // Return the price of a match with the given number of cards, as a line with a negative change. `ab`
    // names a segment of players, which may have its own price.
    std::optional<ItemTxParamDto> GetMatchCostFromTxProgram(std::int64_t roomId, int cardNumber,
                                                            const Text& ab = "") const;
    std::optional<ItemTxParamDto> GetMatchCostFromItemTx(std::int64_t chapterId, int cardNumber) const;
    bool HasMatchEntryFunds(std::int64_t roomId, int cardNumber) const;

    // Gifts
    std::int64_t GetGiftDefIdForItemDef(std::int64_t itemDefId) const;  // the first that gives it
    std::optional<ItemTxParamDto> GetTxParamsForGiftDefId(std::int64_t giftDefId) const;  // what it gives

    // Stars
    static std::int64_t GetStarItemDefId(std::int64_t roomId);  // counts the stars earned in the room
    std::int64_t GetFirstIncompleteRoomId() const;  // up to GetProgress() + 1; 0 if all have three stars

    // Describes what a transaction gave: "Diamonds x5", a line each.
    std::string GetRedeemItemDescription(const BingoLocalization& localization, const TxOutput* output) const;
    static std::map<std::int64_t, std::int64_t> GetItemMapFromDeltas(const TxOutput* output);  // summed

  private:
    ItemTxClient& _client;
    const StaticData& _data;
};

// Returns the first output of a successful transaction; null if it failed.
const InventoryTools::TxOutput::TxInstanceOutputDto* GetSuccessfulItemTxOutput(
    const InventoryTools::TxOutput* txOutput);

}  // namespace bingo
