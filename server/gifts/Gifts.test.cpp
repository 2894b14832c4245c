#include <signal.h>

#include <thread>

#include "foundation/LogTest.h"
#include "online/records/BnGifting.h"
#include "online/records/BnSocial.h"
#include "online/records/ExternalIdentity.h"
#include "server/RemoteServerTest.h"
#include "server/ServerTest.h"
#include "server/gifts/Mailboxes.h"
#include "server/social/Neighbours.h"

namespace bingo {
namespace {

using namespace ShippedItems;
using namespace std::chrono_literals;
using enum GiftResult;
using testing::ElementsAre;
using testing::IsEmpty;
using Ids = List<std::int64_t>;
using Results = std::vector<GiftResult>;

constexpr auto Provider = ExternalIdentityProvider::Facebook;
constexpr std::int64_t DiamondGift = 500, TreatBack = 501, DiamondRequest = 600, Item = 4002;

Results ResultsOf(const List<GiftResultDto>& entries) {
    Results results;
    for (const GiftResultDto& entry : entries)
        results.push_back(entry.result);
    return results;
}

template <class Request>
std::shared_ptr<Request> Part(auto... members) {
    return std::make_shared<Request>(members...);
}

// Two players who are friends. Neither has opened the mailbox, so nobody else has written yet.
class GiftServerTest : public ServerTest {
  protected:
    GiftServerTest() { Content->Tables.OperatorGifts.resize(2); }  // only the welcome

    Caller Seat(const char* name) {
        const Caller player = NewPlayer();
        Server.Identities.Link(player.Id, Provider, LogInAs(Server, name).UserId);
        return player;
    }

    List<GiftResultDto> SendAll(const Caller& from, List<SendGiftDto> gifts) {
        return Server.Ask(SendCollectIgnoreRequest{.sendGifts = Part<SendGiftRequest>(gifts)}, from)
            .sendGiftResponse->perGiftResults;
    }
    GiftResultDto Send(const Caller& from, SendGiftDto gift) { return SendAll(from, {gift}).at(0); }
    BnGiftCollectionItemResponse Give(const Caller& from, List<SendGiftDto> gifts) {
        return Server.Ask(BnGiftCollectionItemRequest{gifts}, from);
    }
    CollectGiftResponse Collect(const Caller& user, Ids ids) {
        return *Server
                    .Ask(SendCollectIgnoreRequest{.collectGiftRequest = Part<CollectGiftRequest>(ids)}, user)
                    .collectGiftResponse;
    }
    Results Ignore(const Caller& user, Ids ids) {
        return Server.Ask(SendCollectIgnoreRequest{Part<IgnoreGiftRequest>(ids)}, user)
            .ignoreGiftResponse->results;
    }

    std::int64_t Newest(const Caller& user) { return Mail.GetWaiting(user.Id).back().id; }
    int Has(const Caller& user, std::int64_t item) { return Server.Items.Get(user.Id, item).quantity; }
    GiftDefDto& Definition(std::int64_t id) {
        Content->StaticData = std::make_shared<BnStaticDataDto>(*Content->StaticData);
        return *std::ranges::find(Content->StaticData->giftDefs, id, &GiftDefDto::id);
    }
    void Wait(TimeSpan span) { Time.SetUtcNow(Time.UtcNow() + span); }

    // Refreshes, and lists the mailbox as "Duck 500", or "Snail 600?" for a request.
    std::vector<std::string> Look(const Caller& user) {
        const RefreshGiftingSystemResponse mailbox = Server.Ask(RefreshGiftingSystemRequest(), user);
        std::vector<std::string> lines;
        for (const GiftInstanceDto& gift : mailbox.gifts) {
            const auto sender = std::ranges::find(mailbox.giftSenders,
                                                  Text(std::to_string(gift.sender_user_id)), &UserInfo::id);
            lines.push_back((sender != mailbox.giftSenders.end() ? std::string(sender->displayName) : "we") +
                            " " + std::to_string(gift.giftDef_id) + (gift.isRequest ? "?" : ""));
        }
        return lines;
    }
    void Empty(const Caller& user) {
        for (const GiftInstanceDto& gift : Mail.GetWaiting(user.Id))
            gift.isRequest ? void(Ignore(user, {gift.id})) : void(Collect(user, {gift.id}));
    }
    std::int64_t AccountOf(const char* socialId) { return *Server.Identities.FindUser(Provider, socialId); }

    Mailboxes Mail{Server};
    const Caller Otter = Seat("Otter"), Deer = Seat("Deer");
};

TEST_F(GiftServerTest, RefusedEntriesDontStopOthers) {
    const std::pair<SendGiftDto, GiftResult> cases[] = {
        {{DiamondGift, Otter.Id}, Failed_SendToSelf},
        {{DiamondGift, Player.Id}, Failed_SendToInvalidUser},  // not on the social network
        {{DiamondGift, 987654}, Failed_SendToInvalidUser},
        {{DiamondGift, Mailboxes::Operators}, Failed_SendToInvalidUser},
        {{DiamondGift, Deer.Id, true}, Failed_InvalidGiftDef},
        {{DiamondRequest, Deer.Id}, Failed_InvalidGiftDef},
        {{TreatBack, Deer.Id}, Failed_InvalidGiftDef},
        {{BnGiftDefId::GiftInviteSentReward, Deer.Id}, Failed_InvalidGiftDef},
        {{Item, Deer.Id}, Failed_InvalidGiftDef},
        {{DiamondGift, Deer.Id, false, "", R"({"source":"inviteSent"})"}, Failed_SendGift},
        {{DiamondGift, Deer.Id, false, "", R"({"\u0073ource":"inviteSent"})"}, Failed_SendGift},
        {{DiamondGift, Deer.Id, false, "", R"({"source":"inviteSent")"}, Failed_SendGift},
        {{DiamondGift, Deer.Id, false, std::string(199, 'a') + "ééé", R"({"a":1})"}, Success},
        {{DiamondGift, Deer.Id}, Failed_ThrottleTimeNotExpired},
        {{DiamondRequest, Deer.Id, true}, Success},
    };
    List<SendGiftDto> gifts;
    Results expected;
    for (const auto& [gift, result] : cases) {
        gifts.push_back(gift);
        expected.push_back(result);
    }
    const int before = Has(Otter, Diamonds);

    EXPECT_EQ(ResultsOf(SendAll(Otter, gifts)), expected);
    EXPECT_EQ(Has(Otter, Diamonds), before);
    ASSERT_EQ(Mail.GetWaiting(Deer.Id).size(), 2);
    EXPECT_EQ(Mail.GetWaiting(Deer.Id)[0].message, std::string(199, 'a') + "é");
    EXPECT_EQ(Send(Player, {DiamondGift, Deer.Id}).result, Failed_SendToInvalidUser);
}

TEST_F(GiftServerTest, TheHistoryListsOnlyBlockingSends) {
    const auto blocked = [&] { return Mail.Describe(Otter.Id).giftHistory.size(); };
    Send(Otter, {DiamondGift, Deer.Id});
    Wait(23h);
    EXPECT_EQ(Send(Otter, {DiamondGift, Deer.Id}).timeUntilNextSend, 3600);
    Wait(1h);
    EXPECT_EQ(Send(Otter, {DiamondGift, Deer.Id}).result, Failed_SendUnconsumedByrecipient);
    EXPECT_EQ(blocked(), 1);

    Collect(Deer, {Newest(Deer)});
    EXPECT_EQ(blocked(), 0);
    EXPECT_EQ(Send(Otter, {DiamondGift, Deer.Id}).result, Success);

    const std::int64_t forgotten = Newest(Deer);
    Wait(7 * 24h);
    EXPECT_THAT(Collect(Deer, {forgotten}).results, ElementsAre(Failed_CollectExpired));
    EXPECT_EQ(ToJson(Mail.Describe(Deer.Id)),
              R"({"result":"Success","gifts":[],"giftSenders":[],"giftCards":[],"giftHistory":[]})");
    EXPECT_EQ(blocked(), 0);
}

TEST_F(GiftServerTest, GiftsFromTheFutureExpireInTime) {
    Wait(400 * 24h);
    Send(Otter, {DiamondGift, Deer.Id});
    Wait(-400 * 24h);
    EXPECT_EQ(Mail.GetWaiting(Deer.Id).size(), 1);
    EXPECT_EQ(Send(Otter, {DiamondGift, Deer.Id}).result, Success);
    Wait(7 * 24h);
    EXPECT_THAT(Mail.GetWaiting(Deer.Id), IsEmpty());
}

TEST_F(GiftServerTest, OnlyTheRecipientCollectsAGiftOnce) {
    SendAll(Otter, {{DiamondGift, Deer.Id}, {DiamondRequest, Deer.Id, true}});
    const std::int64_t request = Newest(Deer), gift = request - 1;
    Mail.Put(Mailboxes::Operators, {901, Deer.Id});
    const int before = Has(Deer, Diamonds);

    EXPECT_THAT(Collect(Otter, {gift}).results, ElementsAre(Failed_CollectInvalidUser));
    EXPECT_THAT(Ignore(Otter, {gift, 999}), ElementsAre(Failed_GiftIgnore, Failed_GiftIgnore));
    const CollectGiftResponse response = Collect(Deer, {request, gift, gift, 999, Newest(Deer)});
    EXPECT_THAT(response.results, ElementsAre(Failed_CollectInvalid, Success, Failed_CollectNoGifts,
                                              Failed_CollectInvalid, Success));
    EXPECT_EQ(response.itemTxOutputs.size(), 2);

    // Another device, or this one after a lost response, gets the current quantity.
    const CollectGiftResponse again = Collect(Deer, {gift});
    EXPECT_THAT(again.itemTxOutputs, IsEmpty());
    EXPECT_EQ(again.recovery.at(0).txInstanceOutputs.at(0).itemsChanged.at(0).quantity, before + 2);
    EXPECT_EQ(Has(Deer, Diamonds), before + 2);
}

TEST_F(GiftServerTest, GiftsStayIfTheirTransactionFails) {
    Definition(DiamondGift).onReceiptRecipient_itemTx_id = 5002;  // takes items that Deer lacks
    Send(Otter, {DiamondGift, Deer.Id});
    EXPECT_THAT(Collect(Deer, {Newest(Deer)}).results, ElementsAre(Failed_CollectTransactionFailure));
    EXPECT_EQ(Mail.GetWaiting(Deer.Id).size(), 1);
}

TEST_F(GiftServerTest, EachReplyUsesUpItsCause) {
    const Caller cat = Seat("Cat");
    SendAll(Otter, {{DiamondGift, Deer.Id}, {DiamondRequest, Deer.Id, true}});
    const std::int64_t request = Newest(Deer), gift = request - 1;
    const SendGiftDto back{TreatBack, Otter.Id}, reply{DiamondRequest, Otter.Id};
    const SendCollectIgnoreRequest batch{
        .giftRequestsToConsume = Part<CollectGiftRequest>(Ids{request}),
        .requestedGifts =
            Part<SendGiftRequest>(List<SendGiftDto>{{DiamondRequest, cat.Id}, {900, Otter.Id}, reply, reply}),
        .collectAndGiftBackRequest = Part<CollectGiftAndGiftBackRequest>(
            Ids{gift}, List<SendGiftDto>{{TreatBack, cat.Id}, {DiamondGift, Otter.Id}, back, back})};

    SendCollectIgnoreResponse response = Server.Ask(batch, Deer);
    EXPECT_THAT(ResultsOf(response.giftResultsFromGiftRequests->perGiftResults),
                ElementsAre(Failed_SendGift, Failed_InvalidGiftDef, Success, Failed_SendGift));
    EXPECT_THAT(ResultsOf(response.collectAndGiftBackResponse->giftingResponse->perGiftResults),
                ElementsAre(Failed_GiftBack, Failed_GiftBack, Success, Failed_GiftBack));
    EXPECT_THAT(response.consumedGiftRequests->collectedGiftInstances, ElementsAre(request));
    EXPECT_THAT(response.refreshResponse->gifts, IsEmpty());
    EXPECT_THAT(response.refreshResponse->giftHistory, IsEmpty());  // replies don't block sending

    Server.Ask(batch, Deer);
    EXPECT_EQ(Mail.GetWaiting(Otter.Id).size(), 2);
}

TEST_F(GiftServerTest, ItemsLeaveAtOnceButNeverTheLast) {
    Server.Items.SetQuantity(Otter.Id, Item, 3);
    const SendGiftDto gift{Item, Deer.Id};
    const auto response = Give(
        Otter, {{DiamondGift, Deer.Id}, {Item, Player.Id}, gift, gift, gift, {BambooShoot, Deer.Id, true}});
    EXPECT_THAT(ResultsOf(response.SendGiftResponse->perGiftResults),
                ElementsAre(Failed_InvalidGiftDef, Failed_SendToInvalidUser, Success, Success,
                            Failed_SendLockedItem, Success));
    EXPECT_EQ(response.TxOutput->txInstanceOutputs.back().itemsChanged.at(0).quantity, 1);
    EXPECT_EQ(Give(Otter, {gift}).TxOutput->txInstanceOutputs.at(0).itemsChanged.at(0).quantity, 1)
        << "another device may still show three";

    Wait(1000 * 24h);
    const std::int64_t request = Newest(Deer);
    EXPECT_THAT(Collect(Deer, {request - 2}).results, ElementsAre(Success));
    EXPECT_THAT(Ignore(Deer, {request - 1, request - 1, request}),
                ElementsAre(Success, Failed_GiftIgnore, Success));
    EXPECT_EQ(Has(Deer, Item), 1);
    EXPECT_EQ(Has(Otter, Item), 2);  // the ignored one came back
    EXPECT_EQ(Has(Deer, BambooShoot) + Has(Otter, BambooShoot), 0);
}

TEST_F(GiftServerTest, LimitsRequestsForItems) {
    const SendGiftDto wish{Item, Deer.Id, true, std::string(100'000, 'x'), std::string(100'000, 'y')};
    const auto response = Give(Otter, std::vector<SendGiftDto>(50, wish));
    EXPECT_EQ(ResultsOf(response.SendGiftResponse->perGiftResults).at(1), Failed_SendUnconsumedByrecipient);
    const std::int64_t first = Newest(Deer);
    EXPECT_LT(ToJson(Server.Ask(RefreshGiftingSystemRequest(), Deer)).size(), 3000);

    Ignore(Deer, {first});
    EXPECT_THAT(ResultsOf(Give(Otter, {wish}).SendGiftResponse->perGiftResults), ElementsAre(Success));
}

TEST_F(GiftServerTest, ClientsCantRunGiftTransactions) {
    for (const GiftDefDto& giftDef : Content->StaticData->giftDefs)
        EXPECT_THAT(Content->Tables.ClientTransactions,
                    testing::Not(testing::Contains(giftDef.onReceiptRecipient_itemTx_id.value())));
}

TEST_F(GiftServerTest, GiftsMayNeedAKeyOrACard) {
    Definition(DiamondGift).unlockedBy_itemDef_id = BnItemDefId::AccessProfile;
    EXPECT_EQ(Send(Otter, {DiamondGift, Deer.Id}).result, Failed_SendLockedItem);
    Server.Items.SetQuantity(Otter.Id, BnItemDefId::AccessProfile, 1);
    Definition(DiamondGift).requiresGiftCard = true;
    EXPECT_EQ(Send(Otter, {DiamondGift, Deer.Id}).result, Failed_RequiresGiftCard);

    Content->Tables.OperatorGifts = {{.Id = 7, .Gift = DiamondGift, .Cards = 2}};
    Look(Otter);
    const std::int64_t card = Mail.GetCards(Otter.Id).at(0).id;
    const auto use = [&](const Caller& user, List<SendGiftCardDto> cards) {
        const auto sends = Part<SendGiftRequest>(List<SendGiftDto>(), cards);
        return ResultsOf(Server.Ask(SendCollectIgnoreRequest{.sendGifts = sends}, user)
                             .sendGiftResponse->perGiftCardResults);
    };
    EXPECT_THAT(use(Deer, {{Otter.Id, card}}), ElementsAre(Failed_SendGiftCard));
    const Caller cat = Seat("Cat");
    EXPECT_THAT(use(Otter, {{Player.Id, card}, {Deer.Id, card}, {cat.Id, card}, {cat.Id, card}}),
                ElementsAre(Failed_SendToInvalidUser, Success, Success, Failed_SendGiftCardNoneLeft));
    EXPECT_EQ(Server.Ask(RefreshGiftingSystemRequest(), Otter).giftCards.at(0).quantity, 0);
    EXPECT_EQ(Mail.GetWaiting(Deer.Id).size(), 1);
}

TEST_F(GiftServerTest, WelcomesEachAccountOnce) {
    const auto mailbox = Ask(BnStartRequest()).giftingSystemStartResponse->gifts;
    ASSERT_EQ(mailbox->gifts.size(), 2);
    EXPECT_TRUE(mailbox->gifts[0].isGiftFromAdmin && !mailbox->gifts[0].message.empty());
    const int diamonds = Owned(Diamonds), treats = Owned(Treats);
    Empty(Player);
    EXPECT_EQ(Owned(Diamonds), diamonds + 10);
    EXPECT_EQ(Owned(Treats), treats + 3);
    EXPECT_THAT(Look(Player), IsEmpty());
}

TEST_F(GiftServerTest, WelcomesInThePlayersLanguageOrEnglish) {
    for (const auto& [locale, word] : {std::pair{"fr-CA", "Bienvenue"}, {"xx-XX", "Welcome"}}) {
        BnStartRequest start;
        start.newsfeedSyncRequest = std::make_shared<BnNewsfeedSyncRequest>();
        start.newsfeedSyncRequest->Locale = locale;
        const BnStartResponse response = Server.Ask(start, NewPlayer());
        EXPECT_TRUE(response.giftingSystemStartResponse->gifts->gifts.at(0).message.starts_with(word))
            << locale;
    }
}

TEST_F(GiftServerTest, InvitationsPayEachPairOnce) {
    Server.Ask(BnRewardInviteRequest(), Otter);
    Neighbours::Of(Server).Send("1001", true, {.to = {"1003", "1009", "1010", "1012"}});
    SettleResidents(Server);         // 1009 and 1010 accept at once, 1012 never
    const Caller cat = Seat("Cat");  // 1003
    Server.Ask(BnRewardInviteRequest(), cat);
    EXPECT_EQ(Mail.GetWaiting(cat.Id).size(), 2) << "invited by the fox and the otter";

    std::vector<std::string> metas;
    for (const GiftInstanceDto& gift : Mail.GetWaiting(Otter.Id))
        metas.push_back(gift.meta);
    constexpr auto Sent = R"({"source":"inviteSent"})";
    EXPECT_THAT(metas, ElementsAre(R"({"source":"inviteAccept"})", Sent, Sent, Sent));
    const int before = Has(Otter, Diamonds);
    Empty(Otter);
    EXPECT_EQ(Has(Otter, Diamonds), before + 2 + 5 + 5 + 5) << "2 as the invited, 5 for each who joined";

    const Caller sameOtter = Seat("Otter");
    Server.Ask(BnRewardInviteRequest(), sameOtter);
    EXPECT_THAT(Mail.GetWaiting(sameOtter.Id), IsEmpty());
    EXPECT_EQ(Mail.GetWaiting(AccountOf("1007")).size(), 2) << "for the otter and the cat";
}

TEST_F(GiftServerTest, ResidentsFollowTheirHabits) {
    WinRoomsUpTo(Server, Otter.Id, 3);
    EXPECT_THAT(Look(Otter),
                ElementsAre("we 900", "we 901", "Snail 600?", "Duck 500", "Bear 500", "Fox 4003"));
    Empty(Otter);
    EXPECT_THAT(Look(Otter), IsEmpty());

    Server.Items.SetQuantity(Otter.Id, 4003, 0);
    Server.Items.SetQuantity(Otter.Id, Item, 2);
    Wait(24h);
    EXPECT_THAT(Look(Otter), ElementsAre("Snail 600?", "Duck 500", "Bear 500", "Heron 4002?"));
    Empty(Otter);
    EXPECT_THAT(Look(Otter), IsEmpty());
}

TEST_F(GiftServerTest, ResidentsWriteInThePlayersLanguage) {
    BnStartRequest start;
    start.newsfeedSyncRequest = std::make_shared<BnNewsfeedSyncRequest>();
    start.newsfeedSyncRequest->Locale = "es-MX";
    Server.Ask(start, Otter);
    Empty(Otter);

    Wait(24h);
    EXPECT_THAT(Look(Otter), ElementsAre("Snail 600?", "Duck 500", "Bear 500"));
    EXPECT_EQ(Mail.GetWaiting(Otter.Id).at(0).message, "¿Te sobran unos diamantes? Sin prisa.");
}

TEST_F(GiftServerTest, ResidentsAnswerWithWhatTheyHave) {
    Look(Otter);
    Empty(Otter);
    const std::int64_t duck = AccountOf("1005"), heron = AccountOf("1008");
    SendAll(Otter, {{DiamondGift, heron}, {DiamondRequest, heron, true}});
    Give(Otter, {{Item, duck, true}, {Item, duck, true}, {Item, heron, true}});

    EXPECT_THAT(Look(Otter), ElementsAre("Duck 4002", "Heron 501", "Heron 600"));
    EXPECT_THAT(Mail.GetWaiting(duck), IsEmpty());
    EXPECT_THAT(Mail.GetWaiting(heron), IsEmpty());

    Empty(Otter);
    Give(Otter, {{Item, duck, true}});
    SendAll(Deer, {{DiamondRequest, heron, true}});
    EXPECT_THAT(Look(Otter), IsEmpty()) << "the duck keeps its last one";
    EXPECT_THAT(Look(Deer), testing::Contains("Heron 600"));
}

// The real server, and this process on the same file to set the players up and to count.
TEST(GiftServer, NeitherCopiesNorLosesItemsWhenKilled) {
    constexpr int Copies = 12;
    LogTest logged;
    RemoteServerTest remote;
    Services file("secret", remote.Time, {.File = remote.File});
    AddAllServices(file);

    std::vector<RemoteServerTest::Player> players(3);
    remote.Start();
    for (std::size_t i = 0; i < players.size(); ++i) {
        ASSERT_TRUE(remote.LogIn(players[i]));
        file.Identities.Link(players[i].UserId(), Provider,
                             LogInAs(file, std::array{"Otter", "Deer", "Cat"}[i]).UserId);
        file.Items.SetQuantity(players[i].UserId(), Item, Copies);
    }

    SystemRandom chance(7);
    const auto actAtRandom = [&] {
        const std::int64_t other = players[chance.Range(3)].UserId();
        const int giftCount = *file.Db.One<int>("SELECT count(*) FROM gifts");
        const auto someGifts = [&] {
            Ids ids;
            std::generate_n(std::back_inserter(ids), 5, [&] { return giftCount - chance.Range(60); });
            return ids;
        };
        if (chance.Range(2) == 0)
            return remote
                .Ask(BnGiftCollectionItemRequest{{{Item, other}, {Item, other, chance.Range(2) == 0}}})
                .has_value();
        return remote
            .Ask(SendCollectIgnoreRequest{Part<IgnoreGiftRequest>(someGifts()),
                                          Part<CollectGiftRequest>(someGifts()),
                                          Part<CollectGiftRequest>(someGifts())})
            .has_value();
    };

    for (int round = 0; round < 9; ++round) {
        ASSERT_TRUE(remote.LogIn(players[round % 3]));
        for (int call = 0; call < 20; ++call)
            ASSERT_TRUE(actAtRandom());
        std::atomic<bool> isKilled = false;
        std::jthread killer([&, process = remote.Server.ProcessId(), delay = chance.Range(50'000)] {
            std::this_thread::sleep_for(std::chrono::microseconds(delay));
            ::kill(process, SIGKILL);
            isKilled = true;
        });
        while (!isKilled)
            ASSERT_TRUE(actAtRandom());

        int copies = 0;
        for (const auto& player : players) {
            EXPECT_GE(file.Items.Get(player.UserId(), Item).quantity, 1);
            copies += file.Items.Get(player.UserId(), Item).quantity;
            for (const GiftInstanceDto& gift : Mailboxes(file).GetWaiting(player.UserId()))
                copies += !gift.isRequest;
        }
        ASSERT_EQ(copies, 3 * Copies);
    }
    EXPECT_GT(file.Db.One<int>("SELECT count(*) FROM gifts WHERE consumed IS NOT NULL AND NOT isRequest"),
              20);
}

}  // namespace
}  // namespace bingo
