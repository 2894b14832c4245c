#pragma once
#include "platform/system/TextStore.h"

namespace bingo {

// Secrets, such as those of the player's accounts and his unused receipts: apart from the preferences, in a
// file that only the user can read.
class CredentialStore : public TextStore {
  public:
    explicit CredentialStore(std::filesystem::path file = {}) : TextStore(std::move(file), Readers::User) {}
};

}  // namespace bingo
