#include "collection/wheel/CollectionWheelRewards.h"

#include <algorithm>

#include "app/BingoService.h"
#include "app/scene/ServiceArt.h"
#include "online/records/BnMatch.h"
#include "platform/scene/Tweens.h"
#include "player/IBingoInventory.h"
#include "ui/CollectionItemTools.h"

namespace bingo {

FIELDS(RewardItem, QuantityLabel, ImageIcon, CharacterAvatar)
FIELDS(CollectionWheelRewards, RewardItems, Highlight, unlockAnim, diamondVFX, collectionVFX, treatVFX,
       otherVFX)

void RewardItem::ShowCurrencyItem(std::int64_t itemDefId, std::int32_t quantity) {
    ItemDefId = itemDefId;
    Quantity = quantity;
    IsCollectionItem = IsCharacter = false;
    QuantityLabel->Caption = std::to_string(quantity);
    CharacterAvatar->Object().SetActive(false);
    ImageIcon->SetEnabled(true);
    ImageIcon->Image = BingoService::Art->GetSpriteNameByItemDefId(itemDefId);
    ImageIcon->Shade = Shade::Colour;
    ImageIcon->Tint = {};
}

void RewardItem::ShowCollectionItem(std::int64_t collectionItemDefId) {
    ShowCurrencyItem(collectionItemDefId, 1);
    IsCollectionItem = true;
    CollectionItemTools::SetContext(ItemDefId, BingoService::Inventory->GetQuantity(ItemDefId), *ImageIcon,
                                    BingoService::Art->ColourCollectionIconMapNone);
}

void RewardItem::ShowCharacter(std::int64_t characterItemDefId, CharacterState state) {
    ItemDefId = characterItemDefId;
    Quantity = 1;
    IsCollectionItem = false;
    IsCharacter = true;
    QuantityLabel->Caption = "";
    ImageIcon->SetEnabled(false);
    CharacterAvatar->Object().SetActive(true);
    CharacterAvatarTools::SetContextInfo(ItemDefId, state, *CharacterAvatar, CharacterAvatar::Facing::Right);
    CharacterAvatar->ImageBackground->SetEnabled(false);
    CharacterAvatar->ImageOverlay->SetEnabled(false);
}

void RewardItem::EnableTweens() {
    for (Tween* const tween : Object().FindAllBelow<Tween>())
        tween->PlayForward();
}

void RewardItem::ResetTweens() {
    for (Tween* const tween : Object().FindAllBelow<Tween>()) {
        tween->Stop();
        tween->Reset();
    }
}

bool CollectionWheelRewards::PopulateRewardItems(std::int64_t characterItemDefId,
                                                 const std::vector<std::int64_t>& collectionItemIds,
                                                 const List<BnGachaItemDto>* gachaItems,
                                                 std::int32_t wheelLayoutIndex) {
    const bool isForCharacter = wheelLayoutIndex == GachaCollectionWheelOffset::CHARACTER;
    const bool fits = gachaItems && gachaItems->size() == RewardItems.size() &&
                      (isForCharacter || std::ranges::count(*gachaItems, 0, &BnGachaItemDto::itemDefId) <=
                                             std::ssize(collectionItemIds));
    auto nextItem = collectionItemIds.begin();
    for (std::size_t section = 0; section < RewardItems.size(); ++section) {
        RewardItem& cell = *RewardItems[section];
        cell.Object().SetActive(fits);
        if (!fits)
            continue;
        if (const BnGachaItemDto& row = (*gachaItems)[section]; row.itemDefId != 0)
            cell.ShowCurrencyItem(row.itemDefId, row.quantity);
        else if (isForCharacter)
            cell.ShowCharacter(characterItemDefId, CharacterState::Lost);
        else
            cell.ShowCollectionItem(*nextItem++);
    }
    return fits;
}

void CollectionWheelRewards::VfxStart(RewardItem& winner) {
    VfxStopAll();
    if (winner.IsCharacter) {
        unlockAnim->SetActive(true);
        winner.ShowCharacter(winner.ItemDefId, CharacterState::Found);
    } else if (winner.IsCollectionItem) {
        collectionVFX->SetActive(true);
        winner.ShowCollectionItem(winner.ItemDefId);  // in colour now
    } else if (winner.ItemDefId == BnItemDefId::TREATS) {
        treatVFX->SetActive(true);
    } else if (winner.ItemDefId == BnItemDefId::SOFT_CURRENCY) {
        diamondVFX->SetActive(true);
    } else {
        otherVFX->SetActive(true);
    }
    Highlight->Rotation = winner.Object().Rotation;
    Highlight->SetActive(true);
    winner.EnableTweens();
}

void CollectionWheelRewards::VfxStopAll() {
    for (const Ref<SceneObject>& effect :
         {Highlight, unlockAnim, diamondVFX, collectionVFX, treatVFX, otherVFX})
        effect->SetActive(false);
    for (const Ref<RewardItem>& cell : RewardItems)
        cell->ResetTweens();
}

}  // namespace bingo
