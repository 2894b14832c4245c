// From the start of the program to the end of the first match, and what can go wrong on the way.
#include <gmock/gmock.h>
#include <zip.h>

#include "analytics/SdksTest.h"
#include "app/settings/BingoPreferences.h"
#include "app/settings/ServiceConfig.h"
#include "flows/BingoFlowBootstrap.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "main/Look.h"
#include "main/LoseMapTest.h"
#include "map/PopupPostGameplay.h"
#include "map/PopupPreGameplay.h"
#include "match/BingoGame.h"
#include "online/LocalServer.h"
#include "online/records/BnBatch.h"
#include "online/records/BnStart.h"
#include "online/records/BnStaticData.h"
#include "online/records/HealthCheck.h"
#include "player/CharacterTeam.h"
#include "player/ClientManager.h"
#include "player/InventoryTools.h"
#include "player/ServiceCoppa.h"
#include "player/User.h"
#include "powerplay/PowerPlayManager.h"
#include "server/Services.h"
#include "social/invite/SocialPrompts.h"
#include "ui/FeedbackTools.h"
#include "ui/Navigation.h"
#include "ui/StandardPopups.h"

namespace bingo {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY, Treats = BnItemDefId::TREATS, Panda = 3000;
constexpr auto Report = BnBatchMatchReportRequest::Route::Path;

class StartTest : public GameTest {
  protected:
    Result EnterBirthYear(std::string_view year) {
        std::string taps = "wait Digit_0\nwait 0.5\n";
        for (const char digit : year)
            taps += fmt::format("tap Digit_{}\n", digit);
        return Play(taps + "wait ButtonEnter\ntap ButtonEnter");
    }
    void LaunchAsNewGuest() {
        Launch({.Progress = 0});
        BingoService::Preferences->Unset(BingoFlowBootstrap::HasPlayedKey);
    }
    Result ComesHomeTo(std::int64_t nextRoomId) {
        Result result = ComeToRest();
        if (result && (result = Result(BingoService::User->GetProgress() + 1 == nextRoomId)))
            result = OpenRoom(nextRoomId);
        return result;
    }
    Result EndsWith(std::string_view text) {
        Result result = WaitFor<PopupError>();
        if (result && (result = Shows(text)))
            result = TapOn("Popup_Error/ButtonOk");
        return result ? PlayUntil([&] { return Game->Stage().HasQuit(); }) : result;
    }
    // Makes the server offer a bundle with a garbled file, but the right hash.
    void Garble(const std::string& bundle, const char* file) {
        const ThrowAwayFolder folder;
        WriteFile(folder / "copy", ReadContentFile("bundles", bundle + ".bundle"));
        zip_t* const copy = zip_open((folder / "copy").c_str(), 0, nullptr);
        zip_file_add(copy, file, zip_source_buffer(copy, "<html", 5, 0), ZIP_FL_OVERWRITE);
        zip_close(copy);
        const std::string bytes = ReadFile(folder / "copy").value();
        Network.Alter("/bundles/" + bundle + ".*", [=](std::string& body) { body = bytes; });
        Network.Alter("/bundles/manifest*", [=](std::string& body) {
            auto manifest = FromJson<BundleManifest>(body);
            manifest.Bundles[bundle].Hash = BundleHash(bytes);
            body = ToJson(manifest);
        });
    }
    static std::int64_t Stars(std::int64_t roomId) { return InventoryTools::GetStarItemDefId(roomId); }
};

TEST_F(StartTest, TheFirstWinSurvivesARestart) {
    Launch();
    ASSERT_TRUE(EnterBirthYear("1984"));
    ASSERT_TRUE(TapOn("ButtonLoginGuest"));
    ASSERT_TRUE(WaitForFirstBall());
    EXPECT_EQ(BingoService::Game->Meta->RoomId, 1);
    EXPECT_EQ(BingoService::Game->Cards.size(), 2);
    EXPECT_EQ(Owned(Diamonds), 236);
    BingoService::Inventory->AddQuantity(Treats, -3);  // as three power plays do
    ASSERT_TRUE(EndMatch(2));
    ASSERT_TRUE(TapOn("ButtonContinue"));  // closes the popup of the rescued panda
    ASSERT_TRUE(Play("until CardSelectButton_2 ButtonNext\nback"));
    ASSERT_TRUE(ComesHomeTo(2));
    EXPECT_THAT(BingoService::CharacterTeam->GetSelected(), ElementsAre(Panda));
    const std::int64_t userId = UserId(), diamonds = Owned(Diamonds), treats = Owned(Treats);
    EXPECT_EQ(treats, 10);

    Launch();
    ASSERT_TRUE(ComesHomeTo(2));
    EXPECT_EQ(UserId(), userId);
    EXPECT_EQ(Owned(Stars(1)), 2);
    EXPECT_EQ(Owned(Diamonds), diamonds);
    EXPECT_EQ(Owned(Treats), treats);
    EXPECT_FALSE(Network.LastResponse<BnStartRequest>().staticDataResponse->StaticData)
        << "the game has them";
    ASSERT_TRUE(TapOn("CardSelectButton_2"));
    ASSERT_TRUE(WaitForFirstBall());
    EXPECT_THAT(Network.LastRequest<BnMatchStartRequest>().CharacterIds, ElementsAre(Panda));
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

TEST_F(StartTest, SendsNothingToUnusedServices) {
    Launch({.Progress = 1});
    ASSERT_TRUE(ComeToRest());
    for (const NetworkTest::Exchange& exchange : Network.Log)
        EXPECT_THAT(
            exchange.Request.Url,
            testing::Not(testing::ContainsRegex("/(cms/|news/|datastore/|invite|rel|getevts)|txHash")));
    for (const auto& entry : std::filesystem::recursive_directory_iterator(Data.Path()))
        EXPECT_NE(entry.path().filename(), "images");
}

struct BrokenSdksTest : StartTest {
    struct : AnalyticsSdkTest {
        DependencyStatus CheckDependencies() override { throw std::runtime_error("no analytics"); }
    } Analytics;
    struct : SocialSdkTest {
        void Init(std::function<void()>) override {
            Initialized = true;
            throw std::runtime_error("no social network");
        }
        void LogIn(const std::vector<std::string>&, OnResult) override {
            throw std::runtime_error("no login");
        }
        std::optional<AccessToken> GetCurrentToken() const override { throw std::runtime_error("no token"); }
    } Social;
    struct : AdvertSdkTest {
        void SetPreloading(Preloading) override { throw std::runtime_error("no preloading"); }
    } Adverts;
    ~BrokenSdksTest() override { Kill(); }
};

TEST_F(BrokenSdksTest, DontStopTheGame) {
    FakeSdks = {.Analytics = &Analytics, .Social = &Social, .Adverts = &Adverts};
    Start({.Progress = 1});
    Launch();
    ASSERT_TRUE(WaitForMap());
    PlayFor(1);
    EXPECT_EQ(BingoService::Screen->ScreenCount(), 0);

    BingoPopup::ShowSocialConnect();
    ASSERT_TRUE(TapOn("Popup_AccountLinkFacebook/ButtonConnect") && TapOn("Popup_Error/ButtonOk"));
    EXPECT_TRUE(ComeToRest() && BeginMatch(1));
}

TEST_F(StartTest, AChildLogsInWithoutButtons) {
    Launch();
    ASSERT_TRUE(EnterBirthYear("2019"));
    EXPECT_TRUE(WaitForFirstBall());
    EXPECT_TRUE(BingoService::Coppa->IsAgeRestricted());
}

TEST_F(StartTest, ReplacesAnAccountThatTheServerLost) {
    Start({.Progress = 2});
    EraseServer();
    Launch();
    EXPECT_TRUE(ComesHomeTo(1));
    EXPECT_EQ(Owned(Stars(1)), 0);
}

TEST_F(StartTest, StartsOnTheMapAfterAnyPlayedMatch) {
    Start();
    ASSERT_TRUE(PlayMatch(1, 0));
    LaunchAsNewGuest();
    EXPECT_TRUE(ComesHomeTo(1));
}

TEST_F(StartTest, OnlyARemoteServerNeedsANetwork) {
    ThisDevice.FixedReachability = Reachability::NotReachable;
    Start();

    Network.Log.clear();
    Settings.Config["client.ServerUrl"] = "https://bingo.example";
    Launch();
    EXPECT_TRUE(EndsWith("Network connection was lost"));
    EXPECT_THAT(Network.Log, IsEmpty());
}

TEST_F(StartTest, ReportsInvalidSettings) {
    const std::pair<const char*, const char*> mistakes[] = {{"coppa.AgeThreshold", "twelve"},
                                                            {"client.ServerUrl", "http://bingo.example"},
                                                            {"client.AssetBundleManifest", ""}};
    for (const auto& [key, value] : mistakes) {
        const auto settings = Settings.Config;
        Settings.Config[key] = value;
        Launch({.Progress = 1});
        EXPECT_TRUE(EndsWith("a mistake in the game's settings")) << key;
        Settings.Config = settings;
    }
}

TEST_F(StartTest, ReportsUnreadableSettings) {
    create_directories(Data / "Config.csv");
    Launch();
    EXPECT_TRUE(EndsWith("a mistake in the game's settings"));
    EXPECT_THAT(Logged.Texts, testing::Contains(HasSubstr("Config.csv")));
}

TEST_F(StartTest, AnnouncesMaintenanceInTheDeviceLanguage) {
    ThisDevice.SystemLanguage = "fr";
    Network.Refuse("/healthcheck", ApplicationCode::HttpServerServiceUnavailable);
    Launch();
    EXPECT_TRUE(EndsWith("nos serveurs sont en maintenance"));
}

TEST_F(StartTest, LocalisesTheSplashBeforeAnyDownload) {
    ThisDevice.SystemLanguage = "es";
    Network.Delay("/healthcheck", 5);
    Launch();
    PlayFor(0.2);
    EXPECT_TRUE(Shows("El jardín despierta"));
}

TEST_F(StartTest, BackKeyIsHarmlessDuringTheStart) {
    Launch();
    EXPECT_TRUE(Play("back\nback\nback\nwait 1"));
}

TEST_F(StartTest, AnOutdatedVersionCanOnlyQuit) {
    Network.Alter<HealthcheckRequest>([](auto& health) { health.clientSupport = "NeedsUpgrade"; }).Times = 3;
    Launch();
    ASSERT_TRUE(EnterBirthYear("1984"));  // the start continues despite the error
    EXPECT_TRUE(EndsWith("A new version"));

    LaunchAsNewGuest();
    PlayFor(15);
    EXPECT_TRUE(EndsWith("A new version"));
    EXPECT_EQ(Network.Count("/bnMatchStart"), 0);

    Launch({.Progress = 0});
    PlayFor(15);
    EXPECT_TRUE(EndsWith("A new version"));
}

TEST_F(StartTest, HealthCheckAddsSettings) {
    Network.Alter<HealthcheckRequest>([](HealthcheckResponse& response) {
        response.clientSupport = "ErrorClientTypeUnrecognized";
        response.config = std::make_shared<ConfigDto>(ConfigDto{
            {"Version_Latest_Google", "", "Version_Latest_Google", FeedbackTools::KeySetting, "Odd"},
            {"0", "none", "1", "theirs"}});
    });
    Launch({.Progress = 0});
    ASSERT_TRUE(WaitFor<PopupMessage>());
    EXPECT_TRUE(Shows("A new version"));
    PlayFor(3);
    EXPECT_FALSE(IsMapInSight()) << "it waits for the player";
    EXPECT_FALSE(BingoService::Config->TryQuery(""));
    EXPECT_FALSE(BingoService::Config->TryQuery("Odd"));
    EXPECT_EQ(BingoService::Config->Query(FeedbackTools::KeySetting, ""), "theirs")
        << "not the generated key";
    PressBack();
    EXPECT_TRUE(ComesHomeTo(1));
}

TEST_F(StartTest, RenewsASessionThatExpiresInAMatch) {
    Start();
    ASSERT_TRUE(BeginMatch(1));
    SkipTime(std::chrono::hours(2));
    ASSERT_TRUE(EndMatch(1));
    EXPECT_TRUE(Play("until ButtonNext ButtonContinue"));
    EXPECT_EQ(Stored(Stars(1)), 1);
}

TEST_F(StartTest, AnInvalidMatchDoesNotStart) {
    Start();
    Network.Alter<BnMatchStartRequest>([](BnMatchStartResponse& response) { response.Meta->CardNumber = 9; });
    ASSERT_TRUE(Play("tap Level1\nwait CardSelectButton_2\ntap CardSelectButton_2"));
    ASSERT_TRUE(WaitFor<PopupError>());
    EXPECT_THAT(Logged.Texts, ElementsAre(HasSubstr("can't be played")));
    PressBack();
    EXPECT_TRUE(ComesHomeTo(1));
}

TEST_F(StartTest, PassivePowerPlaysNeedARescuedCharacter) {
    constexpr std::int64_t Frog = 3003;
    const auto acts = [&] {
        Restart();
        BingoService::Navigation->PlayMatch({.RoomId = 1, .CardNumber = 2});
        return bool(PlayUntil([] { return BingoService::PowerPlayManager->HasBehaviours(); }, 15));
    };
    Start({.Items = {{Frog, 1}}});
    EXPECT_FALSE(acts()) << "found, but not rescued";
    Server().Items.Change(UserId(), {{.ItemDefId = Frog, .Level = 1}});
    EXPECT_TRUE(acts());
    EXPECT_TRUE(WaitForFirstBall());
}

TEST_F(StartTest, BeginsDespiteAnEndlessPowerPlay) {
    constexpr std::int64_t Frog = 3003;
    Network.Alter(BnStartRequest::Route::Path, [](std::string& body) {
        const std::string itself = R"("behaviourId":107)", tutorial = R"("behaviourId":201)";
        body.replace(body.find(itself), itself.size(), tutorial);
    });
    Start({.Items = {{Frog, 1}}});
    Server().Items.Change(UserId(), {{.ItemDefId = Frog, .Level = 1}});
    Restart();
    BingoService::Navigation->PlayMatch({.RoomId = 1, .CardNumber = 2});
    EXPECT_TRUE(PlayUntil([] { return BingoService::Game->IsDaubing; }));
    EXPECT_TRUE(WaitForFirstBall());
}

TEST_F(StartTest, AMatchNeedsEnoughDiamonds) {
    Start({.Items = {{Diamonds, 3}}});
    ASSERT_TRUE(Play("tap Level1\nwait CardSelectButton_2\ntap CardSelectButton_2\nwait 1\nback"));
    EXPECT_EQ(Network.Count("/bnMatchStart"), 0);
    Give({{Diamonds, 4}});
    ASSERT_TRUE(TapOn("CardSelectButton_2"));
    ASSERT_TRUE(WaitForFirstBall());
    EXPECT_EQ(Stored(Diamonds), 0);
}

TEST_F(StartTest, AFailedLoginShowsTheButtonsAgain) {
    Launch({.Progress = 0});
    const auto fail = [](const OnGameEventsUpdated&) { throw std::runtime_error("out of order"); };
    BingoService::EventBus->AddListener<OnGameEventsUpdated>(&fail);
    ASSERT_TRUE(WaitFor<PopupError>());
    BingoService::EventBus->RemoveListener<OnGameEventsUpdated>(&fail);
    PressBack();
    ASSERT_TRUE(TapOn("ButtonLoginGuest"));
    EXPECT_TRUE(ComesHomeTo(1));
}

TEST_F(StartTest, ASecondInstanceQuitsAndChangesNothing) {
    const FolderLock first(Data.Path());
    Launch();
    EXPECT_TRUE(EndsWith("already running"));
    EXPECT_THAT(Logged.Texts, ElementsAre(HasSubstr(Data.Path().string())));
    EXPECT_THAT(Network.Log, IsEmpty());
    Game.reset();
    EXPECT_TRUE(std::filesystem::is_empty(Data.Path()));
}

TEST_F(StartTest, ADamagedBundleIsReportedAndCostsNothing) {
    Garble("gameplay", "Bundles/Gameplay/BingoCard.template");
    Start();
    BingoService::Navigation->PlayMatch({.RoomId = 1, .CardNumber = 2});
    EXPECT_TRUE(EndsWith("content is damaged"));
    EXPECT_THAT(Logged.Texts, testing::Contains(HasSubstr("has no BingoCard.template")));
    EXPECT_EQ(Stored(Diamonds), 240);
}

TEST_F(StartTest, GarbledTextsFallBackToTheBuiltInOnes) {
    Garble("loc", "Bundles/Builtin/Loc/localization.csv");
    Start();
    ASSERT_TRUE(OpenRoom(1));
    EXPECT_TRUE(Shows("Level 1"));
    EXPECT_THAT(Logged.Texts, ElementsAre(HasSubstr("localization.csv, row 1")));
}

TEST_F(StartTest, ReportsAMapThatCannotBeLoaded) {
    Launch({.Progress = 0});
    ASSERT_TRUE(PlayUntil([] { return BingoService::ClientManager->IsLoggedIn(); }));
    LoseMap(*this);
    EXPECT_TRUE(EndsWith("problem with downloading"));
}

// Uses a real server process, with its database in a file.
TEST_F(StartTest, TheGameStartsItsOwnServer) {
    WebClient web;
    const auto launch = [&](const Trial& trial) {
        Game.reset();
        Game =
            std::make_unique<BingoApplicationStandard>(Surroundings{ThisDevice, Time, Screen, web, Outside});
        Game->Main(trial);
        return PlayUntil([&] {
            web.Wait();
            return BingoService::Screen->ScreenCount() > 0 || FindTapPlace(Game->Stage(), "Level3");
        });
    };
    ASSERT_TRUE(launch({.Progress = 2}));
    ASSERT_TRUE(launch({}));
    EXPECT_TRUE(ComesHomeTo(3));

    Game.reset();
    for (const std::filesystem::path& file : ListFiles(Data.Path()))
        if (file.filename().string().starts_with(LocalServer::FileName))
            WriteFile(file, std::string(5000, 'x'));
    ASSERT_TRUE(launch({}));
    EXPECT_TRUE(WaitFor<PopupError>() && Shows("could not start"));
    EXPECT_TRUE(EndsWith(LocalServer::FileName));
    Game.reset();
}

// A new guest, from the start to the end of the first match.
class RoadTest : public StartTest {
  protected:
    static constexpr const char* Requests[] = {"/healthcheck", "/bundles/manifest*", "/users",
                                               "/bnstart",     "/bnMatchStart",      Report};

    // Wins, and taps whatever leads on, until a room is offered or the game has ended.
    Result Walk(const std::function<bool()>& isKilled = [] { return false; }) {
        LaunchAsNewGuest();
        const auto step = [&] {
            if (isKilled() || Game->Stage().HasQuit() || Top<PopupPreGameplay>())
                return true;
            if (BingoService::Game->IsDaubing && BingoService::Game->CanPlayOn())
                DecideMatch(2);
            const char* const lantern = BingoService::User->GetProgress() > 0 ? "Level2" : "Level1";
            for (const char* button :
                 {"Popup_Error/ButtonOk", "ButtonLoginGuest", "ButtonContinue", "ButtonNext", lantern})
                if (const auto place = Time.Steps() % 15 ? std::nullopt : FindTapPlace(Game->Stage(), button))
                    Tap(Game->Stage(), *place);
            return false;
        };
        return PlayUntil(step, 100);
    }

    // Restarts the game, and checks the progress, diamonds, stars and team.
    void ExpectAccount(bool hasPaid, bool hasWon) {
        Restart();
        EXPECT_EQ(BingoService::User->GetProgress(), hasWon ? 1 : 0);
        EXPECT_EQ(Owned(Diamonds), 240 - (hasPaid ? 4 : 0) + (hasWon ? 28 : 0));
        EXPECT_EQ(Owned(Stars(1)), hasWon ? 2 : 0);
        EXPECT_EQ(BingoService::CharacterTeam->Contains(Panda), hasWon);
    }

  public:
    static auto EachRequest() { return testing::ValuesIn(Requests); }
};

class KillTest : public RoadTest, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Road, KillTest, RoadTest::EachRequest());

TEST_P(KillTest, KeepsTheAccountConsistent) {
    Network.Delay(GetParam(), 1);
    ASSERT_TRUE(Walk([&] { return Network.Count(GetParam()) > 0; }));
    // The price of a match whose start got no response is refunded.
    const bool hasPaid =
        Network.Count("/bnMatchStart") > 0 && GetParam() != std::string_view("/bnMatchStart");
    ExpectAccount(hasPaid, Network.Count(Report) > 0);
}

struct Trouble {
    const char* Name;
    void (*Cause)(NetworkTest& network, const char* path);
};
void PrintTo(const Trouble& trouble, std::ostream* out) {
    *out << trouble.Name;
}
constexpr Trouble Troubles[] = {
    {"refused", [](NetworkTest& network, const char* path) { network.Refuse(path); }},
    {"request lost", [](NetworkTest& network, const char* path) { network.LoseRequest(path); }},
    {"response lost", [](NetworkTest& network, const char* path) { network.LoseResponse(path); }},
    {"too late", [](NetworkTest& network, const char* path) { network.Delay(path, 4); }},
    {"rubbish",
     [](NetworkTest& network, const char* path) { network.Alter(path, [](auto& body) { body = "<p>"; }); }},
    {"empty",
     [](NetworkTest& network, const char* path) { network.Alter(path, [](auto& body) { body = "{}"; }); }},
};

class TroubleTest : public RoadTest, public testing::WithParamInterface<std::tuple<const char*, Trouble>> {};
INSTANTIATE_TEST_SUITE_P(Road, TroubleTest,
                         testing::Combine(RoadTest::EachRequest(), testing::ValuesIn(Troubles)));

TEST_P(TroubleTest, NeverLeavesThePlayerStuck) {
    const auto [path, trouble] = GetParam();
    Settings.Config["client.CallTimeoutSeconds"] = "3";
    trouble.Cause(Network, path);
    ASSERT_TRUE(Walk());
    EXPECT_GT(Network.Count(path), 0);
    if (!Game->Stage().HasQuit())
        EXPECT_TRUE(TapOn("CardSelectButton_2"));  // neither a fade nor an interaction blocker remains

    // A match start is refunded if its response is lost, late or unreadable, but not if it is empty. A report
    // is retried until it arrives.
    const bool hasPaid =
        path != std::string_view("/bnMatchStart") || trouble.Name == std::string_view("empty");
    if (Network.Count("/bnMatchStart") > 0)
        ExpectAccount(hasPaid, Network.Count(Report) > 0);
}

TEST_F(RoadTest, WaitsForLateResponses) {
    Network.Delay("*", 4).Times = NetworkTest::Always;
    ASSERT_TRUE(Walk());
    EXPECT_EQ(Top<PopupPreGameplay>()->RoomId, 2);
    EXPECT_THAT(Logged.Texts, IsEmpty());
}

// The game quits with an error if the response lacks a part that it needs. Other parts may be missing.
TEST_F(StartTest, HandlesIncompleteStartResponses) {
    const std::function<void(BnStartResponse&)> losses[] = {
        [](BnStartResponse& response) { response.staticDataResponse = nullptr; },
        [](BnStartResponse& response) { response.userData = nullptr; },
        [](BnStartResponse& response) { response.itemTxSystemStartResponse = nullptr; }};
    for (const auto& lose : losses) {
        Network.Alter<BnStartRequest>(lose);
        Launch({.Progress = 0});
        EXPECT_TRUE(EndsWith("HttpClientUnknownError"));
    }
    Network.Alter<BnStartRequest>([](BnStartResponse& response) { response.newsfeedSyncResponse = nullptr; });
    Start();
}

}  // namespace bingo
