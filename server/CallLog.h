#pragma once
#include <optional>

#include "server/Database.h"

namespace bingo {

// The named requests that have changed something. For at least 30 days, a repeated request isn't handled
// again: it gets the same response, or a refusal if that response is no longer kept.
class CallLog {
  public:
    static constexpr std::size_t MaxNameLength = 64;

    explicit CallLog(Database& db);

    std::optional<std::string> FindResponse(std::int64_t userId, std::string_view name);
    // Without a response, the log refuses repeated requests.
    void Keep(std::int64_t userId, std::string_view name, Date now, std::optional<std::string_view> response);

  private:
    Database& _db;
};

}  // namespace bingo
