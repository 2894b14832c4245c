#pragma once
#include "ui/CollectionItemDisplay.h"

namespace bingo {

// Six tiles for the items that a character's rescue needs, laid out by the Grid on the same object. Tiles
// without an item stay empty.
//
//     <Object Name="Items" With="Grid CollectionItemStrip" Cell="124,124" Pivot="Center" Scale="0.9"/>
class CollectionItemStrip : public Component {
  public:
    static constexpr int CollectionItemMax = 6;

    bool OpensItems = true;  // a tap on a tile shows the item's popup

    void Show(std::int64_t characterId);
    CollectionItemDisplay* FindTile(std::int64_t itemDefId) const;  // null unless the character needs it
    void UpdateItemCount(std::int64_t itemDefId);  // call it when an item arrives; its tile swells

  private:
    void OnCollectionItemClicked();

    std::vector<Ref<CollectionItemDisplay>> _tiles;
    std::vector<std::int64_t> _items;
};

}  // namespace bingo
