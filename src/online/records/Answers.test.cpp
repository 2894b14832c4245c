#include <gtest/gtest.h>

#include <algorithm>

#include "foundation/fields/Convert.h"
#include "foundation/saving/Files.h"
#include "online/MatchTuning.h"
#include "online/records/BnBankedReward.h"
#include "online/records/BnBatch.h"
#include "online/records/BnChallenge.h"
#include "online/records/BnEvent.h"
#include "online/records/BnMatch.h"
#include "online/records/BnNewsfeed.h"
#include "online/records/BnSocialPlatform.h"
#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"
#include "online/records/BnTxProgramParser.h"
#include "online/records/DailyReward.h"
#include "online/records/Iap.h"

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
    ExpectEachMember<BnMatchStartResponse>("BnMatchStartResponse");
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
    const auto getSquares = [&](std::optional<std::int64_t> patternId) {
        const auto pattern = std::ranges::find(data.bnSquarePattern, patternId, &BnSquarePatternDto::id);
        return pattern != data.bnSquarePattern.end() ? pattern->ids : List<std::int32_t>();
    };
    for (const BnRoomDto& room : data.bnRoom) {
        const auto match = ReadMatchTuning(SOURCE_DIR "/content/tuning", room.id, 2);
        const auto goal =
            std::ranges::find(data.bnRoomRequirement, room.requirementId, &BnRoomRequirementDto::id);
        ASSERT_TRUE(match && goal != data.bnRoomRequirement.end()) << room.id;
        EXPECT_EQ(match->Requirements.at(0).Type, goal->requirement);
        EXPECT_EQ(match->Requirements.at(0).Quantity, goal->quantity);
        EXPECT_EQ(match->BingoPattern, getSquares(room.bingoPatternId)) << room.id;
        List<std::int32_t> blocked;
        for (std::size_t square = 0; square < match->BlockerPattern.size(); ++square)
            if (match->BlockerPattern[square] > 0)
                blocked.push_back(static_cast<std::int32_t>(square));
        EXPECT_EQ(blocked, getSquares(room.blockerPatternId)) << room.id;
        EXPECT_TRUE(has(data.itemDefs, 200000 + room.id)) << "its stars";
    }
    for (const BnRoomCostDto& cost : data.bnRoomCost)
        EXPECT_EQ(BnTxProgramParser::Parse(cost.txProgram).size(), 1u) << cost.txProgram;
    for (const BnRoomRewardDto& reward : data.bnRoomReward)
        EXPECT_TRUE(has(data.itemDefs, reward.itemDefId)) << reward.itemDefId;
    for (const ItemTxParamDto& param : data.itemTxParams) {
        EXPECT_TRUE(has(data.itemDefs, param.in_ItemDef_id)) << param.id;
        EXPECT_TRUE(has(data.itemTxs, param.itemTx_id)) << param.id;
    }
}

}  // namespace bingo
