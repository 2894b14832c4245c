#pragma once
#include <map>
#include <optional>

#include "online/records/ItemTx.h"

namespace bingo {

class BingoLocalization;
class ItemTxClient;
class StaticData;
struct ItemTxCache;

// Answers questions about items, transactions and prices, from what the services last said. What is unknown
// is null, none, false, 0 or empty, and so is everything before the start call.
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

    // What the player holds of them. Keep no instance: the next answer of the services may take it away.
    ItemInstanceDto* GetItemInstance(std::int64_t itemDefId) const;
    int GetLevel(std::int64_t itemDefId) const;
    ItemInstanceDto* AddItemInstance(std::int64_t itemDefId);  // an empty one; null when he has one

    // Transactions. A line that changes a quantity upwards is earned, downwards used.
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

    // What a match in that room takes for so many cards: a line with a negative change. Players of a segment
    // may have prices of their own.
    std::optional<ItemTxParamDto> GetMatchCostFromTxProgram(std::int64_t roomId, int cardNumber,
                                                            const Text& ab = "") const;
    std::optional<ItemTxParamDto> GetMatchCostFromItemTx(std::int64_t chapterId, int cardNumber) const;
    bool HasMatchEntryFunds(std::int64_t roomId, int cardNumber) const;

    // Gifts
    std::int64_t GetGiftDefIdForItemDef(std::int64_t itemDefId) const;  // the first that gives it
    std::optional<ItemTxParamDto> GetTxParamsForGiftDefId(std::int64_t giftDefId) const;  // what it brings

    // Stars
    static std::int64_t GetStarItemDefId(std::int64_t roomId);  // that counts the stars earned there
    std::int64_t GetFirstIncompleteRoomId() const;              // of the open rooms; 0: all have three

    // What a transaction gave, for the player to read: "Diamonds x5", a line each.
    std::string GetRedeemItemDescription(const BingoLocalization& localization, const TxOutput* output) const;
    static std::map<std::int64_t, std::int64_t> GetItemMapFromDeltas(const TxOutput* output);  // summed

  private:
    ItemTxClient& _client;
    const StaticData& _data;
};

// The first output of a transaction that went through; null when it has none.
const InventoryTools::TxOutput::TxInstanceOutputDto* GetSuccessfulItemTxOutput(
    const InventoryTools::TxOutput* txOutput);

}  // namespace bingo
