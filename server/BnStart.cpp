#include "online/records/BnStart.h"

#include "online/MatchTuning.h"
#include "online/records/BnStaticData.h"
#include "server/AllServices.h"
#include "server/StoredAnswers.h"

namespace bingo {

// Everybody begins anew. The static data is sent each time, so that a change in it shows at once.
void AddBnStart(Services& services) {
    services.On<BnStartRequest>([&services](const BnStartRequest&, ServerUser* user) {
        auto answer = ReadStoredAnswer<BnStartResponse>("BnStartResponse");
        answer.userData->user_id = FromText<std::int64_t>(user->Id).value_or(0);
        answer.itemTxSystemStartResponse->serverTimeUTCNow = services.Time.UtcNow();
        FillStarThresholds(*answer.staticDataResponse->StaticData);
        return answer;
    });
}

}  // namespace bingo
