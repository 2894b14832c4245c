#include "server/Items.h"

#include <algorithm>

#include "server/ServerContent.h"

namespace bingo {

bool Succeeded(const TxOutput& output) {
    return output->txInstanceOutputs.front().result == ItemTxResult::Success;
}

TxOutput FailedOutput(ItemTxResult result) {
    const auto output = std::make_shared<ItemTxResponse::TxOutputDto>();
    output->txInstanceOutputs.push_back({.result = result});
    return output;
}

// The items of a change, as they will be after it. Nothing changes before Save.
class Items::Draft {
  public:
    Draft(Items& items, std::int64_t userId) : _items(items), _userId(userId) {}

    ItemInstanceDto& operator[](std::int64_t itemDefId) {
        const auto known = std::ranges::find(_instances, itemDefId, &ItemInstanceDto::itemDef_id);
        return known != _instances.end() ? *known : _instances.emplace_back(_items.Get(_userId, itemDefId));
    }

    ItemTxResult Apply(const ItemChange& change) {
        const ItemDefDto* const definition = _items._content.FindItem(change.ItemDefId);
        if (!definition)
            return ItemTxResult::Failure_NoItem;
        ItemInstanceDto& item = (*this)[change.ItemDefId];
        if (change.Quantity < -item.quantity || change.Level < -item.level)
            return ItemTxResult::Failure_RequirementsNotMet;
        Add(item.quantity, change.Quantity, definition->maxQuantity);
        Add(item.level, change.Level, definition->maxLevel);
        return ItemTxResult::Success;
    }

    TxOutput Save() {
        List<ItemDelta> deltas{std::vector<ItemDelta>()};
        _items._db.Transact([&] {
            for (ItemInstanceDto& item : _instances)
                if (const int delta = Save(item))
                    deltas.push_back({item.itemDef_id, item.id, delta});
        });
        const auto output = std::make_shared<ItemTxResponse::TxOutputDto>();
        output->txInstanceOutputs.push_back({.itemsChanged = _instances, .itemDeltas = deltas});
        return output;
    }

  private:
    // Limits gains to the maximum. If this was lowered later, an amount above it is kept.
    static void Add(std::int32_t& value, std::int64_t change, std::int64_t max) {
        value += std::int32_t(std::min(change, std::max<std::int64_t>(max - value, 0)));
    }

    int Save(ItemInstanceDto& item) {
        const int before = _items.Get(_userId, item.itemDef_id).quantity;
        ++item.changeNumber;
        item.lastSaved = _items._clock.UtcNow();
        item.id = *_items._db.One<std::int64_t>(
            R"(INSERT INTO items (user, item, quantity, level, changes, saved) VALUES (?1, ?2, ?3, ?4, ?5, ?6)
               ON CONFLICT DO UPDATE SET quantity = ?3, level = ?4, changes = ?5, saved = ?6 RETURNING id)",
            _userId, item.itemDef_id, item.quantity, item.level, item.changeNumber, item.lastSaved);
        return item.quantity - before;
    }

    Items& _items;
    std::int64_t _userId;
    std::vector<ItemInstanceDto> _instances;
};

Items::Items(Database& db, const Clock& clock, const ServerContent& content)
    : _db(db), _clock(clock), _content(content) {
    db.DefineTables("items", {R"(
        CREATE TABLE items (id INTEGER PRIMARY KEY, user INTEGER, item INTEGER, quantity INTEGER,
                            level INTEGER, changes INTEGER, saved INTEGER, UNIQUE (user, item)))"});
}

TxOutput Items::Run(std::int64_t userId, std::int64_t itemTxId, int runCount) {
    if (!_content.FindTransaction(itemTxId))
        return FailedOutput(ItemTxResult::Failure_ItemTxNotFound);
    const List<ItemTxParamDto> lines = _content.GetLines(itemTxId);
    if (lines.empty())
        return FailedOutput(ItemTxResult::DataError_TxItem_NoTxParamsFound);

    Draft draft(*this, userId);
    const auto holds = [&](const ItemTxParamDto& line) {
        const ItemInstanceDto& item = draft[line.in_ItemDef_id];
        return line.inMinQuantity <= item.quantity && item.quantity <= line.inMaxQuantity &&
               line.inMinLevel <= item.level && item.level <= line.inMaxLevel;
    };
    for (int run = 0; run < runCount; ++run) {
        if (!std::ranges::all_of(lines, holds))
            return Refuse(userId, itemTxId, ItemTxResult::Failure_RequirementsNotMet);
        for (const ItemTxParamDto& line : lines) {
            const auto result =
                draft.Apply({line.in_ItemDef_id, line.outChangeQuantity, line.outChangeLevel});
            if (result != ItemTxResult::Success)
                return Refuse(userId, itemTxId, result);
        }
    }
    return draft.Save();
}

TxOutput Items::Refuse(std::int64_t userId, std::int64_t itemTxId, ItemTxResult result) {
    const TxOutput output = FailedOutput(result);
    for (const ItemTxParamDto& line : _content.GetLines(itemTxId))
        if (const ItemInstanceDto item = Get(userId, line.in_ItemDef_id); item.id != 0)
            output->txInstanceOutputs.front().itemsChanged.push_back(item);
    return output;
}

TxOutput Items::Grant(std::int64_t userId, std::int64_t itemTxId, int runCount) {
    const TxOutput output = Run(userId, itemTxId, runCount);
    if (!Succeeded(output))
        throw std::runtime_error("transaction " + std::to_string(itemTxId) + " can't be paid");
    return output;
}

TxOutput Items::Change(std::int64_t userId, const std::vector<ItemChange>& changes) {
    Draft draft(*this, userId);
    for (const ItemChange& change : changes)
        if (const ItemTxResult result = draft.Apply(change); result != ItemTxResult::Success)
            return FailedOutput(result);
    return draft.Save();
}

TxOutput Items::SetQuantity(std::int64_t userId, std::int64_t itemDefId, int quantity) {
    return Change(userId, {{itemDefId, std::int64_t(quantity) - Get(userId, itemDefId).quantity}});
}

ItemInstanceDto Items::Get(std::int64_t userId, std::int64_t itemDefId) {
    const auto found = Find(userId, itemDefId, itemDefId);
    return found.empty() ? ItemInstanceDto{.itemDef_id = itemDefId, .meta = ""} : found.front();
}

List<ItemInstanceDto> Items::GetAll(std::int64_t userId) {
    return Find(userId, 0, INT64_MAX);
}

std::vector<ItemInstanceDto> Items::Find(std::int64_t userId, std::int64_t firstDefId,
                                         std::int64_t lastDefId) {
    std::vector<ItemInstanceDto> instances;
    for (const auto& [id, item, quantity, level, changes, saved] :
         _db.All<std::int64_t, std::int64_t, int, int, int, Date>(
             "SELECT id, item, quantity, level, changes, saved FROM items WHERE user = ? AND item BETWEEN ? "
             "AND ?",
             userId, firstDefId, lastDefId))
        instances.push_back({.id = id,
                             .itemDef_id = item,
                             .quantity = quantity,
                             .level = level,
                             .meta = "",
                             .changeNumber = changes,
                             .lastSaved = saved});
    return instances;
}

}  // namespace bingo
