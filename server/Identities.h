#pragma once
#include "server/Database.h"

namespace bingo {

// Who the players are elsewhere. An identity is an ExternalIdentityProvider and an id there; it belongs to
// one account, and an account has one of each provider. Nothing is checked here: the caller has seen the
// proof.
class Identities {
  public:
    explicit Identities(Database& db);

    std::optional<std::int64_t> FindUser(std::string_view provider, std::string_view id);
    Text GetId(std::int64_t userId, std::string_view provider);  // absent when he is not linked

    // It leaves whoever had it, and takes the place of his other one of that provider.
    void Link(std::int64_t userId, std::string_view provider, std::string_view id);
    bool Unlink(std::int64_t userId, std::string_view provider);  // whether he had one

    // From Unlink until he links it again.
    bool HasUnlinked(std::int64_t userId, std::string_view provider, std::string_view id);

  private:
    Database& _db;
};

}  // namespace bingo
