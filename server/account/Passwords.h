#pragma once
#include "server/Services.h"

// The passwords of e-mail addresses, of which only scrypt hashes are kept. Addresses are in lower case.
namespace bingo::Passwords {

void DefineTables(Services& services);

void Set(Services& services, std::string_view address, std::string_view password);
void Forget(Services& services, std::string_view address);

// An address without a password is a miss like any other, and takes as long. After five misses nothing is
// right for a minute.
bool Check(Services& services, std::string_view address, std::string_view password);

// A letter in the outbox tells a second password: good for an hour, and the only one once it has been used.
// An unknown address gets none, after as much work.
void SendLetter(Services& services, std::string_view address);

}  // namespace bingo::Passwords
