#pragma once
#include "ui/PopupBlocker.h"
#include "ui/UIScreen.h"

namespace bingo {

// Invites the player to link his account with who he is in the social network. Whoever opens it has made sure
// that he is old enough. It closes before the link is made, and that may end in a switch of account: whatever
// lies below is closed then.
//
//     BingoPopup::ShowSocialConnect();
class PopupAccountLinkFacebook : public Popup {
  public:
    void SelectLogin();

  private:
    void Link();

    std::optional<InteractionBlock> _block;  // while the network has the word
};

}  // namespace bingo
