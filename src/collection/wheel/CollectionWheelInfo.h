#pragma once
#include "collection/CollectionItemStrip.h"
#include "ui/CharacterAvatar.h"

namespace bingo {

// Stands beside the wheel, in both of its windows: the character, and the things that he misses.
class CollectionWheelInfo : public Component {
  public:
    Ref<bingo::CharacterAvatar> CharacterAvatar;
    Ref<Label> CharacterNameLabel, CharacterBreedLabel, CharacterCollectionItemTitle;
    Ref<CollectionItemStrip> CollectionItemsGrid;
    bool FacesLeft = false;
    bool IsSelectable = true;
    Event<std::int64_t> Selected;  // a tap on the character, once the player has the collection

    void Init(std::int64_t characterItemDefId);
    void ShowCharacter(std::int64_t characterItemDefId);  // leaves the items as they are
    void UpdateItemCount(std::int64_t itemDefId) { CollectionItemsGrid->UpdateItemCount(itemDefId); }

  private:
    void HandleSelected();
};

}  // namespace bingo
