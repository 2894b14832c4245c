#include <gtest/gtest.h>

#include <algorithm>

#include "foundation/Convert.h"
#include "foundation/Files.h"
#include "online/request/BnBankedReward.h"
#include "online/request/BnBatch.h"
#include "online/request/BnChallenge.h"
#include "online/request/BnEvent.h"
#include "online/request/BnMatch.h"
#include "online/request/BnNewsfeed.h"
#include "online/request/BnSocialPlatform.h"
#include "online/request/BnStart.h"
#include "online/request/BnStaticData.h"
#include "online/request/BnTxProgramParser.h"
#include "online/request/DailyReward.h"
#include "online/request/Iap.h"

namespace bingo {

template <class Answer>
Answer ReadAnswer(const std::string& name) {
    return FromJson<Answer>(ReadFile(SOURCE_DIR "/server/answers/" + name + ".json").value());
}

// Where two texts part, with what stands there.
std::string Difference(const std::string& a, const std::string& b) {
    const auto at = std::ranges::mismatch(a, b).in1 - a.begin();
    const auto start = std::max<std::ptrdiff_t>(at - 60, 0);
    return a == b ? "" : a.substr(start, 120) + "\n" + b.substr(start, 120);
}

// The stored answers were written by hand. A member that only we spell so is missing on the one side or on
// the other.
template <class Answer>
void ExpectEachMember(const std::string& name) {
    EXPECT_EQ(Difference(ToJson(ReadAnswer<Value>(name)), ToJson(ReadAnswer<Answer>(name))), "") << name;
}

TEST(Answers, AreReadMemberForMember) {
    ExpectEachMember<BnStartResponse>("BnStartResponse");
    for (const char* const room : {"1", "2", "3", "4", "5"})
        ExpectEachMember<BnMatchStartResponse>(std::string("BnMatchStartResponse-") + room);
    ExpectEachMember<BnBatchMatchReportResponse>("BnBatchMatchReportResponse");
    ExpectEachMember<ItemTxResponse>("ItemTxResponse");
    ExpectEachMember<VerifyPurchaseResponse>("VerifyPurchaseResponse");
}

// What a new player gets: five rooms that can be paid for and played.
TEST(Answers, HoldTogether) {
    const auto start = ReadAnswer<BnStartResponse>("BnStartResponse");
    const BnStaticDataDto& data = *start.staticDataResponse->StaticData;
    const auto has = [](const auto& rows, std::int64_t id) {
        return std::ranges::any_of(rows, [id](const auto& row) { return row.id == id; });
    };
    for (const BnRoomDto& room : data.bnRoom) {
        const auto match =
            ReadAnswer<BnMatchStartResponse>("BnMatchStartResponse-" + std::to_string(room.id));
        const auto tuning = std::ranges::find(data.bnRoomTuning, room.id, &BnRoomTuningDto::roomId);
        const auto goal =
            std::ranges::find(data.bnRoomRequirement, room.requirementId, &BnRoomRequirementDto::id);
        ASSERT_TRUE(tuning != data.bnRoomTuning.end() && goal != data.bnRoomRequirement.end()) << room.id;
        EXPECT_EQ(match.Meta->RoomId, room.id);
        EXPECT_EQ(ToJson(match.Tuning->StarThresholds), tuning->starThresholds);
        EXPECT_EQ(match.Tuning->Requirements.at(0).Type, goal->requirement);
        EXPECT_EQ(match.Tuning->Requirements.at(0).Quantity, goal->quantity);
        EXPECT_TRUE(has(data.itemDefs, 200000 + room.id)) << "its stars";
    }
    for (const BnRoomCostDto& cost : data.bnRoomCost)
        EXPECT_EQ(ParseTxProgram(cost.txProgram).size(), 1u) << cost.txProgram;
    for (const BnRoomRewardDto& reward : data.bnRoomReward)
        EXPECT_TRUE(has(data.itemDefs, reward.itemDefId)) << reward.itemDefId;
    for (const ItemTxParamDto& param : data.itemTxParams) {
        EXPECT_TRUE(has(data.itemDefs, param.in_ItemDef_id)) << param.id;
        EXPECT_TRUE(has(data.itemTxs, param.itemTx_id)) << param.id;
    }
}

}  // namespace bingo
