#pragma once
#include <optional>

#include "server/Database.h"

namespace bingo {

// The named requests that have changed something. For at least 30 days, a repeated request isn't handled
// again: it gets the same answer, or a refusal if that answer is no longer kept.
class CallLog {
  public:
    static constexpr std::size_t MaxNameLength = 64;

    explicit CallLog(Database& db);

    std::optional<std::string> FindAnswer(std::int64_t userId, std::string_view name);
    // Without an answer, the log refuses repeated requests.
    void Keep(std::int64_t userId, std::string_view name, Date now, std::optional<std::string_view> answer);

  private:
    Database& _db;
};

}  // namespace bingo
