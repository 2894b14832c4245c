#pragma once
#include "collection/CollectionItemStrip.h"
#include "ui/CharacterAvatar.h"

namespace bingo {

// The panel beside the wheel, in PopupCharacterWheel and on the collection screen: the character, and the
// items that its rescue needs.
class CollectionWheelInfo : public Component {
  public:
    Ref<bingo::CharacterAvatar> CharacterAvatar;
    Ref<Label> CharacterNameLabel, CharacterBreedLabel, CharacterCollectionItemTitle;
    Ref<CollectionItemStrip> CollectionItemsGrid;
    bool FacesLeft = false;
    bool IsSelectable = true;
    Event<std::int64_t> Selected;  // raised by a tap on the character, once the collection is unlocked

    void Init(std::int64_t characterItemDefId);
    void ShowCharacter(std::int64_t characterItemDefId);  // leaves the items as they are
    void UpdateItemCount(std::int64_t itemDefId) { CollectionItemsGrid->UpdateItemCount(itemDefId); }

  private:
    void HandleSelected();
};

}  // namespace bingo
