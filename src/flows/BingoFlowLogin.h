#pragma once
#include "foundation/Routine.h"
#include "online/records/Account.h"
#include "online/request/ApplicationCode.h"
#include "player/LumoSocialWrapper.h"

namespace bingo {

// From the splash into the game. An account that the services refuse makes way for the next one of this
// device, or a new one, until the next start; after any other failure the player is told, and has the buttons
// of the splash again.
struct BingoFlowLoginComplete {
    Routine<> Do();

    WrapperType LinkWith = WrapperType::Undefined;  // a network at which he has just logged in
};

// Its first part: logs in to the stored account, or makes one.
struct BingoFlowLogin {
    Routine<> Do();

    bool IsSuccess = false;  // the services have answered; the response tells whether they let him in
    LoginResponse Response;
    ApplicationCode Error = ApplicationCode::None;
};

// Its second part, which also follows a switch to another account: fetches what he has, and leads on.
struct BingoFlowLoginResponse {
    Routine<> Do();
};

}  // namespace bingo
