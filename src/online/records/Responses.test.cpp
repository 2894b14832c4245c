#include <gtest/gtest.h>

#include <algorithm>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "online/records/BnBankedReward.h"
#include "online/records/BnBatch.h"
#include "online/records/BnChallenge.h"
#include "online/records/BnEvent.h"
#include "online/records/BnMatch.h"
#include "online/records/BnNewsfeed.h"
#include "online/records/BnSocialPlatform.h"
#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"
#include "online/records/DailyReward.h"
#include "online/records/Iap.h"

namespace bingo {

template <class Response>
Response ReadResponse(const std::string& name) {
    return FromJson<Response>(ReadFile(SOURCE_DIR "/server/responses/" + name + ".json").value());
}

// Returns both texts around their first difference, or nothing if they are equal.
std::string Difference(const std::string& a, const std::string& b) {
    const auto at = std::ranges::mismatch(a, b).in1 - a.begin();
    const auto start = std::max<std::ptrdiff_t>(at - 60, 0);
    return a == b ? "" : a.substr(start, 120) + "\n" + b.substr(start, 120);
}

// Compares the members of a record with those of a stored response. The responses were written by hand, so a
// misspelt member shows up on one side.
template <class Response>
void ExpectEachMember(const std::string& name) {
    EXPECT_EQ(Difference(ToJson(ReadResponse<Value>(name)), ToJson(ReadResponse<Response>(name))), "")
        << name;
}

TEST(Responses, HaveTheMembersOfOurRecords) {
    ExpectEachMember<BnStartResponse>("BnStartResponse");
    ExpectEachMember<BnMatchStartResponse>("BnMatchStartResponse");
    ExpectEachMember<BnBatchMatchReportResponse>("BnBatchMatchReportResponse");
    ExpectEachMember<ItemTxResponse>("ItemTxResponse");
    ExpectEachMember<VerifyPurchaseResponse>("VerifyPurchaseResponse");
}

}  // namespace bingo
