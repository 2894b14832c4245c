#pragma once
#include "online/records/ItemTx.h"

namespace bingo {

// The keys of the saved tables.
struct ItemTxClientCacheKeys {
    static constexpr auto ITEMDEF = "ItemDef";
    static constexpr auto ITEMDEFTAG = "ItemDefTag";
    static constexpr auto ITEMDEF_ITEMDEFTAG = "ItemDef_itemDefTag";
    static constexpr auto ITEMSLOT = "ItemSlot";  // reserved: slots aren't saved
    static constexpr auto ITEMTX = "ItemTx";
    static constexpr auto ITEMTXTAG = "ItemTxTag";
    static constexpr auto ITEMTX_ITEMTXTAG = "ItemTx_itemTxTag";
    static constexpr auto ITEMTXPARAM = "ItemTxParam";
    static constexpr auto ITEMINSTANCE = "ItemInstance";
};

// All item definitions, and the transactions that change items. Filled by the ItemTxClient.
struct ItemTxCache {
    struct ItemDef : ItemDefDto {
        List<ItemDef_itemDefTagDto> tags;
    };
    struct ItemTx : ItemTxDto {
        List<ItemTx_itemTxTagDto> tags;
        List<ItemTxParamDto> parms;
        List<ItemDefDto> itemDefs;  // always empty: a Selection has the definitions
    };
    // Selected transactions, and the item definition of each that has one.
    struct Selection {
        std::vector<const ItemTx*> itemTxs;
        std::vector<const ItemDef*> itemDefs;
    };

    explicit ItemTxCache(const StartItemTxSystemResponse& start);
    ItemTxCache(const ItemTxCache&) = delete;  // the maps point into the lists

    // Replaces the tags and parms in itemDefs and itemTxs, but not the lists of rows. An absent table changes
    // nothing.
    void Link(const StartItemTxSystemResponse& start);

    std::vector<ItemDef> itemDefs;
    XDictionary<std::int64_t, const ItemDef*> itemDefsByIdMap;
    XDictionary<std::string, const ItemDef*> itemDefsByNameMap;
    std::vector<ItemDefTagDto> itemDefTags;
    std::vector<ItemDef_itemDefTagDto> itemDef_itemDefTags;
    XDictionary<std::int64_t, List<ItemDef_itemDefTagDto>> tagsToItemDefMap;  // by itemDef_id

    std::vector<ItemTx> itemTxs;
    std::vector<ItemTxTagDto> itemTxTags;
    XDictionary<std::int64_t, ItemTxTagDto> itemTxTagsDict;
    std::vector<ItemTx_itemTxTagDto> itemTx_itemTxTags;
    std::vector<ItemTxParamDto> itemTxParams;
};

}  // namespace bingo
