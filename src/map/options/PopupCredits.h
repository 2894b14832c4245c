#pragma once
#include "platform/widgets/Scrolling.h"
#include "ui/UIScreen.h"

namespace bingo {

// A text that scrolls by itself up to its end, except while the player moves it.
class PopupCredits : public Popup {
  public:
    Ref<bingo::Label> Label;
    Ref<ScrollView> Scroll;
    Vector2 Move;  // in each fixed step

    void SetText(const std::string& text) { Label->Caption = text; }
    void OnFixedStep() override;

  protected:
    void OnPush() override { Scroll->ResetPosition(); }
};

}  // namespace bingo
