#include "ui/HudButtons.h"

#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/EventBus.h"
#include "app/scene/ServiceArt.h"
#include "player/IBingoInventory.h"
#include "ui/Navigation.h"
#include "ui/ScreenManager.h"

namespace bingo {

FIELDS(HudButtonGate, AccessItemDefId, callout, calloutOffset, Opened)
FIELDS(BtnOpenPopup, PoolKey)
FIELDS(PopupUnlockAccess, BASE(Popup), LabelTitle, LabelSubtitle, SpriteIcon, CALL(SelectContinue))

namespace {

constexpr float CalloutSeconds = 3;

std::string GetTextOfItem(const std::string& keyPrefix, std::int64_t itemDefId) {
    return BingoService::Localization->Get(keyPrefix + std::to_string(itemDefId));
}

}  // namespace

bool HudButtonGate::IsUnlocked() const {
    return BingoService::Inventory->HasQuantity(AccessItemDefId, 1);
}

void HudButtonGate::OnEnabled() {
    ListenTo(BingoService::EventBus->Of<OnInventoryUpdated>(), {this, &HudButtonGate::UpdateAccess});
    UpdateAccess({});
}

void HudButtonGate::UpdateAccess(const OnInventoryUpdated&) {
    if (Sprite* const icon = Object().Find<Sprite>())
        ShowHudIcon(*icon, IsUnlocked());
}

void HudButtonGate::OnClick() {
    if (IsUnlocked())
        Opened.Raise();
    else
        callout->ShowAt(Object().WorldPosition(), calloutOffset, GetTextOfItem("BN_UAC_", AccessItemDefId),
                        CalloutSeconds, true);
}

void ShowHudIcon(Sprite& icon, bool isEnabled) {
    const ServiceArt& art = *BingoService::Art;
    icon.Shade = isEnabled ? art.ShaderColour : art.ShaderGreyscale;
    icon.Tint = isEnabled ? Colour() : art.ColourMapHudIconLocked;
}

void BtnOpenPopup::OnClick() {
    BingoService::Screen->PushScreen(PoolKey);
}

void PopupUnlockAccess::OnPush() {
    LabelTitle->Caption = GetTextOfItem("BN_UAT_", _accessItemDefId);
    LabelSubtitle->Caption = GetTextOfItem("BN_UAS_", _accessItemDefId);
    SpriteIcon->Image = BingoService::Art->GetSpriteNameByItemDefId(_accessItemDefId);
}

void PopupUnlockAccess::SelectContinue() {
    CloseAndRun([itemDefId = _accessItemDefId] {
        if (itemDefId == BnItemDefId::AccessProfile)
            BingoService::Navigation->OpenCollection();
    });
}

}  // namespace bingo
