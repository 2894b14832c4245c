#pragma once
#include "foundation/Clock.h"
#include "online/records/BnCommon.h"
#include "server/Database.h"

namespace bingo {

struct ServerAccount {
    std::int64_t Id = 0;
    std::string Secret;
    std::string Salt;  // never changes
    Date CreatedOn;

    bool IsProvenBy(std::string_view proof) const;  // compares it to ToProof(Secret, Salt) in constant time
};

struct ServerSession {
    static constexpr const char* Duration = "01:00:00";

    std::int64_t UserId = 0;
    Date Expiry;
};

// The accounts, their sessions and the players' records.
class Users {
  public:
    Users(Database& db, const Clock& clock);

    ServerAccount Create();  // without any items
    std::optional<ServerAccount> Find(std::string_view userId);

    BnUserDto GetRecord(std::int64_t userId);  // throws if there is no such user
    void SaveRecord(const BnUserDto& record);

    std::string GetDisplayName(std::int64_t userId);  // empty until one is chosen
    void SetDisplayName(std::int64_t userId, std::string_view name);

    std::string StartSession(std::int64_t userId);  // returns its token; the user's other sessions stay valid
    std::optional<ServerSession> FindSession(std::string_view token);
    void EndSession(std::string_view token);

  private:
    Database& _db;
    const Clock& _clock;
};

}  // namespace bingo
