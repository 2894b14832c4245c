#include "social/PopupAccountVerifyAge.h"

#include "app/BingoLocalization.h"
#include "app/settings/BingoPreferences.h"
#include "foundation/fields/Convert.h"
#include "platform/widgets/Controls.h"
#include "player/ServiceCoppa.h"
#include "ui/BingoPopup.h"

namespace bingo {
namespace {

constexpr std::size_t YearDigits = 4;
constexpr int MinYear = 1900;

}  // namespace

FIELDS(PopupAccountVerifyAge, BASE(Popup), LabelInput, Digits, Lines, Caret, CALL(OnButtonInput),
       CALL(OnButtonClear), CALL(OnButtonEnter))

void PopupAccountVerifyAge::OnEnabled() {
    ListenTo(Object().Owner().Keys.Pressed, {this, &PopupAccountVerifyAge::OnKey});
}

void PopupAccountVerifyAge::OnKey(const Key& key) {
    if (!IsOnTop() || IsTransitioning())
        return;
    if (key == Key::Enter) {
        OnButtonEnter();
    } else if (key == Key::Backspace) {
        if (!_input.empty())
            _input.pop_back();
        ShowInput();
    } else if (key >= Key('0') && key <= Key('9')) {
        AddDigit(char(key));
    }
}

void PopupAccountVerifyAge::OnButtonInput() {
    AddDigit(Button::Clicked()->Object().Name.back());
}

void PopupAccountVerifyAge::AddDigit(char digit) {
    const bool isDigit = digit >= (_input.empty() ? '1' : '0') && digit <= '9';
    if (isDigit && _input.size() < YearDigits)
        _input += digit;
    ShowInput();
}

void PopupAccountVerifyAge::OnButtonClear() {
    _input.clear();
    ShowInput();
}

void PopupAccountVerifyAge::OnButtonEnter() {
    const int year = FromText<int>(_input).value_or(0);
    if (year < MinYear || year >= BingoService::Coppa->CurrentYear()) {
        BingoPopup::ShowMessage("Warning_YearRangeMessage");
        return;
    }
    BingoService::Preferences->Set(ServiceCoppa::BirthYearKey, year);
    Close();
}

void PopupAccountVerifyAge::ShowInput() {
    const std::size_t count = _input.size();
    LabelInput->Caption = count == 0 ? BingoService::Localization->Get("AccountVerifyAge_Input") : "";
    for (std::size_t place = 0; place < YearDigits; ++place)
        Digits.at(place)->Caption = place < count ? _input.substr(place, 1) : "";
    Caret->SetActive(count < YearDigits);
    if (count < YearDigits)
        Caret->Position = Lines.at(count)->Position;
}

}  // namespace bingo
