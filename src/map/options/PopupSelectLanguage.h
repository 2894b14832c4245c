#pragma once
#include "ui/UIScreen.h"

namespace bingo {

// Has a LanguageButton for each language. The one that is marked is spoken once he has said OK.
class PopupSelectLanguage : public Popup {
  public:
    void SelectLanguage(const std::string& locale);
    void SelectClicked();  // that of the button
    void SelectOk();

  protected:
    void OnPush() override;

  private:
    std::string _locale;
};

}  // namespace bingo
