#include "online/records/BnMatch.h"

#include "foundation/Random.h"
#include "online/MatchTuning.h"
#include "server/AllServices.h"
#include "server/StoredAnswers.h"

namespace bingo {

void AddBnMatch(Services& services) {
    services.On<BnMatchStartRequest>([&services](const BnMatchStartRequest& request, ServerUser*) {
        const auto tuning = ReadMatchTuning(MatchTuningFolder(), request.RoomId, request.CardNumber);
        if (!tuning)
            return BnMatchStartResponse{.Result = BnMatchStartResult::FAILURE_UNKNOWN};

        auto answer = ReadStoredAnswer<BnMatchStartResponse>("BnMatchStartResponse");
        answer.Tuning = std::make_shared<BnMatchTuningDto>(*tuning);
        BnMatchMetaDto& meta = *answer.Meta;
        meta.MatchId = ToUnixTimeMilliseconds(services.Time.UtcNow());
        meta.RoomId = request.RoomId;
        meta.CardNumber = request.CardNumber;
        for (std::int32_t* const seed : {&meta.CardSeed1, &meta.CardSeed2, &meta.GameSeed1, &meta.GameSeed2})
            *seed = GeneralRandom->Range(1, INT32_MAX);  // with a 0, chance would stand still
        answer.TxOutputCost = nullptr;  // free, as long as no service keeps what the player has
        return answer;
    });
}

}  // namespace bingo
