#pragma once
#include "ui/PopupBlocker.h"
#include "ui/UIScreen.h"

namespace bingo {

// Invites the player to link the account with a profile in the social network. Callers must check the age
// first. Closes before linking, because a switch of account would close every open screen.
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
