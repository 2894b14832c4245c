// A request that costs or grants something must count once or be refunded, however the connection breaks.
#include "app/settings/BingoPreferences.h"
#include "foundation/LogTest.h"
#include "foundation/saving/Bytes.h"
#include "foundation/saving/ThrowAwayFolder.h"
#include "main/LineTest.h"
#include "online/AdClaimSigning.h"
#include "online/records/Account.h"
#include "online/records/BnBankedReward.h"
#include "online/records/BnBatch.h"
#include "online/records/BnBonusReward.h"
#include "online/records/BnChallenge.h"
#include "online/records/BnGacha.h"
#include "online/records/BnGifting.h"
#include "online/records/BnSocial.h"
#include "online/records/BnStart.h"
#include "online/records/DeepLink.h"
#include "online/records/ExternalIdentity.h"
#include "online/records/Iap.h"
#include "online/records/ProductKey.h"
#include "online/request/RequestFactory.h"
#include "platform/sdk/Receipt.h"
#include "server/Adverts.h"
#include "server/AllServices.h"
#include "server/HttpServer.h"
#include "server/events/EventsTest.h"
#include "server/gifts/Mailboxes.h"
#include "server/social/Neighbours.h"

namespace bingo {
namespace {

constexpr auto Diamonds = BnItemDefId::SOFT_CURRENCY, Treats = BnItemDefId::TREATS;
constexpr std::int64_t Rabbit = 3004, Blanket = 4002;
constexpr auto FiveTreats = "10021";  // a pack of the store
constexpr auto Secret = "of the test";

// A player with a private server, and just enough of a game to send requests.
class Player {
  public:
    Player() {
        Time.SetUtcNow(*FromText<Date>("2027-01-06T12:00"));
        AddAllServices(Server);
        LogIn();
        Server.Items.SetQuantity(Who.Id, Diamonds, 1000);
        Server.Items.SetQuantity(Who.Id, Treats, 100);
    }

    void LogIn() {
        _game.reset();  // as after a kill
        _game.emplace(Time, Folder / "preferences");
        _game->Factory.ServerRootUrl = Line.Url();
        if (Who.Id) {
            const ServerAccount account = Server.Users.Find(std::to_string(Who.Id)).value();
            Ask(LoginUserRequest{.userId = std::to_string(Who.Id),
                                 .sha1SecretSalt = ToProof(account.Secret, account.Salt)});
        } else {
            const LoginResponse login = Ask(CreateUserRequest()).value();
            Who.Id = login.user->zarnUserId;
        }
        const ServerAccount account = Server.Users.Find(std::to_string(Who.Id)).value();
        _game->Factory.StartSession(std::to_string(Who.Id), account.Secret, Server.Users.StartSession(Who.Id),
                                    account.Salt, ServerSession::Duration);
    }

    // Returns nothing if the request fails, or the game is killed first.
    template <class Request, class Response = Request::Route::Response>
    std::optional<Response> Ask(const Request& request) {
        std::optional<Response> result;
        bool hasFailed = false;
        _game->Factory.Call(request)
            .WithSuccessHandler([&](const Response& response) { result = response; })
            .WithFailureHandler([&](const RequestInfo&) { return hasFailed = true; })
            .Execute();
        while (!result && !hasFailed && !(DiesAtFirstLoss && Line.CountLosses() > 0)) {
            _game->Async.Step();
            _game->Web.Wait(0.05);
        }
        return result;
    }
    template <class Request>
    auto AskDirectly(const Request& request) {
        return Server.Ask(request, Who);
    }

    // Describes the player's items and progress, and the gifts in the friend's mailbox.
    std::string Describe() {
        std::map<std::int64_t, int> items;
        for (const ItemInstanceDto& item : Server.Items.GetAll(Who.Id))
            if (item.quantity > 0)
                items[item.itemDef_id] = item.quantity;
        const BnUserDto user = Server.Users.GetRecord(Who.Id);
        std::string text = fmt::format(
            "level {}, {} matches, {} event entries, {} adverts waiting, {} gifts on their way:", user.level,
            user.gamesPlayed,
            Server.Db.One<int>("SELECT count(*) FROM eventEntries WHERE user = ?", Who.Id).value(),
            Server.Db.One<int>("SELECT count(*) FROM advertViews WHERE user = ? AND NOT isPaid", Who.Id)
                .value(),
            Friend ? Mailboxes(Server).GetWaiting(Friend).size() : 0);
        for (const auto& [item, quantity] : items)
            text += fmt::format(" {} of {}", quantity, item);
        return text;
    }

    std::string SignClaim() {
        const AdvertKeys keys = GetAdvertKeys(Server, Who.Id);
        return SignAdClaim({"VUNGLE", "", keys.Nonce}, ToBase64(Secret), keys.DataSecret);
    }
    void BreakStreak() {
        AskDirectly(BnStartRequest{.startDailyRewardRequest = std::make_shared<StartDailyRewardRequest>()});
        Time.SetUtcNow(Time.UtcNow() + std::chrono::days(3));
    }
    void MakeFriend() {
        constexpr auto Provider = ExternalIdentityProvider::Facebook;
        Server.Identities.Link(Who.Id, Provider, LogInAs(Server, "Otter").UserId);
        Friend = AskDirectly(CreateUserRequest()).user->zarnUserId;
        Server.Identities.Link(Friend, Provider, LogInAs(Server, "Deer").UserId);
    }

    Clock Time;
    ThrowAwayFolder Folder;
    Services Server{
        Secret, Time, {.Progress = 7, .Seed = 1, .ReceiptSecret = Secret, .ClientSecret = Secret}};
    HttpServer Http{Server, 0};
    LineTest Line{Http.Url()};
    Caller Who;
    std::int64_t Friend = 0;
    bool DiesAtFirstLoss = false;
    std::optional<BnMatchStartResponse> Match;
    std::optional<BnEventMatchStartNextResponse> EventMatch;

  private:
    struct Game {
        Game(const Clock& time, const std::filesystem::path& file)
            : Preferences(file), Factory(Calls, time, Secret) {
            Factory.Kept.KeepIn(Preferences);
        }
        RoutineRunner Async;
        WebClient Web;
        CallHelper Calls{Async, Web};
        BingoPreferences Preferences;
        RequestFactory Factory;
    };
    std::optional<Game> _game;
};

std::shared_ptr<BnMatchReportDto> WinOf(const BnMatchTuningDto& tuning) {
    const auto report = std::make_shared<BnMatchReportDto>();
    report->Score = tuning.StarThresholds.back();
    for (const BnRequirementDto& goal : tuning.Requirements)
        report->Requirements.push_back({goal.Type, goal.Quantity, true});
    return report;
}

std::shared_ptr<BnApplyItemInstanceDeltaRequest> Found(int treats) {
    return std::make_shared<BnApplyItemInstanceDeltaRequest>(
        List<BnItemInstanceDeltaDto>{{Treats, treats}, {Diamonds, -1}});
}

// Call sends the request, and returns whether a response has come.
struct Case {
    std::function<void(Player& player)> Prepare = [](Player&) {};
    std::function<bool(Player& player)> Call;
};

void StartMatch(Player& player) {
    player.Match = player.AskDirectly(BnMatchStartRequest{.RoomId = 6, .CardNumber = 2});
}
void StartEventMatch(Player& player) {
    const EventPlayer eventPlayer{player.Server, player.Who};
    const std::int64_t eventId = eventPlayer.Current().EventId;
    eventPlayer.Join(eventId);
    player.EventMatch = eventPlayer.Start(eventId);
}
void Watch(Player& player) {
    player.AskDirectly(AdvertViewRequest{"watched"});
}

const std::map<std::string_view, Case> Cases{
    {"/SendCollectIgnoreGifts",
     {&Player::MakeFriend,
      [](Player& player) {
          const auto gifts = std::make_shared<SendGiftRequest>(List<SendGiftDto>{{500, player.Friend}});
          return player.Ask(SendCollectIgnoreRequest{.sendGifts = gifts}).has_value();
      }}},
    {"/bnGiftCollectionItem",
     {[](Player& player) {
          player.MakeFriend();
          player.Server.Items.SetQuantity(player.Who.Id, Blanket, 3);
      },
      [](Player& player) {
          return player.Ask(BnGiftCollectionItemRequest{{{Blanket, player.Friend}}}).has_value();
      }}},
    {"/bnMatchStart",
     {.Call =
          [](Player& player) {
              return player.Ask(BnMatchStartRequest{.RoomId = 1, .CardNumber = 4}).has_value();
          }}},
    {"/bnMatchReport",
     {StartMatch,
      [](Player& player) {
          return player.Ask(BnMatchReportRequest{player.Match->Meta->MatchId, WinOf(*player.Match->Tuning)})
              .has_value();
      }}},
    {"/bn/batch/match/report",
     {StartMatch,
      [](Player& player) {
          const auto report = std::make_shared<BnMatchReportRequest>(player.Match->Meta->MatchId,
                                                                     WinOf(*player.Match->Tuning));
          return player.Ask(BnBatchMatchReportRequest{Found(4), report}).has_value();
      }}},
    {"/bnMatchPurchaseBonusBingo",
     {StartMatch,
      [](Player& player) { return player.Ask(BnMatchPurchaseBonusBingoRequest{1}).has_value(); }}},
    {"/bnEventJoin",
     {.Call =
          [](Player& player) {
              const std::int64_t eventId = EventPlayer{player.Server, player.Who}.Current().EventId;
              return player.Ask(BnEventJoinRequest{eventId}).has_value();
          }}},
    {"/bnEventMatchReport",
     {StartEventMatch,
      [](Player& player) {
          return player
              .Ask(BnEventMatchReportRequest{.EventId = player.EventMatch->EventId,
                                             .MatchId = player.EventMatch->Meta->MatchId,
                                             .Report = WinOf(*player.EventMatch->Tuning)})
              .has_value();
      }}},
    {"/bn/batch/event/match/report",
     {StartEventMatch,
      [](Player& player) {
          const auto report = std::make_shared<BnEventMatchReportRequest>(
              BnEventMatchReportRequest{.EventId = player.EventMatch->EventId,
                                        .MatchId = player.EventMatch->Meta->MatchId,
                                        .Report = WinOf(*player.EventMatch->Tuning)});
          return player.Ask(BnBatchEventMatchReportRequest{Found(2), report}).has_value();
      }}},
    {"/bnstart/apply", {StartMatch, [](Player& player) { return player.Ask(*Found(3)).has_value(); }}},
    {"/runitx",
     {.Call =
          [](Player& player) { return player.Ask(RunItemTxRequest{FiveTreats, -1, {}, 1}).has_value(); }}},
    {"/bnGachaReward",
     {[](Player& player) { player.Server.Items.SetQuantity(player.Who.Id, BnItemDefId::SPIN, 3); },
      [](Player& player) {
          return player.Ask(BnGachaRewardRequest{Rabbit, BnItemTxId::BuySpinDiamondsCharacterLost, 0})
              .has_value();
      }}},
    {"/bnBankedRewardClaim",
     {[](Player& player) {
          player.Server.Items.SetQuantity(player.Who.Id, BnItemDefId::TokenBankedReward, 2);
      },
      [](Player& player) { return player.Ask(BnBankedRewardClaimRequest()).has_value(); }}},
    {"/bnBonusRewardScheduledClaim",
     {.Call = [](Player& player) { return player.Ask(BnBonusRewardScheduledClaimRequest()).has_value(); }}},
    {"/bnBonusRewardAdWatchClaim",
     {[](Player& player) {
          player.AskDirectly(BnBonusRewardScheduledClaimRequest());
          Watch(player);
      },
      [](Player& player) {
          return player.Ask(BnBonusRewardAdWatchClaimRequest{"", "VUNGLE", player.SignClaim()}).has_value();
      }}},
    {"/bnChallengeReport",
     {[](Player& player) { player.AskDirectly(BnChallengeCreateRequest()); },
      [](Player& player) {
          BnChallengeClaimRequest claim;
          const auto challenge = player.AskDirectly(BnSyncRequest()).BnUser->challengeProgress;
          for (const BnRequirementDto& asked : challenge->Requirements)
              claim.ChallengeProgress.push_back({asked.Type, asked.Quantity});
          return player.Ask(claim).has_value();
      }}},
    {"/bnstart",
     {.Call =
          [](Player& player) {
              const auto streak = std::make_shared<StartDailyRewardRequest>();
              return player.Ask(BnStartRequest{.startDailyRewardRequest = streak}).has_value();
          }}},
    {"/startDailyRewards",
     {.Call = [](Player& player) { return player.Ask(StartDailyRewardRequest()).has_value(); }}},
    {"/drDontRepairStreak",
     {&Player::BreakStreak,
      [](Player& player) { return player.Ask(DontRepairStreakRequest()).has_value(); }}},
    {"/repairStreakItemTx",
     {&Player::BreakStreak,
      [](Player& player) { return player.Ask(RepairStreakByItemTxRequest()).has_value(); }}},
    {"/repairStreakWatchAd",
     {[](Player& player) {
          player.BreakStreak();
          Watch(player);
      },
      [](Player& player) {
          return player.Ask(RepairStreakByWatchAdRequest{{}, "VUNGLE", player.SignClaim()}).has_value();
      }}},
    {"/drWatchAdBonus",
     {[](Player& player) {
          player.AskDirectly(StartDailyRewardRequest());
          Watch(player);
      },
      [](Player& player) {
          return player.Ask(WatchAdBonusRequest{{}, "VUNGLE", player.SignClaim()}).has_value();
      }}},
    {"/standin/advertView",
     {.Call = [](Player& player) { return player.Ask(AdvertViewRequest{"this one"}).has_value(); }}},
    {"/iap/claimEscrowRewards",
     {Watch, [](Player& player) { return player.Ask(ClaimEscrowRewardsRequest()).has_value(); }}},
    {"/iap/startIapSystem",
     {Watch, [](Player& player) { return player.Ask(StartIapSystemRequest()).has_value(); }}},
    {"/iap/verify",
     {.Call =
          [](Player& player) {
              constexpr auto Pack = "com.zarn.bingo.diamonds500";
              const PurchaseRequest paid{Pack, SignReceipt({"order", Pack, 3.99, "USD"}, Secret)};
              return player.Ask(VerifyPurchaseRequest{.requests = {paid}}).has_value();
          }}},
    {"/bnsocial/rewardinvite",
     {&Player::MakeFriend, [](Player& player) { return player.Ask(BnRewardInviteRequest()).has_value(); }}},
    {"/bnstart/linkreward",
     {&Player::MakeFriend,
      [](Player& player) { return player.Ask(BnRewardLinkRequest{"Facebook"}).has_value(); }}},
    {"/bnstart/migrationreward",
     {.Call = [](Player& player) { return player.Ask(BnRewardMigrationRequest()).has_value(); }}},
    {"/redeemproductkey/{prodKey}",
     {.Call =
          [](Player& player) {
              return player.Ask(RedeemProductKeyRequest{"SWEET-TREAT-TIMES"}).has_value();
          }}},
    {"/deeplink/{ukey}",
     {.Call = [](Player& player) { return player.Ask(ClickRequest{"lantern"}).has_value(); }}},
};

// Requests that neither cost nor grant anything, except for event rewards and mail that are due anyway.
// /takeBack refunds, but the cases above already send it.
const std::set<std::string_view> Harmless{"/bn/sync",
                                          "/bnBankedRewardSync",
                                          "/bnBonusRewardNextScheduled",
                                          "/bnChallengeCreate",
                                          "/bnEventMatchStartNext",
                                          "/bnEventSync",
                                          "/bnGetUserEvents",
                                          "/bnNewsfeed/sync",
                                          "/bnstart/static",
                                          "/refreshGiftSystem",
                                          "/analytics/track",
                                          "/takeBack",
                                          "/logout",
                                          "/users/me",
                                          "/users/me/link",
                                          "/users/me/unlink",
                                          "/users/extUserInfo"};

struct Weather {
    const char* Name;
    LineTest::Loss Loss;
    int Times;
    bool KillsGame = false;
};
constexpr Weather Weathers[] = {{"its request is lost", LineTest::Loss::Request, 1},
                                {"its response is lost", LineTest::Loss::Response, 1},
                                {"its response is lost twice", LineTest::Loss::Response, 2},
                                {"nothing gets through", LineTest::Loss::Request, LineTest::Always},
                                {"nothing comes back", LineTest::Loss::Response, LineTest::Always},
                                {"the game dies before it", LineTest::Loss::Request, 1, true},
                                {"the game dies before its response", LineTest::Loss::Response, 1, true}};

class LineThatBreaks : public testing::TestWithParam<std::string> {};

TEST_P(LineThatBreaks, EveryRequestCountsOnceOrIsRefunded) {
    const auto it = Cases.find(GetParam());
    ASSERT_NE(it, Cases.end())
        << "a call that costs or grants needs a case, any other a place among the harmless";
    const Case& testCase = it->second;
    const auto route = std::ranges::find(Routes(), GetParam(), &RouteEntry::Path);

    Player lucky;
    testCase.Prepare(lucky);
    const std::string before = lucky.Describe();
    EXPECT_TRUE(testCase.Call(lucky));
    const std::string expected = lucky.Describe();
    EXPECT_NE(expected, before) << "it does nothing";

    for (const Weather& weather : Weathers) {
        SCOPED_TRACE(weather.Name);
        const LogTest log;
        Player player;
        testCase.Prepare(player);
        player.Ask(BnSyncRequest());  // so that the connection isn't a new one
        player.DiesAtFirstLoss = weather.KillsGame;
        player.Line.Lose(weather.Loss, weather.Times);
        bool isAnswered = testCase.Call(player);
        EXPECT_GT(player.Line.CountLosses(), 0);

        player.DiesAtFirstLoss = false;
        player.Line.Mend();
        if (weather.KillsGame)
            player.LogIn();
        player.Ask(BnSyncRequest());  // sends overdue requests first
        const bool isRefunded = !isAnswered && route->Then == IfLost::IsRefunded;
        if (isRefunded)
            EXPECT_EQ(player.Describe(), before);
        else if (!isAnswered && player.Describe() == before)
            EXPECT_TRUE(testCase.Call(player));
        if (!isRefunded)
            EXPECT_EQ(player.Describe(), expected);
    }
}

// Returns the paths of all requests by players, without the harmless ones.
std::vector<std::string> FindCalls() {
    const Clock time;
    Services server("", time);
    AddAllServices(server);
    std::vector<std::string> paths;
    for (const RouteEntry& route : Routes()) {
        const WebResponse response =
            server.Respond({.Url = "http://test" + route.Path, .Method = route.Method});
        if (response.Status != int(ApplicationCode::HttpServerNotImplemented) && route.Who != Access::Open &&
            route.Who != Access::Optional && !Harmless.contains(route.Path))
            paths.push_back(route.Path);
    }
    return paths;
}

INSTANTIATE_TEST_SUITE_P(OfTheGame, LineThatBreaks, testing::ValuesIn(FindCalls()),
                         [](const auto& call) { return std::to_string(call.index); });

}  // namespace
}  // namespace bingo
