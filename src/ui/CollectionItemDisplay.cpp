#include "ui/CollectionItemDisplay.h"

#include "app/BingoService.h"
#include "platform/scene/ClipPlayer.h"
#include "player/IBingoInventory.h"
#include "ui/CollectionItemTools.h"

namespace bingo {

FIELDS(CollectionItemDisplay, ImageIcon, Quantity, PanelCount, ImageBackgroundActive, ImageBackgroundInactive,
       ImageBackgroundCleared, AlwaysShowQuantity)

void CollectionItemDisplay::Init(std::int64_t collectionItemDefId) {
    ItemDefId = collectionItemDefId;
    UpdateQuantity();
}

void CollectionItemDisplay::Deinit() {
    ItemDefId = -1;
    ImageIcon->Image = "";
    PanelCount->SetActive(false);
    SetBackground(false);
}

void CollectionItemDisplay::UpdateQuantity() {
    const std::int64_t quantity = BingoService::Inventory->GetQuantity(ItemDefId);
    CollectionItemTools::SetContext(ItemDefId, quantity, *ImageIcon);
    SetBackground(quantity > 0);
    PanelCount->SetActive(quantity >= 2 || AlwaysShowQuantity);
    Quantity->Caption = std::to_string(quantity);
}

void CollectionItemDisplay::SetBackground(bool isActive) {
    ImageBackgroundActive->SetActive(isActive);
    ImageBackgroundInactive->SetActive(!isActive && ItemDefId >= 0);
    ImageBackgroundCleared->SetActive(!isActive && ItemDefId < 0);
}

void CollectionItemDisplay::PlayAnim() {
    ImageIcon->Object().Find<ClipPlayer>()->Play();
}

void CollectionItemDisplay::ResetAnim(bool isPlaying) {
    ClipPlayer& swell = *ImageIcon->Object().Find<ClipPlayer>();
    swell.Rewind();
    isPlaying ? swell.Play() : swell.Stop();
}

}  // namespace bingo
