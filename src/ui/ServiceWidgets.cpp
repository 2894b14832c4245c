#include "ui/ServiceWidgets.h"

#include "app/AudioManager.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "app/scene/BingoScene.h"
#include "app/settings/ServiceConfig.h"
#include "online/records/BnCommon.h"
#include "player/IBingoInventory.h"
#include "player/InventoryTools.h"
#include "player/User.h"

namespace bingo {
namespace {

bool IsWithin(std::int64_t value, std::int64_t min, std::int64_t max) {
    return (min < 0 || value >= min) && (max < 0 || value <= max);
}

}  // namespace

FIELDS(ZLocalize, Key, Target)
FIELDS(UiConfigToggle, Key, ValueEnabled, DefaultValue)
FIELDS(UiItemTxEnable, LevelMin, LevelMax, ItemDefId, QuantityMin, QuantityMax)
FIELDS(UiUserLevelEnable, LevelMin, LevelMax)
FIELDS(UiVersionLabel)
FIELDS(UiLoadingProgressBar)
FIELDS(SoundOptions, Category)
FIELDS(OverrideUIRootSize, PhoneHeight, TabletHeight)

void ZLocalize::OnEnabled() {
    Localize();
    ListenTo(BingoService::EventBus->Of<OnLanguageSelected>(), {this, &ZLocalize::HandleOnLanguageSelected});
}

void ZLocalize::Show(std::string key) {
    Key = std::move(key);
    Localize();
}

void ZLocalize::Localize() {
    if (Key.empty())
        return;
    const SceneObject& target = Target ? *Target : Object();
    std::string text = BingoService::Localization->Get(Key);
    if (Button* button = target.Find<Button>())
        button->Caption = std::move(text);
    else if (TextInput* input = target.Find<TextInput>())
        input->Hint = std::move(text);
    else
        Ref(target.Find<Label>())->Caption = std::move(text);
}

void UiConfigToggle::OnEnabled() {
    const std::string value = BingoService::Config->Query(Key, DefaultValue);
    Object().SetActive(!value.empty() && value == ValueEnabled);
}

void UiBoundsEnable::OnCreated() {
    BingoService::EventBus->AddListener<OnInventoryUpdated>({this, &UiBoundsEnable::Check});
    Check({});
}

bool UiItemTxEnable::IsWithinBounds() const {
    return IsWithin(BingoService::Inventory->GetQuantity(ItemDefId), QuantityMin, QuantityMax) &&
           IsWithin(BingoService::InventoryTools->GetLevel(ItemDefId), LevelMin, LevelMax);
}

bool UiUserLevelEnable::IsWithinBounds() const {
    return IsWithin(BingoService::User->GetProgress(), LevelMin, LevelMax);
}

void UiVersionLabel::OnEnabled() {
    Ref(Object().Find<Label>())->Caption =
        BingoService::Config->Query("version.Name", BnVersionDefault::Name) + '-' +
        BingoService::Config->Query("version.Source", BnVersionDefault::Source);
}

void UiLoadingProgressBar::OnFrame() {
    if (ProgressProvider)
        SetValue(ProgressProvider->Progress());
}

void UiLoadingProgressBar::SetValue(double value) {
    Ref(Object().Find<ProgressBar>())->SetValue(float(value));
}

void SoundOptions::OnEnabled() {
    Toggle& toggle = *Ref(Object().Find<Toggle>());
    toggle.SetValue(BingoAudioPreferences::GetVolume(Category) > 0);
    ListenTo(toggle.Changed, {this, &SoundOptions::OnChanged});
}

void SoundOptions::OnChanged() {
    BingoAudioPreferences::SetVolume(Category, Object().Find<Toggle>()->GetValue());
}

void OverrideUIRootSize::OnCreated() {
    Ref(Object().Find<UiRoot>())->DesignHeight =
        BingoService::Scene->IsFourCard() ? TabletHeight : PhoneHeight;
}

}  // namespace bingo
