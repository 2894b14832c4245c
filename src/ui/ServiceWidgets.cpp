#include "ui/ServiceWidgets.h"

#include "app/AudioManager.h"
#include "app/BingoLocalization.h"
#include "app/BingoScene.h"
#include "app/BingoService.h"
#include "app/ServiceConfig.h"

namespace bingo {

FIELDS(ZLocalize, Key)
FIELDS(UiConfigToggle, Key, ValueEnabled, DefaultValue)
FIELDS(UiVersionLabel)
FIELDS(UiLoadingProgressBar)
FIELDS(SoundOptions, Category)
FIELDS(OverrideUIRootSize, PhoneHeight, TabletHeight)

void ZLocalize::OnEnabled() {
    Localize({});
    BingoService::EventBus->AddListener<OnLanguageSelected>({this, &ZLocalize::Localize});
}

void ZLocalize::OnDisabled() {
    BingoService::EventBus->RemoveListener<OnLanguageSelected>({this, &ZLocalize::Localize});
}

void ZLocalize::Localize(const OnLanguageSelected&) {
    std::string text = BingoService::Localization->Get(Key);
    if (Button* button = Object().Find<Button>())
        button->Caption = std::move(text);
    else
        Ref(Object().Find<Label>())->Caption = std::move(text);
}

void UiConfigToggle::OnEnabled() {
    const std::string value = BingoService::Config ? BingoService::Config->Query(Key, DefaultValue) : "";
    Object().SetActive(!value.empty() && value == ValueEnabled);
}

void UiVersionLabel::OnEnabled() {
    Ref(Object().Find<Label>())->Caption = BingoService::Config->Query("version.Name", "1") + '-' +
                                           BingoService::Config->Query("version.Source", "0");
}

void UiLoadingProgressBar::OnFrame() {
    if (ProgressProvider)
        Ref(Object().Find<ProgressBar>())->SetValue(float(ProgressProvider->Progress()));
}

void SoundOptions::OnEnabled() {
    Toggle& toggle = *Ref(Object().Find<Toggle>());
    toggle.SetValue(BingoAudioPreferences::GetVolume(Category) > 0);
    toggle.Changed.Add({this, &SoundOptions::OnChanged});
}

void SoundOptions::OnDisabled() {
    if (Toggle* toggle = Object().Find<Toggle>())
        toggle->Changed.Remove({this, &SoundOptions::OnChanged});
}

void SoundOptions::OnChanged() {
    BingoAudioPreferences::SetVolume(Category, Object().Find<Toggle>()->GetValue());
}

void OverrideUIRootSize::OnCreated() {
    Ref(Object().Find<UiRoot>())->DesignHeight =
        BingoService::Scene->IsFourCard() ? TabletHeight : PhoneHeight;
}

}  // namespace bingo
