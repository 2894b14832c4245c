#pragma once
#include "online/records/BnCommon.h"
#include "online/records/ItemTx.h"
#include "online/records/TextConstants.h"
#include "online/request/Route.h"

namespace bingo {

// The daily challenge is a BnChallengeDto of BnCommon.h.

bool IsClaimed(const BnChallengeDto& challenge);
TimeSpan GetTimeRemaining(const BnChallengeDto& challenge, Date now);  // 0 or less once it is over
bool IsExpired(const BnChallengeDto& challenge, Date now);

struct BnChallengeItemTx {
    static constexpr std::int64_t Daily_Challenge_1 = 7000;
};

struct BnChallengeCreateResponse {
    TEXTS(RequestResult, SUCCESS, FAILURE_NOT_EXPIRED, FAILURE_DATE_ACCOUNTED, FAILURE_OFFSET_RANGE,
          FAILURE_UNKNOWN);
    Text Result;
    std::shared_ptr<BnChallengeDto> Challenge;
};
struct BnChallengeCreateRequest {
    using Route = Post<"/bnChallengeCreate", BnChallengeCreateResponse>;
    std::int32_t MinutesOffset = 0;  // local time minus UTC
    std::int32_t ContentSupportVersion = 0;
};

struct BnChallengeClaimResponse {
    TEXTS(RequestResult, SUCCESS, FAILURE_NO_CHALLENGE, FAILURE_REQUIREMENTS, FAILURE_CLAIMED,
          FAILURE_EXPIRED, FAILURE_UNKNOWN);
    Text Result;
    std::shared_ptr<BnUserDto> User;
    std::shared_ptr<ItemTxResponse::TxOutputDto> TxOutput;
};
struct BnChallengeClaimRequest {
    using Route = Post<"/bnChallengeReport", BnChallengeClaimResponse>;
    List<BnRequirementStateDto> ChallengeProgress;
    std::shared_ptr<BnChallengeCreateRequest> CreateRequest;
};

}  // namespace bingo
