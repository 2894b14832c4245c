#include "player/User.h"

#include "player/ClientManager.h"

namespace bingo {

const Text& User::GetFacebookUserId() const {
    return _accountManager.LoginUser().facebookUserId;
}

const Text& User::GetFacebookUserName() const {
    return _accountManager.LoginUserDisplayName();
}

}  // namespace bingo
