#pragma once
#include "gifting/mailbox/MailRows.h"
#include "platform/widgets/Layout.h"
#include "ui/Buttons.h"

namespace bingo {

// A row of the mailbox, with its button and as many of the senders' faces as fit.
class BingoSocialMailItem : public Component {
  public:
    struct State : MailRow {
        std::string ButtonText;
        std::string AvatarId;  // the social id of a face to show before the senders'
        std::function<void(BingoSocialMailItem& row)> Handler;
        bool IsBusy = false;
    };

    void ApplyState(State state);
    void Reset() { ItemState.reset(); }
    void SetBusy(bool isBusy);            // a spinner takes the place of the button's caption
    void SetAvailable(bool isAvailable);  // shows or hides the button
    void OnButtonClick();

    std::optional<State> ItemState;  // absent for the calls to action, whose texts are in the template
    Ref<Label> labelTitle, labelMessage, labelButtonContext;
    Ref<Button> buttonContext;
    Ref<Sprite> spriteIcon;
    Ref<LoadingSpinnerController> buttonSpinner;
    Ref<Grid> gridSenders;  // of faces
    float TextWidth = 0;    // without any faces

  private:
    void ShowSenders();
};

}  // namespace bingo
