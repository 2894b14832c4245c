#include "tutorial/tips/GameplayTipManager.h"

#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include "app/BingoLocalization.h"
#include "main/GameTest.h"
#include "match/BingoPatterns.h"
#include "match/ObjectivesManager.h"
#include "online/clients/StaticData.h"
#include "online/records/BnEvent.h"
#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"
#include "player/BingoOnlineManager.h"
#include "tutorial/tips/PopupGameplayTip.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;
using Type = GameplayTipType;

class TipTest : public GameTest {
  protected:
    static GameplayTipManager& Tips() { return *BingoService::GameplayTip; }
    static GameplayTipDisplay TipOf(std::int64_t roomId) {
        return Tips().GetTip(GameplayTipManager::GetRoomContext(roomId));
    }
};

TEST_F(TipTest, ShowsTheMostSpecificTip) {
    constexpr std::int64_t Badger = 3001, Thimble = 4005, Frog = 3003, LilyPad = 4006, Umbrella = 4007;
    Start({.Progress = 2, .Items = {{Thimble, 1}, {Umbrella, 1}}});
    EXPECT_EQ(TipOf(1).Description, "Get 1 bingo");   // the panda isn't lost any more
    EXPECT_EQ(TipOf(3).Type, Type::UnlockCharacter);  // preferred to its item and its pattern
    EXPECT_EQ(TipOf(3).ItemDefId, Badger);
    EXPECT_THAT(TipOf(13), testing::FieldsAre(Type::CollectionItem, "Tip_CollectionItem", LilyPad, Frog, 1, 2,
                                              0, 0, testing::IsEmpty(), ""));
    EXPECT_EQ(TipOf(8).Type, Type::Blocker);  // its item is already collected
    EXPECT_EQ(TipOf(17).Type, Type::ObjectivePattern);
    EXPECT_EQ(TipOf(36).Description, "2 double bingos of 2 crossing lines");
    EXPECT_EQ(TipOf(36).BingoCount, 2);
    EXPECT_THAT(TipOf(1000).Pattern, ElementsAre(4, 8, 16, 20));

    const TipContext mixed{.BlockerPattern = {1, 0, 3}, .BingoPattern = {0}};
    EXPECT_EQ(Tips().GetTip(mixed).Description, "Tip_Blocker_3");
    EXPECT_EQ(Tips().GetTip({.BlockerPattern = {0, 99}, .BingoPattern = {0}}).Type, Type::ObjectivePattern);
}

TEST_F(TipTest, EachRoomHasItsTips) {
    Start();
    const StaticData& data = *BingoService::Data;
    for (const BnGameplayTipDto& row : BingoService::Online->Cache()->bnGameplayTip)
        EXPECT_TRUE(BingoService::Localization->Has(row.descriptionKey)) << row.id;
    for (const BnRoomDto& room : data.GetRooms()) {
        SCOPED_TRACE(room.id);
        const TipContext context = GameplayTipManager::GetRoomContext(room.id);
        const GameplayTipDisplay tip = Tips().GetTip(context);
        EXPECT_EQ(tip.Type == Type::UnlockCharacter ? tip.ItemDefId : 0,
                  data.TryGetRoomRewardCharacter(room.id).value_or(0));
        for (const std::int32_t kind : context.BlockerPattern)
            EXPECT_EQ(Tips().GetTip({.BlockerPattern = {kind}}).BlockerType, kind);
        EXPECT_THAT(Tips().ShowRoomTip(room.id).LabelDescription->Caption,
                    testing::Not(testing::AnyOf(testing::IsEmpty(), HasSubstr("["))));

        // The card for a combo shows its number of bingos.
        int daubed = GetPatternBitmask({12});
        for (const int square : Tips()
                                    .GetTip({.RequirementType = context.RequirementType,
                                             .RequirementQuantity = context.RequirementQuantity})
                                    .Pattern)
            daubed |= GetPatternBitmask({square});
        EXPECT_EQ(
            std::ranges::count_if(BingoPatterns::Standard, [&](int line) { return (daubed & line) == line; }),
            std::max(GetRequirementComboCount(context.RequirementType), 1));
    }
}

TEST_F(TipTest, RandomTipsReplaceMissingOnes) {
    Start();
    Tips().Init({{.tipType = Type::GamePlayRandom, .descriptionKey = "A", .meta = R"({"daubPattern": [1]})"},
                 {.tipType = Type::GamePlayRandom, .descriptionKey = "B", .meta = R"({"icon": "treat"})"}});
    std::set<std::string> seen;
    for (int i = 0; i < 20; ++i) {
        const GameplayTipDisplay tip = TipOf(4);
        seen.insert(fmt::format("{} {}{}", std::string(tip.Description), fmt::join(tip.Pattern, ","),
                                tip.DisplayIcon));
    }
    EXPECT_THAT(seen, ElementsAre("A 4,8,16,20", "B treat"));

    Tips().Init({});
    EXPECT_THAT(TipOf(4).Description, HasSubstr("Five in a row"));
    EXPECT_EQ(TipOf(4).BingoCount, 1);
}

TEST_F(TipTest, EventTipsDescribeTheCurrentRoom) {
    Start();
    BnEventDto event{.EventProperties = std::make_shared<BnEventPropertiesDto>()};
    event.EventProperties->RoomsInfo = {{.RequirementType = "Bingo", .RequirementQuantity = 3},
                                        {.BlockerPattern = {2}}};
    const auto textOfTip = [&] { return Tips().ShowGameEventTip(event).LabelDescription->Caption; };
    EXPECT_EQ(textOfTip(), "Get 3 bingos");
    event.EventInstance = std::make_shared<BnEventInstanceDto>();
    for (const auto [room, text] : {std::pair{1, "mud"}, {2, "Five in a row"}, {-1, "Five in a row"}}) {
        event.EventInstance->CurrentRoom = room;
        EXPECT_THAT(textOfTip(), HasSubstr(text));
    }
}

TEST_F(TipTest, KnownTipsCloseSooner) {
    Start();
    std::vector<double> starts, ends;
    for (int match = 0; match < 2; ++match) {
        ASSERT_TRUE(OpenRoom(1) && TapOn("CardSelectButton_2") && WaitFor<PopupGameplayTip>());
        starts.push_back(Time.FixedTime());
        ASSERT_TRUE(WaitForFirstBall());
        ends.push_back(Time.FixedTime());
        ASSERT_TRUE(EndMatch(0) && TapOn("ButtonClose") && ComeToRest());
    }
    EXPECT_NEAR((ends[0] - starts[0]) - (ends[1] - starts[1]), 2, 0.2);
}

TEST_F(TipTest, BrokenRowsDoNotStopTheMatch) {
    Network.Alter<BnStartRequest>([](BnStartResponse& response) {
        response.staticDataResponse->StaticData->bnGameplayTip = {
            {.id = 7, .tipType = Type::UnlockCharacter, .meta = R"({"itemDef_id": )"},
            {.id = 8, .tipType = Type::ObjectiveBingos, .meta = R"({"daubPattern": [3, 99]})"}};
    });
    Start();
    EXPECT_TRUE(BeginMatch(1));
    EXPECT_THAT(Logged.Texts, ElementsAre(HasSubstr("bnGameplayTip 7"), HasSubstr("the square 99")));
}

}  // namespace bingo
