#pragma once
#include "ui/UIScreen.h"

namespace bingo {

// Has a LanguageButton for each language. OK applies the selected one.
class PopupSelectLanguage : public Popup {
  public:
    void SelectLanguage(const std::string& locale);
    void SelectClicked();  // selects the language of the clicked button
    void SelectOk();

  protected:
    void OnPush() override;

  private:
    std::string _locale;
};

}  // namespace bingo
