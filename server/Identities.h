#pragma once
#include "server/Database.h"

namespace bingo {

// Links accounts to external identities. An identity is an ExternalIdentityProvider and an id at that
// provider. It belongs to one account, and an account has at most one per provider. The caller must have
// checked that the identity is the user's.
class Identities {
  public:
    explicit Identities(Database& db);

    std::optional<std::int64_t> FindUser(std::string_view provider, std::string_view id);
    Text GetId(std::int64_t userId, std::string_view provider);  // absent if not linked

    // Takes the identity from any other account, and replaces the user's previous one at the same provider.
    void Link(std::int64_t userId, std::string_view provider, std::string_view id);
    bool Unlink(std::int64_t userId, std::string_view provider);  // returns whether there was a link

    // Returns whether the user has unlinked this identity, and not linked it again since.
    bool HasUnlinked(std::int64_t userId, std::string_view provider, std::string_view id);

  private:
    Database& _db;
};

}  // namespace bingo
