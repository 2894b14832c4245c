#pragma once
#include "server/Services.h"

namespace bingo {

// Sets the language in which operators and residents write.
void SetMailLocale(Services& services, std::int64_t userId, const Text& locale);

// Gives a newcomer and each inviter with an account a gift from the other, once per pair.
void GiveInvitationGifts(Services& services, std::int64_t newcomerId);

// ResidentGifts.cpp: lets the player's simulated friends answer mail, and send gifts and requests.
void LetResidentsAct(Services& services, std::int64_t userId);

}  // namespace bingo
