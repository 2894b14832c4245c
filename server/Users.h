#pragma once
#include "foundation/Clock.h"
#include "online/records/BnCommon.h"
#include "server/Database.h"

namespace bingo {

struct ServerAccount {
    std::int64_t Id = 0;
    std::string Secret;
    std::string Salt;  // the same for good
    Date CreatedOn;

    bool IsProvenBy(std::string_view proof) const;  // takes as long wherever a wrong one differs
};

struct ServerSession {
    static constexpr const char* Duration = "01:00:00";

    std::int64_t UserId = 0;
    Date Expiry;
};

// Who has an account, who is logged in, and how far each has come.
class Users {
  public:
    Users(Database& db, const Clock& clock);

    ServerAccount Create();  // who owns nothing yet
    std::optional<ServerAccount> Find(std::string_view userId);

    BnUserDto GetRecord(std::int64_t userId);  // throws when there is no such user
    void SaveRecord(const BnUserDto& record);

    std::string GetDisplayName(std::int64_t userId);  // empty until he has chosen one
    void SetDisplayName(std::int64_t userId, std::string_view name);

    std::string StartSession(std::int64_t userId);  // its token. His other sessions go on
    std::optional<ServerSession> FindSession(std::string_view token);
    void EndSession(std::string_view token);

  private:
    Database& _db;
    const Clock& _clock;
};

}  // namespace bingo
