#pragma once
#include "foundation/Routine.h"
#include "online/records/Account.h"
#include "online/request/ApplicationCode.h"
#include "player/LumoSocialWrapper.h"

namespace bingo {

// Leads from the splash screen into the game. If the services refuse the stored account, this device's next
// account or a new one is used until the next start. After any other failed login the player sees an error,
// and the login buttons again; if the start request fails, the player can only quit.
struct BingoFlowLoginComplete {
    Routine<> Do();

    WrapperType LinkWith = WrapperType::Undefined;  // a social network to link after the login
};

// First part of BingoFlowLoginComplete: logs in to the stored account, or creates one.
struct BingoFlowLogin {
    Routine<> Do();

    bool IsSuccess = false;  // there is a response; its result says whether the login was accepted
    LoginResponse Response;
    ApplicationCode Error = ApplicationCode::None;
};

// Second part of BingoFlowLoginComplete, also used after switching accounts: fetches everything that the
// player has, then leads into the game.
struct BingoFlowLoginResponse {
    Routine<> Do();
};

}  // namespace bingo
