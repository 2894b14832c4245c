#pragma once
#include "player/LumoSocialWrapper.h"

namespace bingo::BingoSocialWrapperLogin {

// Initialises the wrapper of a social network and logs the player in there, unless already logged in. Calls
// one of the callbacks, once; `onFailure` gets the key of the message to show. Both may be empty.
void Login(WrapperType type, std::function<void()> onSuccess,
           std::function<void(const std::string& messageKey)> onFailure);

}  // namespace bingo::BingoSocialWrapperLogin
