#include "match/cheats/CheatPanel.h"

#include <cmath>

#include "app/BingoService.h"
#include "player/IBingoInventory.h"

namespace bingo {
namespace {

std::optional<std::int64_t> FindFirstNumber(std::string_view text) {
    constexpr auto Digits = "0123456789";
    text.remove_prefix(std::min(text.find_first_of(Digits), text.size()));
    return FromText<std::int64_t>(text.substr(0, text.find_first_not_of(Digits)));
}

}  // namespace

FIELDS(CheatEnforcement)
FIELDS(CheatsManager, PanelTemplate)
FIELDS(CheatController, ButtonTemplate, Grid)
FIELDS(CheatInventoryItem, InputItemId, InputItemQuantity, CALL(UpdateItem), CALL(OnInputItemIdChange),
       CALL(OnInputItemQuantityChange), CALL(OnAddOneClick))

void CheatEnforcement::OnCreated() {
    Object().SetActive(false);
    Object().Destroy();
}

void CheatsManager::BuildPanel() {
    if (!PanelTemplate.empty())
        BingoService::ResourcePool->Load<Template>(PanelTemplate)->Instantiate(Object());
}

void CheatController::CreateButtons() {
    Cheats.clear();
    for (const auto& [name, kind] : ReflectionCache::FindDerivedTypes<Component>()) {
        std::unique_ptr<Component> component = kind.Make();
        auto* const cheat = dynamic_cast<CheatBase*>(component.get());
        if (!cheat)
            continue;
        SceneObject& button = ButtonTemplate->CloneInto(Grid->Object());
        button.SetActive(true);
        button.Add(std::move(component), kind.Fields());
        Cheats.emplace_back(cheat);
    }
    Grid->Pivot = Pivot::TopLeft;
    Grid->Arrangement = Arrangement::Horizontal;
    Grid->PerLine = std::max(1, int(std::sqrt(Cheats.size())));
    Grid->Reposition();
}

void CheatController::TickCheats() {
    for (const Ref<CheatBase>& cheat : Cheats)
        if (cheat->IsActive())
            cheat->Tick();
}

void CheatInventoryItem::UpdateItem() {
    OnInputItemIdChange();
    OnInputItemQuantityChange();
}

void CheatInventoryItem::OnInputItemIdChange() {
    const std::optional<std::int64_t> itemId = FindFirstNumber(InputItemId->GetValue());
    ItemId = itemId.value_or(0);
    if (itemId)
        UpdateQuantity(BingoService::Inventory->GetQuantity(ItemId));
}

void CheatInventoryItem::OnInputItemQuantityChange() {
    ItemQuantity = FindFirstNumber(InputItemQuantity->GetValue()).value_or(0);
}

void CheatInventoryItem::UpdateQuantity(std::int64_t quantity) {
    ItemQuantity = quantity;
    InputItemQuantity->SetValue(std::to_string(quantity));
}

void CheatInventoryItem::UpdateItemId(std::int64_t itemId) {
    ItemId = itemId;
    InputItemId->SetValue(std::to_string(itemId));
}

void CheatInventoryItem::UpdateItemValues(std::int64_t itemId, std::int64_t quantity) {
    UpdateQuantity(quantity);
    UpdateItemId(itemId);
}

void CheatInventoryItem::OnAddOneClick() {
    Object().SendMessageUpwards("CheatItemAddOne");
}

}  // namespace bingo
