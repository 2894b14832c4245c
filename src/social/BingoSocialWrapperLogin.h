#pragma once
#include "player/LumoSocialWrapper.h"

namespace bingo::BingoSocialWrapperLogin {

// Wakes the wrapper of a network and logs in there, unless the player is already. One of the callbacks is
// called, once; that of the failure gets the key of what to tell him. Both may be empty.
void Login(WrapperType type, std::function<void()> onSuccess,
           std::function<void(const std::string& messageKey)> onFailure);

}  // namespace bingo::BingoSocialWrapperLogin
