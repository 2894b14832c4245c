#pragma once
#include <optional>

#include "server/Database.h"

namespace bingo {

// The calls that have changed something, by the names that the games have given them. One that comes again
// isn't carried out again: it gets the same answer, or, when that is no longer here, a refusal.
class CallLog {
  public:
    static constexpr std::size_t LongestName = 64;

    explicit CallLog(Database& db);

    std::optional<std::string> FindAnswer(std::int64_t userId, std::string_view name);
    void Keep(std::int64_t userId, std::string_view name, Date now, std::optional<std::string_view> answer);

  private:
    Database& _db;
};

}  // namespace bingo
