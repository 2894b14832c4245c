#include "online/clients/ItemTxCache.h"

namespace bingo {
namespace {

template <class Row>
using Groups = XDictionary<std::int64_t, List<Row>>;

template <class Row>
Groups<Row> GroupBy(const List<Row>& rows, std::int64_t Row::* key) {
    Groups<Row> groups;
    for (const Row& row : rows)
        groups[row.*key].push_back(row);
    return groups;
}

// Assigns each owner the group with its id, or an absent list.
template <class Owner, class Row>
void AssignGroups(const Groups<Row>& groups, std::vector<Owner>& owners, List<Row> Owner::* rows) {
    for (Owner& owner : owners) {
        const List<Row>* const group = groups.Find(owner.id);
        owner.*rows = group ? *group : List<Row>();
    }
}

}  // namespace

ItemTxCache::ItemTxCache(const StartItemTxSystemResponse& start)
    : itemDefTags(start.itemDefTags),
      itemDef_itemDefTags(start.itemDef_itemDefTags),
      itemTxTags(start.itemTxTags),
      itemTx_itemTxTags(start.itemTx_itemTxTags),
      itemTxParams(start.itemTxParams) {
    itemDefs.reserve(start.itemDefs.size());
    for (const ItemDefDto& itemDef : start.itemDefs)
        itemDefs.push_back({itemDef});
    for (const ItemDef& itemDef : itemDefs) {
        itemDefsByIdMap[itemDef.id] = &itemDef;
        itemDefsByNameMap[itemDef.name] = &itemDef;
    }

    itemTxs.reserve(start.itemTxs.size());
    for (const ItemTxDto& itemTx : start.itemTxs)
        itemTxs.push_back({itemTx});
    for (const ItemTxTagDto& tag : itemTxTags)
        itemTxTagsDict[tag.id] = tag;
}

void ItemTxCache::Link(const StartItemTxSystemResponse& start) {
    if (!start.itemTxParams.IsAbsent())
        AssignGroups(GroupBy(start.itemTxParams, &ItemTxParamDto::itemTx_id), itemTxs, &ItemTx::parms);
    if (!start.itemTx_itemTxTags.IsAbsent())
        AssignGroups(GroupBy(start.itemTx_itemTxTags, &ItemTx_itemTxTagDto::itemTx_id), itemTxs,
                     &ItemTx::tags);
    if (!start.itemDef_itemDefTags.IsAbsent()) {
        tagsToItemDefMap = GroupBy(start.itemDef_itemDefTags, &ItemDef_itemDefTagDto::itemDef_id);
        AssignGroups(tagsToItemDefMap, itemDefs, &ItemDef::tags);
    }
}

}  // namespace bingo
