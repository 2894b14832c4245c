#pragma once
#include "server/Services.h"

namespace bingo {

// From now on, operators and residents write to him in that language.
void SetMailLocale(Services& services, std::int64_t userId, const Text& locale);

// He has come to the game: he and each who had invited him get a gift from the other, once for two people.
void GiveInvitationGifts(Services& services, std::int64_t newcomerId);

// ResidentGifts.cpp: those of his friends who play by themselves answer his mail, and write to him.
void LetResidentsAct(Services& services, std::int64_t userId);

}  // namespace bingo
