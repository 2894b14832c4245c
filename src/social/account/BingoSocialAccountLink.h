#pragma once
#include "player/LumoSocialWrapper.h"

namespace bingo {

// One attempt to link an identity with the player's account. When another account has it, he is asked whether
// to switch to that one or to move the identity here. What goes wrong is told to him.
//
//     BingoSocialAccountLink{WrapperType::QuillmereSocial, address, password, onLinked}.Link();
struct BingoSocialAccountLink {
    WrapperType Type;
    Text AuthId;
    Text AuthToken;                  // or the password: never logged or shown
    std::function<void()> OnLinked;  // not after a switch

    void Link() const;

    // Logs in to the account that has the identity, and begins the game anew as its owner. After a refusal
    // all is as it was.
    void SwitchAccount() const;
};

// Takes the social network off his account, and tells him how that went.
void UnlinkFacebook();

}  // namespace bingo
