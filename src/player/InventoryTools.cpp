#include "player/InventoryTools.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "online/clients/ItemTxClient.h"
#include "online/clients/StaticData.h"
#include "online/records/BnTxProgramParser.h"
#include "online/records/Gifting.h"
#include "player/IBingoInventory.h"
#include "player/User.h"

namespace bingo {
namespace {

std::optional<ItemTxParamDto> First(const InventoryTools::TxParams& lines) {
    return lines.empty() ? std::nullopt : std::optional(lines.front());
}

const ItemTxCache::ItemTx* FindTransaction(const ItemTxCache* cache, std::int64_t itemTxId) {
    return cache ? FindBy(cache->itemTxs, &ItemTxDto::id, itemTxId) : nullptr;
}

}  // namespace

// --- Items ---

const ItemTxCache* InventoryTools::GetTxCache() const {
    return _client.GetItemTxs();
}

const ItemDefDto* InventoryTools::GetItemDef(std::int64_t itemDefId) const {
    return _client.GetItemDef(itemDefId);
}

bool InventoryTools::HasItemDefTag(std::int64_t itemDefId, std::int64_t tagId) const {
    return _client.HasItemDefTagId(itemDefId, tagId);
}

std::vector<ItemDefDto> InventoryTools::GetAllItemDefsWithTag(std::int64_t tagId) const {
    const ItemTxCache* const cache = GetTxCache();
    if (!cache || !std::ranges::count(cache->itemDefTags, tagId, &ItemDefTagDto::id))
        return {};
    std::vector<ItemDefDto> definitions;
    for (const ItemDef_itemDefTagDto& link : cache->itemDef_itemDefTags)
        if (const ItemDefDto* definition =
                link.itemDefTag_id == tagId ? GetItemDef(link.itemDef_id) : nullptr)
            definitions.push_back(*definition);
    return definitions;
}

ItemInstanceDto* InventoryTools::GetItemInstance(std::int64_t itemDefId) const {
    return _client.GetFirstItemInstanceFromItemDefId(itemDefId);
}

int InventoryTools::GetLevel(std::int64_t itemDefId) const {
    const ItemInstanceDto* const item = GetItemInstance(itemDefId);
    return item ? item->level : 0;
}

ItemInstanceDto* InventoryTools::AddItemInstance(std::int64_t itemDefId) {
    const ItemDefDto* const definition = GetItemDef(itemDefId);
    if (!definition || GetItemInstance(itemDefId))
        return nullptr;
    return &_client.AddLocalItemInstance({.id = -1,
                                          .itemDef_id = itemDefId,
                                          .maxQuantity = definition->maxQuantity,
                                          .itemSlotSequence = -1,
                                          .changeNumber = 1});
}

// --- Transactions ---

const ItemTxDto* InventoryTools::GetItemTxDto(std::int64_t itemTxId) const {
    return FindTransaction(GetTxCache(), itemTxId);
}

std::vector<ItemTxDto> InventoryTools::GetAllItemTxWithTag(std::int64_t tagId) const {
    std::vector<ItemTxDto> transactions;
    for (const ItemTxDto* transaction : _client.GetItemTxsByItemTxTag(tagId).itemTxs)
        transactions.push_back(*transaction);
    return transactions;
}

bool InventoryTools::TxHasTag(std::int64_t itemTxId, std::string_view tagName) const {
    const ItemTxCache::ItemTx* const transaction = FindTransaction(GetTxCache(), itemTxId);
    return transaction && std::ranges::any_of(transaction->tags, [&](const ItemTx_itemTxTagDto& link) {
               const ItemTxTagDto* const tag = GetTxCache()->itemTxTagsDict.Find(link.itemTxTag_id);
               return tag && std::string_view(tag->name) == tagName;
           });
}

InventoryTools::TxParams InventoryTools::GetTxParamsByTxId(std::int64_t itemTxId) const {
    TxParams lines = _client.GetItemTxParamsFromItemTxId(itemTxId);
    for (ItemTxParamDto& line : lines)  // costs are negated, which the lowest number can't be
        line.outChangeQuantity = std::max(line.outChangeQuantity, -INT32_MAX);
    return lines;
}

InventoryTools::TxParams InventoryTools::GetListOfEarnedTxParamsByTxId(std::int64_t itemTxId) const {
    TxParams lines = GetTxParamsByTxId(itemTxId);
    std::erase_if(lines, [](const ItemTxParamDto& line) { return line.outChangeQuantity <= 0; });
    return lines;
}

InventoryTools::TxParams InventoryTools::GetListOfUsedTxParamsByTxId(std::int64_t itemTxId) const {
    TxParams lines = GetTxParamsByTxId(itemTxId);
    std::erase_if(lines, [](const ItemTxParamDto& line) { return line.outChangeQuantity >= 0; });
    return lines;
}

std::optional<ItemTxParamDto> InventoryTools::GetEarnedItemTxParamByTxId(std::int64_t itemTxId) const {
    return First(GetListOfEarnedTxParamsByTxId(itemTxId));
}

std::optional<ItemTxParamDto> InventoryTools::GetUsedItemTxParamByTxId(std::int64_t itemTxId) const {
    return First(GetListOfUsedTxParamsByTxId(itemTxId));
}

std::map<std::int64_t, int> InventoryTools::GetTxItemsWithBalance(std::int64_t itemTxId) const {
    std::map<std::int64_t, int> changes;
    for (const ItemTxParamDto& line : GetTxParamsByTxId(itemTxId))
        changes[line.in_ItemDef_id] = line.outChangeQuantity;
    return changes;
}

bool InventoryTools::IsItemTxConstraintSatisfied(std::int64_t itemTxId) const {
    const auto isWithinBounds = [this](const ItemTxParamDto& line) {
        const ItemInstanceDto* const item = GetItemInstance(line.in_ItemDef_id);
        const int quantity = item ? item->quantity : 0;
        const int level = item ? item->level : 0;
        return quantity >= line.inMinQuantity && quantity <= line.inMaxQuantity && level >= line.inMinLevel &&
               level <= line.inMaxLevel;
    };
    return GetItemTxDto(itemTxId) && std::ranges::all_of(GetTxParamsByTxId(itemTxId), isWithinBounds);
}

// --- Rooms ---

std::optional<ItemTxParamDto> InventoryTools::GetMatchCostFromTxProgram(std::int64_t roomId, int cardNumber,
                                                                        const Text& ab) const {
    const std::vector<BnRoomCostDto> costs = _data.GetRoomCostsByRoomId(roomId);
    const auto isOf = [](const Text& segment) {
        return [&](const BnRoomCostDto& cost) { return !cost.ab.IsAbsent() && cost.ab == segment; };
    };
    const Text everyone = "";
    const Text& segment = std::ranges::any_of(costs, isOf(ab)) ? ab : everyone;

    const auto cost = std::ranges::find_if(costs, [&](const BnRoomCostDto& candidate) {
        return candidate.cardNumber == cardNumber && isOf(segment)(candidate);
    });
    return cost != costs.end() ? First(BnTxProgramParser::Parse(cost->txProgram)) : std::nullopt;
}

std::optional<ItemTxParamDto> InventoryTools::GetMatchCostFromItemTx(std::int64_t chapterId,
                                                                     int cardNumber) const {
    return GetUsedItemTxParamByTxId(BnItemTxIdOffset::MatchCostOffset + chapterId * 100 + cardNumber);
}

bool InventoryTools::HasMatchEntryFunds(std::int64_t roomId, int cardNumber) const {
    const auto cost = GetMatchCostFromTxProgram(roomId, cardNumber);
    return cost && BingoService::Inventory->HasQuantity(cost->in_ItemDef_id, -cost->outChangeQuantity);
}

// --- Gifts ---

std::int64_t InventoryTools::GetGiftDefIdForItemDef(std::int64_t itemDefId) const {
    for (const GiftDefDto& giftDef : _data.GetGiftDefs())
        if (giftDef.itemDef_id == itemDefId)
            return giftDef.id;
    return 0;
}

std::optional<ItemTxParamDto> InventoryTools::GetTxParamsForGiftDefId(std::int64_t giftDefId) const {
    for (const GiftDefDto& giftDef : _data.GetGiftDefs())
        if (giftDef.id == giftDefId && giftDef.onReceiptRecipient_itemTx_id)
            return GetEarnedItemTxParamByTxId(*giftDef.onReceiptRecipient_itemTx_id);
    return std::nullopt;
}

std::int64_t InventoryTools::GetStarItemDefId(std::int64_t roomId) {
    return BnItemDefIdOffset::STAR_OFFSET + std::min<std::int64_t>(roomId, INT32_MAX);  // roomId may be huge
}

std::int64_t InventoryTools::GetFirstIncompleteRoomId() const {
    constexpr int AllStars = 3;
    for (std::int64_t roomId = 1; roomId <= BingoService::User->GetProgress() + 1; ++roomId)
        if (!BingoService::Inventory->HasQuantity(GetStarItemDefId(roomId), AllStars))
            return roomId;
    return 0;
}

// --- What a transaction gave ---

std::string InventoryTools::GetRedeemItemDescription(const BingoLocalization& localization,
                                                     const TxOutput* output) const {
    const auto* const first = GetSuccessfulItemTxOutput(output);
    if (!first)
        return "";
    std::string text;
    for (const ItemDelta& delta : first->itemDeltas)
        if (const ItemDefDto* item = GetItemDef(delta.itemDef_id); item && delta.quantityDelta >= 0)
            text += fmt::format("{}{} x{}", text.empty() ? "" : "\n",
                                UppercaseFirst(localization.Get(item->name), true), delta.quantityDelta);
    return text;
}

std::map<std::int64_t, std::int64_t> InventoryTools::GetItemMapFromDeltas(const TxOutput* output) {
    std::map<std::int64_t, std::int64_t> sums;
    if (!output)
        return sums;
    for (const auto& instanceOutput : output->txInstanceOutputs)
        for (const ItemDelta& delta : instanceOutput.itemDeltas)
            sums[delta.itemDef_id] += delta.quantityDelta;
    return sums;
}

const InventoryTools::TxOutput::TxInstanceOutputDto* GetSuccessfulItemTxOutput(
    const InventoryTools::TxOutput* txOutput) {
    if (!txOutput || txOutput->txInstanceOutputs.empty())
        return nullptr;
    const auto& first = txOutput->txInstanceOutputs.front();
    return first.result == ItemTxResult::Success ? &first : nullptr;
}

}  // namespace bingo
