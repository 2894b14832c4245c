#pragma once
#include "platform/system/TextStore.h"

namespace bingo {

// Secrets, such as those of accounts, and receipts of undelivered purchases. They are kept apart from the
// preferences, in a file that only the user can read.
class CredentialStore : public TextStore {
  public:
    explicit CredentialStore(std::filesystem::path file = {}) : TextStore(std::move(file), Readers::User) {}
};

}  // namespace bingo
