#pragma once
#include "player/LumoSocialWrapper.h"

namespace bingo {

// An attempt to link an identity with the player's account. If another account has it, asks whether to switch
// to that account or to move the identity here. Errors are shown to the player.
//
//     BingoSocialAccountLink{WrapperType::QuillmereSocial, address, password, onLinked}.Link();
struct BingoSocialAccountLink {
    WrapperType Type;
    Text AuthId;
    Text AuthToken;                  // or the password: never logged or shown
    std::function<void()> OnLinked;  // not called after a switch

    void Link() const;

    // Logs in to the account that has the identity, and enters the game with it. If refused, nothing changes.
    void SwitchAccount() const;
};

// Unlinks the social network from the account, and shows the outcome.
void UnlinkFacebook();

}  // namespace bingo
