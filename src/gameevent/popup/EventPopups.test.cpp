#include <gmock/gmock.h>

#include "gameevent/EventScreensTest.h"
#include "gameevent/panel/GameEventProgressPanel.h"
#include "gameevent/popup/EventInvitations.h"
#include "gameevent/popup/EventNotices.h"
#include "gameevent/popup/EventRewardPopups.h"
#include "gameevent/popup/PopupGameEventPostGameplay.h"
#include "gameevent/popup/PopupGameEventPreGameplay.h"
#include "main/Look.h"
#include "map/ResultPanels.h"
#include "server/social/Neighbours.h"
#include "social/account/PopupAccountLinkFacebook.h"
#include "social/network/ServiceSocial.h"
#include "store/screen/PopupStore.h"
#include "ui/Buttons.h"
#include "ui/PippetsFeelings.h"

namespace bingo {

using namespace std::chrono_literals;

class EventPopupsTest : public EventScreensTest {
  protected:
    template <class T>
    T& Open() {
        return ShowEventPopup<T>(Publish());
    }
    static std::string Rows(const RewardRows& rewards) {
        std::string shown;
        for (const Ref<ResultRewardItem>& row : rewards.Rows)
            if (row->Object().IsSelfActive())
                shown += row->ImageIcon->Image + row->LabelCount->Caption + " ";
        return shown;
    }
    static auto Transaction(const List<ItemDelta>& deltas) {
        auto output = std::make_shared<ItemTxResponse::TxOutputDto>();
        output->txInstanceOutputs = {{.itemDeltas = deltas}};
        return output;
    }
};

TEST_F(EventPopupsTest, RulesShowPrizesAndWhetherCollected) {
    Properties.RewardItems = {{987654, 1},   {Diamonds, 40}, {Treats, 2},
                              {Diamonds, 3}, {Diamonds, 4},  {Diamonds, 5}};
    Properties.MaxCompleteClaims = 1;
    const auto look = [this] {
        PopupGameEventRules& rules = Open<PopupGameEventRules>();
        const std::string seen = rules.LabelRewardTitle->Caption +
                                 (rules.RewardCheck->IsActive() ? "! " : ": ") + Rows(*rules.Rewards);
        rules.Close();
        return seen;
    };
    EXPECT_EQ(look(), "Your prize: diamond40 treat2 diamond3 diamond4 ");
    Instance = {.CompleteCount = 1};
    EXPECT_EQ(look(), "Prize collected! diamond40 treat2 diamond3 diamond4 ");
    Properties.RewardItemsRanked = {{Treats, 5}};
    EXPECT_EQ(look(), "Prize for the best: treat5 ");
}

TEST_F(EventPopupsTest, RulesExpireOnlyAfterTheStoreCloses) {
    Properties.EntryCosts = {{Diamonds, 51}};
    const PopupGameEventRules& rules = Open<PopupGameEventRules>();
    EXPECT_EQ(rules.LabelEntryCost->Caption, "51");
    ASSERT_TRUE(TapOn("ButtonJoin"));
    SkipTime(1h);
    PlayFor(2);
    EXPECT_EQ(Network.Count("/bnEventJoin"), 0);
    EXPECT_TRUE(rules.IsPushed() && !rules.IsOnTop());
    PressBack();
    ASSERT_TRUE(WaitFor<PopupGameEventExpired>());
    EXPECT_FALSE(rules.IsPushed());
}

TEST_F(EventPopupsTest, LateJoinsAreUpToTheServer) {
    Properties.EndTime = Time.UtcNow() + 3s;
    Network.Delay("/bnEventJoin", 5);
    const PopupGameEventRules& rules = Open<PopupGameEventRules>();
    ASSERT_TRUE(TapOn("ButtonJoin"));
    PlayFor(4);
    EXPECT_TRUE(rules.IsOnTop());
}

TEST_F(EventPopupsTest, ReactsToEachRefusedJoin) {
    const std::pair<const char*, const char*> cases[] = {{"EXPIRED", "has just ended"},
                                                         {"MAX_REACHED", "all your entries"},
                                                         {"UNKNOWN", "could not join"},
                                                         {"INSUFFICIENT_FUNDS", nullptr}};
    for (const auto& [result, message] : cases) {
        Network.Alter<BnEventJoinRequest>([result](BnEventJoinResponse& response) {
            response.JoinResult = std::string("EVENT_JOIN_FAILED_") + result;
        });
        const PopupGameEventRules& rules = Open<PopupGameEventRules>();
        ASSERT_TRUE(TapOn("ButtonJoin"));
        PressBack();
        EXPECT_TRUE(rules.ButtonJoin->Spinner->Object().IsActive());
        BingoPopup::ShowMessage("Warning_MatchReport");  // covers the rules
        PlayFor(2);
        EXPECT_FALSE(rules.IsPushed());
        EXPECT_TRUE(message ? bool(Shows(message)) : Top<PopupStore>() != nullptr) << result;
        ASSERT_TRUE(ComeToRest());
    }
}

TEST_F(EventPopupsTest, LockedAnnouncementHasNoButtonAndExpires) {
    Give({{BnItemDefId::AccessGameEvents, 0}});
    Properties.ThemeKey = "Pond";
    const PopupGameEventInterstitial& popup = Open<PopupGameEventInterstitial>();
    EXPECT_EQ(popup.ImageBadge->Image, "event-badge-Pond");
    EXPECT_TRUE(popup.AccessMessage->IsActive() && !popup.AccessButton->IsActive());
    SkipTime(1h);
    ASSERT_TRUE(WaitFor<PopupGameEventExpired>(2));
    EXPECT_TRUE(Shows("Your chance at the Lily Pond Race is over."));
    EXPECT_EQ(Top<PopupGameEventExpired>()->ImageBadge->Image, "event-badge-Pond");
}

TEST_F(EventPopupsTest, PathShowsTenRoomsAtMost) {
    const struct {
        int Rooms, Room;
        const char *Title, *Path;
        int Focus;
    } cases[] = {{5, 2, "Level 3", "**>--", 2},
                 {5, 5, "Level 1", "*****", 4},
                 {12, 11, "Level 12", "**********", 0},
                 {1, 0, "Level 1", ">", 0}};
    for (const auto& [rooms, room, title, path, focus] : cases) {
        Properties.TotalRooms = rooms;
        Instance = {.CurrentRoom = room, .IsEntered = true};
        auto& popup = ShowEventPopup<PopupGameEventPreGameplay>(Publish()->EventId);
        PlayFor(2);
        const GameEventProgressPanel& panel = *popup.ProgressPanel;
        std::string seen;
        for (const Ref<LevelController>& node : panel.Nodes())
            if (node->Object().IsActive())
                seen += "*->"[int(node->GetState())];
        EXPECT_EQ(seen, path);
        EXPECT_EQ(popup.LabelTitle->Caption, title);
        EXPECT_EQ(panel.PanelPath->Find<Mesh>()->Triangles.empty(), rooms == 1);
        EXPECT_TRUE(panel.PanelDrag->Contains(panel.Nodes()[focus]->Object().WorldPosition())) << title;
        popup.Close();
    }
}

TEST_F(EventPopupsTest, ResultDistinguishesDefeatWinAndEnd) {
    Properties.RoomsInfo = {{.RequirementType = BnRequirementType::Bingo,
                             .RequirementQuantity = 1,
                             .StarThresholds = {{{100, 200, 300}}, {{700, 800, 900}}}}};
    const auto show = [this](int room, MatchOutcome outcome, int stars) -> PopupGameEventPostGameplay& {
        Instance = {.CurrentRoom = room};
        const BnMatchReportDto report{.Outcome = outcome, .StarEarned = stars};
        BingoService::Screen->PopScreen();
        return ShowEventPopup<PopupGameEventPostGameplay>(BnEventMatchReportResponse{
            .EventId = Publish()->EventId,
            .Report = std::make_shared<BnMatchReportDto>(report),
            .TxOutputReward = Transaction({{.itemDef_id = Diamonds, .quantityDelta = 3},
                                           {.itemDef_id = BnItemDefId::AccessGameEvents, .quantityDelta = 1},
                                           {.itemDef_id = Diamonds, .quantityDelta = 4}})});
    };
    const PopupGameEventPostGameplay& popup = show(0, MatchOutcome::None, 0);
    const auto look = [&] {
        PlayFor(3);  // until the stars have landed
        std::string seen = popup.LabelTitle->Caption + " " + popup.Pippet->ImagePippet->Image + " ";
        for (const Ref<ClipPlayer>& star : popup.TrophyPanel->Stars)
            seen += star->Object().FindChild("Full")->IsActive() ? "*" : "";
        return seen + (FindShownPlace(Game->Stage(), "ButtonAgain") ? "again" : "");
    };
    EXPECT_EQ(look(), "Not this time! IMG_PippetSad again");
    EXPECT_THAT(popup.ObjectivePanel->LabelScore->Caption, testing::HasSubstr("700"));
    show(1, MatchOutcome::Win, 1);
    EXPECT_EQ(look(), "Well played! IMG_PippetNeutral *");
    EXPECT_EQ(Rows(*popup.Rewards), "diamond7 ");
    show(5, MatchOutcome::Win, 3);
    EXPECT_EQ(look(), "You made it! IMG_PippetEcstatic ***");
}

TEST_F(EventPopupsTest, BonusNeedsAnItem) {
    Paid.ProcessedBonusRewards = std::make_shared<ItemTxResponse::TxOutputDto>();
    EXPECT_FALSE(PopupGameEventRewardBonus::HasReward(Event()));
    Paid.ProcessedBonusRewards = Transaction({});
    EXPECT_FALSE(PopupGameEventRewardBonus::HasReward(Event()));

    for (const auto [item, pile] : {std::pair{Diamonds, "StoreIconHardA"}, {Treats, "StoreIconSoftA"}}) {
        Paid.ProcessedBonusRewards = Transaction({{.itemDef_id = item, .quantityDelta = 6}});
        Paid.TotalBonusRewardSeconds = 900;
        PopupGameEventRewardBonus& popup = Open<PopupGameEventRewardBonus>();
        PlayFor(0.5);
        EXPECT_TRUE(Shows("for 00:15:00") && Shows("Your bonus"));
        EXPECT_EQ(popup.LabelRewardQuantity->Caption, "6");
        ASSERT_EQ(popup.IconAnchor->Children().size(), 1u);
        EXPECT_EQ(popup.IconAnchor->Children()[0]->Name, pile);
        popup.Close();
    }
}

TEST_F(EventPopupsTest, SharingRequiresALinkedAccount) {
    Open<PopupGameEventRewardProcessed>();
    ASSERT_TRUE(TapOn("ButtonContext"));
    ASSERT_TRUE(WaitFor<PopupAccountLinkFacebook>());
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 1);
}

TEST_F(EventPopupsTest, LinkedAccountPostsAboutTheEvent) {
    ASSERT_TRUE(RestartAs("Otter"));
    Open<PopupGameEventRewardProcessed>();
    ASSERT_TRUE(TapOn("ButtonContext") && TapOn("StandInDialog/Send") && ComeToRest());
    BingoService::Social->ShowFacebookPage();
    EXPECT_THAT(
        Server().Respond({.Url = Outside.Opened.at(0)}).Body,
        testing::AllOf(testing::HasSubstr("Otter posts"), testing::HasSubstr("finished the Lily Pond Race")));
}

}  // namespace bingo
