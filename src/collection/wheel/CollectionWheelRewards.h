#pragma once
#include "online/records/BnGacha.h"
#include "ui/CharacterAvatar.h"

namespace bingo {

// The prize in one section of the wheel: diamonds, treats, free spins, a collection item, or the character.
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

    void EnableTweens();  // plays the tweens of a section that wins
    void ResetTweens();
};

// The sixteen sections of the wheel, and the effects for the one that wins.
class CollectionWheelRewards : public Component {
  public:
    List<Ref<RewardItem>> RewardItems;  // by section
    Ref<SceneObject> Highlight;         // centred on the wheel, like the sections
    Ref<SceneObject> unlockAnim, diamondVFX, collectionVFX, treatVFX, otherVFX;

    // In layout CHARACTER, a row without an item stands for the character, otherwise for its next collection
    // item. Returns false, and shows nothing, unless each section has a row and each such row an item.
    bool PopulateRewardItems(std::int64_t characterItemDefId,
                             const std::vector<std::int64_t>& collectionItemIds,
                             const List<BnGachaItemDto>* gachaItems, std::int32_t wheelLayoutIndex);

    void VfxStart(RewardItem& winner);
    void VfxStopAll();
};

}  // namespace bingo
