#pragma once
#include "ui/PopupBlocker.h"
#include "ui/UIScreen.h"

namespace bingo {

// Invites the player to link the account with a profile in the social network. Closes before linking, which
// may end in a switch of account. Open it with this, which shows nothing to children:
//
//     BingoPopup::ShowSocialConnect();
class PopupAccountLinkFacebook : public Popup {
  public:
    void SelectLogin();

  private:
    void Link();

    std::optional<InteractionBlock> _block;  // while the social login is open
};

}  // namespace bingo
