// The statistics that a social platform shows about a player. Each is the sum of some of the game's counters.
#include <algorithm>

#include "server/AllServices.h"
#include "server/social/Friends.h"

namespace bingo {
namespace {

// Returns how much the given counts add to the statistic. Negative counts are ignored, and no sum overflows.
std::int64_t GetGain(const BnStaticDataDto& data, std::int64_t statId,
                     const BnSocialPlatformValues& counted) {
    std::int64_t gain = 0;
    for (const BnSocialPlatformStatMapDto& source : data.bnSocialPlatformStatMap)
        for (std::size_t i = 0; i < std::min(counted.Names.size(), counted.Values.size()); ++i)
            if (source.bnSocialPlatformStatDef_id == statId && source.name == counted.Names[i])
                gain += std::clamp<std::int64_t>(counted.Values[i], 0, INT32_MAX);
    return gain;
}

}  // namespace

void AddPlatformStats(Services& services) {
    services.Db.DefineTables("platformStats", {R"(
        CREATE TABLE platformStats (user INTEGER, stat INTEGER, value INTEGER, PRIMARY KEY (user, stat))
            WITHOUT ROWID)"});
}

std::shared_ptr<BnSocialPlatformStatUpdateResponse> UpdatePlatformStats(
    Services& services, const BnSocialPlatformStatUpdateRequest* request, const Caller& user) {
    if (!request)
        return nullptr;
    const BnStaticDataDto& data = *services.Content->StaticData;
    BnSocialPlatformStats changed{std::vector<std::int64_t>(), std::vector<std::int64_t>()};
    for (const BnSocialPlatformStatDefDto& stat : data.bnSocialPlatformStatDef) {
        const std::int64_t gain = request->Values ? GetGain(data, stat.id, *request->Values) : 0;
        if (gain == 0)
            continue;
        const auto before = services.Db.One<std::int64_t>(
            "SELECT value FROM platformStats WHERE user = ? AND stat = ?", user.Id, stat.id);
        const std::int64_t value = std::min(std::max(before.value_or(0) + gain, stat.limitMin.value_or(0)),
                                            stat.limitMax.value_or(INT64_MAX / 2));
        if (value == before)
            continue;
        services.Db.Run("REPLACE INTO platformStats VALUES (?, ?, ?)", user.Id, stat.id, value);
        changed.Ids.push_back(stat.id);
        changed.Values.push_back(value);
    }
    return std::make_shared<BnSocialPlatformStatUpdateResponse>(
        std::make_shared<BnSocialPlatformStats>(changed));
}

}  // namespace bingo
