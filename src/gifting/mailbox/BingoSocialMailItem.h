#pragma once
#include "gifting/mailbox/MailRows.h"
#include "platform/widgets/Layout.h"
#include "ui/Buttons.h"

namespace bingo {

// A row of the mailbox, with its button and the faces of as many senders as it has room for.
class BingoSocialMailItem : public Component {
  public:
    struct State : MailRow {
        std::string ButtonText;
        std::string AvatarId;  // the social id of a face before the senders'
        std::function<void(BingoSocialMailItem& row)> Handler;
        bool IsBusy = false;
    };

    void ApplyState(State state);
    void Reset() { ItemState.reset(); }
    void SetBusy(bool isBusy);            // a spinner takes the place of the button's caption
    void SetAvailable(bool isAvailable);  // the button is there, or not
    void OnButtonClick();

    std::optional<State> ItemState;  // none where the template says all
    Ref<Label> labelTitle, labelMessage, labelButtonContext;
    Ref<Button> buttonContext;
    Ref<Sprite> spriteIcon;
    Ref<LoadingSpinnerController> buttonSpinner;
    Ref<Grid> gridSenders;  // of faces
    float TextWidth = 0;    // without any

  private:
    void ShowSenders();
};

}  // namespace bingo
