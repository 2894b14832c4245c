// A paid purchase is never lost and never credited twice.
#include "app/Events.h"
#include "player/ClientManager.h"
#include "store/purchase/PurchaseTest.h"
#include "ui/Navigation.h"

namespace bingo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

ENUM(Moment, DialogOpen, PaidUnreported, Listed, InsideServer, ResponsePending, AppliedAndListed,
     AppliedAndUnfinished, FinishedUnqueued, InsideHandler, PopupOpen)

class PromiseTest : public PurchaseTest {
  protected:
    // Copies the data folder when first called, even in the middle of a step. KillWithKeptDisk restores the
    // copy, as if the game had been killed at that moment.
    void KeepDisk() {
        if (!std::exchange(_isKept, true))
            std::filesystem::copy(Data.Path(), _disk.Path(), std::filesystem::copy_options::recursive);
    }
    void KillWithKeptDisk(const char* lessList = "") {
        ASSERT_TRUE(PlayUntil([this] { return _isKept; }));
        Kill();
        std::filesystem::remove_all(Data.Path());
        std::filesystem::copy(_disk.Path(), Data.Path(), std::filesystem::copy_options::recursive);
        CredentialStore(Data / IapManager::ReceiptsName).Delete(lessList);
    }
    void OnGoodsApplied(const OnInventoryUpdated&) { KeepDisk(); }

    void BuyAndKillAt(Moment moment) {
        Boot();
        if (moment == Moment::DialogOpen)
            Settings.Config.erase("standin.Payment");
        if (moment == Moment::AppliedAndListed || moment == Moment::AppliedAndUnfinished)
            BingoService::EventBus->AddListener<OnInventoryUpdated>({this, &PromiseTest::OnGoodsApplied});
        Begin(Pack, [this](const Transaction&) { KeepDisk(); });

        switch (moment) {
            case Moment::DialogOpen:
                ASSERT_TRUE(Play("wait StandInDialog/Pay"));
                break;
            case Moment::PaidUnreported:
                ASSERT_TRUE(PlayUntil([this] { return !Journal().empty(); }));
                ASSERT_FALSE(IsListed());
                break;
            case Moment::Listed:
                ASSERT_TRUE(PlayUntil([this] { return IsListed(); }));
                ASSERT_EQ(Network.Count(Verify), 0);
                break;
            case Moment::InsideServer:
                Network.Delay(Verify, 9).Respond = [this](const WebRequest& request) {
                    EXPECT_ANY_THROW(Server().Db.Transact([&] {
                        Server().Respond(request);
                        EXPECT_EQ(Stored(Diamonds), 1100);
                        throw std::runtime_error("killed");
                    }));
                    return WebResponse();
                };
                ASSERT_TRUE(WaitForRequest(Verify));
                break;
            case Moment::ResponsePending:
                Network.Delay(Verify, 9);
                ASSERT_TRUE(WaitForRequest(Verify));
                break;
            case Moment::AppliedAndListed:
            case Moment::InsideHandler:
                return KillWithKeptDisk();
            case Moment::AppliedAndUnfinished:  // as AppliedAndListed, but one write later
                return KillWithKeptDisk(IapManager::PrefsKey_PendingTransactions);
            case Moment::FinishedUnqueued:  // as InsideHandler, but before the transaction was queued
                return KillWithKeptDisk(DeliveryQueue::PrefsKey_PendingOnPurchaseCallbacks);
            case Moment::PopupOpen:
                ASSERT_TRUE(WaitFor<PopupPurchaseSuccess>());
        }
        Kill();
    }

    // Makes writing a file fail, by putting a folder in its place.
    void Block(const char* file) {
        std::filesystem::remove(Data / file);
        WriteFile(Data / file / "in the way", "");
    }

  private:
    ThrowAwayFolder _disk;
    bool _isKept = false;
};

struct Killing {
    Moment When;
    int Verifications;  // requests at the next start
    const char* Popup;
};
void PrintTo(const Killing& killing, std::ostream* out) {
    *out << ToText(killing.When);
}

struct KillTest : PromiseTest, testing::WithParamInterface<Killing> {
    static std::vector<Killing> All() {
        return {{Moment::DialogOpen, 0, nullptr},
                {Moment::PaidUnreported, 1, Success},
                {Moment::Listed, 1, Success},
                {Moment::InsideServer, 1, Success},
                {Moment::ResponsePending, 1, Arrived},
                {Moment::AppliedAndListed, 1, Arrived},
                {Moment::AppliedAndUnfinished, 1, Arrived},
                {Moment::FinishedUnqueued, 0, nullptr},
                {Moment::InsideHandler, 0, Success},
                {Moment::PopupOpen, 0, nullptr}};
    }
    const int Paid = GetParam().When == Moment::DialogOpen ? 0 : 1;
};
INSTANTIATE_TEST_SUITE_P(At, KillTest, testing::ValuesIn(KillTest::All()), testing::PrintToStringParamName());

TEST_P(KillTest, NextStartSettlesThePurchaseOnce) {
    BuyAndKillAt(GetParam().When);
    Network.Log.clear();
    Boot();
    ExpectPaid(Paid);
    EXPECT_EQ(Popups, GetParam().Popup ? Texts{GetParam().Popup} : Texts());

    Boot();
    ExpectPaid(Paid);
    EXPECT_THAT(Popups, IsEmpty());
    EXPECT_EQ(Network.Count(Verify), GetParam().Verifications);
}

TEST_P(KillTest, SurvivesFurtherKillsDuringRecovery) {
    BuyAndKillAt(GetParam().When);
    for (const double seconds : {0.2, 1.5}) {  // before the request is sent, and before the response arrives
        Network.Delay(Verify, 9);
        Launch({.Progress = 0});
        ASSERT_TRUE(WaitForRequest("/iap/startIapSystem"));
        PlayFor(seconds);
    }
    Network.Mend();
    Boot();
    ExpectPaid(Paid);
}

TEST_F(PromiseTest, AppliesTreatsAndTheirPriceTogether) {
    Boot();
    Begin(TreatPack);
    Step();
    Boot();
    for (const bool hasArrived : {false, true}) {
        hasArrived ? Network.Delay("/runitx", 9) : Network.LoseRequest("/runitx");
        Begin(TreatPack);
        ASSERT_TRUE(WaitForRequest("/runitx"));
        Boot();
        EXPECT_EQ(Owned(Diamonds), hasArrived ? 985 : 1000);
        EXPECT_EQ(Owned(Treats), hasArrived ? 15 : 10);
    }
}

TEST_F(PromiseTest, RestoreSettlesUnverifiedPurchases) {
    using Response = VerifyPurchaseResponse;
    const auto inPlaceOfServer = [this](Response response) {
        Network.LoseRequest(Verify).Respond = [response](const WebRequest&) {
            return WebResponse{.IsDone = true, .Status = 200, .Body = ToJson(response)};
        };
    };
    Boot();
    Network.LoseRequest(Verify);
    Network.Refuse(Verify);
    inPlaceOfServer({});
    inPlaceOfServer({.results = {{.result = "ITEMTX_FAILED"}}});
    inPlaceOfServer({.results = {{.result = "SOMETHING_NEW"}}});
    for (int i = 0; i < 5; ++i)
        ASSERT_TRUE(Buy());
    PlayFor(10);
    EXPECT_EQ(Popups, Texts(5, OnItsWay));
    EXPECT_EQ(Network.Count(Verify), 5);
    EXPECT_EQ(Stored(Diamonds), 1000);

    Popups.clear();
    BingoService::IapManager->RestorePurchases();
    BingoService::IapManager->RestorePurchases();
    ASSERT_TRUE(ComeToRest());
    EXPECT_EQ(Popups, Texts(5, Success));
    ExpectPaid(5);
}

TEST_F(PromiseTest, EachStartRetriesTheVerification) {
    Boot();
    Network.LoseRequest(Verify).Times = NetworkTest::Always;
    ASSERT_TRUE(Buy() && Buy());
    Boot();
    EXPECT_THAT(Popups, ElementsAre(OnItsWay)) << "one for both";
    EXPECT_THAT(Handled, ElementsAre(TransactionResult::UNKNOWN, TransactionResult::UNKNOWN));
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonRestore"));
    PlayFor(5);
    ASSERT_TRUE(ComeToRest());
    EXPECT_THAT(Popups, ElementsAre(OnItsWay, OnItsWay)) << "one more for both";

    Network.Mend();
    Boot();
    EXPECT_THAT(Popups, ElementsAre(Success, Success));
    ExpectPaid(2);
}

TEST_F(PromiseTest, RestoreRecoversFromALostResponse) {
    Boot();
    Network.LoseResponse(Verify);
    ASSERT_TRUE(Buy());
    ASSERT_TRUE(TapOn("ButtonOptions") && TapOn("ButtonRestore"));
    EXPECT_TRUE(Shows("is here or on its way"));
    ASSERT_TRUE(WaitFor<PopupPurchaseFailure>() && ComeToRest());
    EXPECT_THAT(Popups, ElementsAre(OnItsWay, Arrived));
    ExpectPaid(1);
}

TEST_F(PromiseTest, LateResponsesDontRevertTheBalance) {
    Boot();
    Network.LoseRequest(Verify).Times = 2;
    ASSERT_TRUE(Buy() && Buy());
    Network.Delay(Verify, 2);
    BingoService::IapManager->RestorePurchases();
    PlayFor(4);
    ASSERT_TRUE(ComeToRest());
    ExpectPaid(2);
}

TEST_F(PromiseTest, DoesntCreditAnAccountLoggedInMeanwhile) {
    Boot();
    Network.LoseRequest(Verify);
    ASSERT_TRUE(Buy());
    const std::int64_t first = UserId();
    Network.Delay(Verify, 20);
    BingoService::IapManager->RestorePurchases();
    ASSERT_TRUE(WaitForRequest(Verify));

    BingoService::ClientManager->PassOverStoredAccount();
    BingoService::Navigation->LogIn(WrapperType::Undefined);
    PlayFor(25);
    ASSERT_NE(UserId(), first);
    EXPECT_EQ(Owned(Diamonds), Stored(Diamonds));
    EXPECT_EQ(Server().Items.Get(first, Diamonds).quantity, 1100);
    EXPECT_TRUE(Journal().at(0).IsFinished);
}

TEST_F(PromiseTest, ReportsAPurchaseCreditedToAnotherAccount) {
    Boot();
    Network.LoseResponse(Verify);
    ASSERT_TRUE(Buy());
    BingoService::ClientManager->PassOverStoredAccount();
    BingoService::Navigation->LogIn(WrapperType::Undefined);
    ASSERT_TRUE(WaitForRequest("/iap/startIapSystem") && PlayUntil([] { return !Purchasing().IsWorking(); }));
    BingoService::IapManager->RestorePurchases();
    ASSERT_TRUE(WaitFor<PopupPurchaseFailure>());
    EXPECT_TRUE(Shows("already paid") && !Shows("Try"));
    EXPECT_FALSE(IsListed());
}

TEST_F(PromiseTest, SurvivesLostOrDamagedLists) {
    const std::function<void()> mishaps[] = {
        [this] { std::filesystem::remove(Data / "preferences"); },
        [this] { WriteFile(Data / "preferences", "{\"half"); },
        [this] { std::filesystem::remove(Data / IapManager::ReceiptsName); },
        [this] { WriteFile(Data / IapManager::ReceiptsName, "{\"half"); },
        [this] {
            CredentialStore(Data / IapManager::ReceiptsName)
                .Set(IapManager::PrefsKey_PendingTransactions, "{\"half");
        }};
    int paid = 0;
    Boot();
    for (const auto& befall : mishaps) {
        Begin();
        ASSERT_TRUE(PlayUntil([this] { return IsListed(); }));
        Kill();
        befall();
        Boot();
        EXPECT_THAT(Popups, ElementsAre(Success));
        ExpectPaid(++paid);
    }
    EXPECT_TRUE(HasLogged("IAPManagerPendingTransactions.damaged"));

    Block("preferences");
    Begin();
    ASSERT_TRUE(PlayUntil([this] { return IsListed(); }));
    ASSERT_TRUE(HasLogged("Not saved"));
    Boot();
    ExpectPaid(++paid);
}

TEST_F(PromiseTest, ChargesNothingIfTheJournalCantBeWritten) {
    Boot();
    Block(PaymentStandIn::JournalName);
    ASSERT_TRUE(Buy());
    EXPECT_THAT(Popups, ElementsAre(Failed));
    EXPECT_EQ(Network.Count(Verify), 0);
}

TEST_F(PromiseTest, DropsForgedReceipts) {
    Boot();
    Map<std::string, Transaction> list;
    list["Zm9yZ2Vk"] = {.sku = Pack, .receipt = "Zm9yZ2Vk", .sequence = 1, .numberOfTimesIssued = 0};
    BingoService::Preferences->Set(IapManager::PrefsKey_PendingTransactions, ToJson(list));
    Boot();
    EXPECT_THAT(Popups, ElementsAre(Failed));
    ExpectPaid(0);
}

TEST_F(PromiseTest, KeepsReceiptsAndSecretsOutOfLogs) {
    Boot();
    Network.Refuse(Verify);
    Network.Alter(Verify, [](std::string& body) { body.resize(body.find("\"price\"")); });
    ASSERT_TRUE(Buy());
    ASSERT_TRUE(Buy());
    const std::string receipt = Network.LastRequest<VerifyPurchaseRequest>().requests.at(0).receipt;
    BingoService::Preferences->Set(IapManager::PrefsKey_PendingTransactions, "{\"" + receipt + "\":x");
    Boot();
    ExpectPaid(2);

    std::string output =
        testing::PrintToString(Logged.Texts) + ReadFile(Data / "analytics.jsonl").value_or("");
    for (const NetworkTest::Exchange& sent : Network.Log)
        output += sent.Path == Verify ? "" : sent.Request.Body;
    for (const std::string& secret :
         {receipt.substr(0, 16), receipt.substr(receipt.size() - 16), Settings.Config["client.ReceiptSecret"],
          Settings.Config["client.ClientSecret"]})
        EXPECT_THAT(output, testing::Not(testing::HasSubstr(secret)));
}

}  // namespace
}  // namespace bingo
