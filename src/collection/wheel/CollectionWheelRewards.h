#pragma once
#include "online/records/BnGacha.h"
#include "ui/CharacterAvatar.h"

namespace bingo {

// What lies in one section of the wheel: so much of a currency, a collection item, or the character.
class RewardItem : public Component {
  public:
    Ref<Label> QuantityLabel;
    Ref<Sprite> ImageIcon;
    Ref<bingo::CharacterAvatar> CharacterAvatar;

    std::int64_t ItemDefId = 0;
    std::int32_t Quantity = 0;
    bool IsCollectionItem = false, IsCharacter = false;

    void ShowCurrencyItem(std::int64_t itemDefId, std::int32_t quantity);
    void ShowCollectionItem(std::int64_t collectionItemDefId);  // a silhouette while the player has none
    void ShowCharacter(std::int64_t characterItemDefId, CharacterState state);

    void EnableTweens();  // all below it: it has won
    void ResetTweens();
};

// The sixteen sections, and the effects with which one of them wins.
class CollectionWheelRewards : public Component {
  public:
    List<Ref<RewardItem>> RewardItems;  // by section
    Ref<SceneObject> Highlight;         // lies on the wheel's middle, as they do
    Ref<SceneObject> unlockAnim, diamondVFX, collectionVFX, treatVFX, otherVFX;

    // A row without an item is the character on his own layout, and the next of his items on any other.
    // False, with nothing shown, when the rows don't fit the sections or those items.
    bool PopulateRewardItems(std::int64_t characterItemDefId,
                             const std::vector<std::int64_t>& collectionItemIds,
                             const List<BnGachaItemDto>* gachaItems, std::int32_t wheelLayoutIndex);

    void VfxStart(RewardItem& winner);
    void VfxStopAll();
};

}  // namespace bingo
