#pragma once
#include "online/records/BnStaticData.h"
#include "player/PlayerTest.h"

namespace bingo {

// Five characters, all lost. 3000 has a passive power play and 3004 has none.
class CharactersTest : public PlayerTest {
  protected:
    using Ids = std::vector<std::int64_t>;

    CharactersTest() {
        const auto data = std::make_shared<BnStaticDataDto>();
        data->bnPowerPlay = {
            {.id = 5, .characterId = 3000, .isPassive = true}, {6, 3001}, {7, 3002}, {8, 3003}};
        Data->Update(data);

        StartItemTxSystemResponse items{.itemDefTags = {{BnItemDefTag::Character}},
                                        .itemTxs = {{3001}, {.id = 10005, .itemDef_id = 4005}},
                                        .itemTx_itemTxTags = {{10005, BnItemTxTag::CollectionPurchase}}};
        for (const std::int64_t id : {3000, 3001, 3002, 3003, 3004}) {
            items.itemDefs.push_back({id});
            items.itemDef_itemDefTags.push_back({id, BnItemDefTag::Character});
        }
        for (const auto& [id, change] : {std::pair(13, 20), {3001, 0}, {3999, 0}, {4005, -1}, {4000, -1}})
            items.itemTxParams.push_back(
                {.itemTx_id = 3001, .in_ItemDef_id = id, .outChangeQuantity = change});
        Items().CacheItemTxData(items);
    }

    void Rescue(const Ids& characterIds) {
        for (const std::int64_t id : characterIds)
            Own(id, 1, 1);
    }
};

}  // namespace bingo
