#include "flows/WelcomeScreen.h"

#include "app/AudioDefs.h"
#include "app/AudioManager.h"
#include "app/BingoLocalization.h"
#include "app/BingoService.h"
#include "flows/BingoFlowSetLocale.h"
#include "map/PopupPreGameplay.h"
#include "platform/scene/ClipPlayer.h"

namespace bingo {

FIELDS(WelcomeScreen, CALL(OnPlay), CALL(OnFriend), CALL(OnCottage), CALL(OnLanguage), CALL(OnSound), Friends,
       Languages, Sounds, Splash, Controls)

void WelcomeScreen::SetReady(bool isReady) {
    Splash->SetActive(!isReady);
    Controls->SetActive(isReady);
}

void WelcomeScreen::OnEnabled() {
    BingoService::EventBus->AddListener<OnLanguageSelected>({this, &WelcomeScreen::ShowTexts});
    for (Toggle* toggle : Sounds->FindAllBelow<Toggle>())
        toggle->SetValue(BingoAudioPreferences::GetVolume(toggle->Object().Name) > 0);
}

void WelcomeScreen::OnDisabled() {
    BingoService::EventBus->RemoveListener<OnLanguageSelected>({this, &WelcomeScreen::ShowTexts});
}

// Labels bear the id of their text.
void WelcomeScreen::ShowTexts(const OnLanguageSelected& selected) {
    for (Label* label : Object().FindAllBelow<Label>())
        if (BingoService::Localization->Has(label->Object().Name))
            label->Caption = BingoService::Localization->Get(label->Object().Name);
    for (Toggle* language : Languages->FindAllBelow<Toggle>())
        language->SetValue(language->Object().Name == selected.Locale);
}

void WelcomeScreen::OnPlay() {
    BingoPopup::ShowPreGameplay();
}

void WelcomeScreen::OnFriend() {
    constexpr float Notes[] = {1, 9 / 8.0F, 5 / 4.0F, 3 / 2.0F};
    SceneObject& animal = Button::Clicked()->Object();
    const auto place = std::ranges::find(Friends->Children(), &animal, &std::unique_ptr<SceneObject>::get);
    animal.Find<ClipPlayer>()->Play("Hop");
    BingoService::Audio->PlaySfx(AudioDefs::NEW_DAUB, Notes[place - Friends->Children().begin()]);
}

void WelcomeScreen::OnCottage() {
    _isOtherTune = !_isOtherTune;
    BingoService::Audio->PlayMusic(_isOtherTune ? AudioDefs::MUSIC_GAMEPLAY : AudioDefs::MUSIC_THEME);
}

void WelcomeScreen::OnLanguage() {
    BingoService::Async->Enqueue(
        [flow = BingoFlowSetLocale{Button::Clicked()->Object().Name}]() mutable { return flow.Do(); });
}

void WelcomeScreen::OnSound() {
    const Toggle& toggle = *Button::Clicked()->Object().Find<Toggle>();
    BingoAudioPreferences::SetVolume(toggle.Object().Name, toggle.GetValue());
}

}  // namespace bingo
