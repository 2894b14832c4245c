#include "map/options/PopupSelectLanguage.h"

#include "app/AudioDefs.h"
#include "app/BingoService.h"
#include "app/IAudioManager.h"
#include "app/ServiceLanguage.h"
#include "ui/Buttons.h"
#include "ui/Navigation.h"

namespace bingo {

FIELDS(PopupSelectLanguage, BASE(Popup), CALL(SelectClicked), CALL(SelectOk))

void PopupSelectLanguage::OnPush() {
    SelectLanguage(BingoService::Language->GetLocale());
}

void PopupSelectLanguage::SelectLanguage(const std::string& locale) {
    _locale = locale;
    for (LanguageButton* button : Object().FindAllBelow<LanguageButton>())
        button->SetSelected(button->Locale == locale);
}

void PopupSelectLanguage::SelectClicked() {
    BingoService::Audio->PlaySfx(AudioDefs::BUTTON_PLAY_TAP);
    SelectLanguage(Ref(Button::Clicked()->Object().Find<LanguageButton>())->Locale);
}

void PopupSelectLanguage::SelectOk() {
    Close();
    BingoService::Navigation->SetLocale(_locale);
}

}  // namespace bingo
