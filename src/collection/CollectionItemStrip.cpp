#include "collection/CollectionItemStrip.h"

#include <algorithm>

#include "app/BingoService.h"
#include "app/assets/SceneObjectPool.h"
#include "collection/rescue/PopupCollectionItem.h"
#include "platform/widgets/Controls.h"
#include "platform/widgets/Layout.h"
#include "player/CollectionItems.h"

namespace bingo {

FIELDS(CollectionItemStrip, OpensItems)

void CollectionItemStrip::Show(std::int64_t characterId) {
    BingoService::Pool->SafeSetObjectClones(
        _tiles, "CollectionItem", CollectionItemMax, Object(), [this](int, CollectionItemDisplay& tile) {
            Button& button = *tile.Object().Find<Button>();
            button.IsTouchable = OpensItems;
            button.Click.Add({this, &CollectionItemStrip::OnCollectionItemClicked});
        });
    Object().Find<Grid>()->Reposition();

    const auto* const items = BingoService::CollectionItems->GetCollectionItemsForCharacter(characterId);
    _items = items ? *items : CollectionItems::Ids();
    for (std::size_t i = 0; i < _tiles.size(); ++i) {
        i < _items.size() ? _tiles[i]->Init(_items[i]) : _tiles[i]->Deinit();
        _tiles[i]->ResetAnim(false);
    }
}

CollectionItemDisplay* CollectionItemStrip::FindTile(std::int64_t itemDefId) const {
    const auto tile = std::ranges::find_if(_tiles, [&](auto& each) { return each->ItemDefId == itemDefId; });
    return tile != _tiles.end() ? tile->Get() : nullptr;
}

void CollectionItemStrip::UpdateItemCount(std::int64_t itemDefId) {
    if (CollectionItemDisplay* const tile = FindTile(itemDefId)) {
        tile->PlayAnim();
        tile->UpdateQuantity();
    }
}

void CollectionItemStrip::OnCollectionItemClicked() {
    BrowseCollectionItem(Button::Clicked()->Object().Find<CollectionItemDisplay>()->ItemDefId);
}

}  // namespace bingo
