#pragma once
#include "server/Services.h"

// Passwords of e-mail addresses, stored as scrypt hashes. Addresses must be in lower case.
namespace bingo::Passwords {

void DefineTables(Services& services);

void Set(Services& services, std::string_view address, std::string_view password);
void Forget(Services& services, std::string_view address);

// Returns whether the password is right. Takes as long for an unknown address, so that the time doesn't
// reveal which exist. After five misses an address is locked for a minute.
bool Check(Services& services, std::string_view address, std::string_view password);

// Writes a letter to the outbox, with a second password. It works for an hour, and replaces the first once
// used. For an unknown address, writes nothing but takes as long.
void SendLetter(Services& services, std::string_view address);

}  // namespace bingo::Passwords
