#pragma once
#include <gmock/gmock.h>

#include "app/settings/BingoPreferences.h"
#include "foundation/saving/Files.h"
#include "main/GameTest.h"
#include "platform/sdk/PaymentStandIn.h"
#include "platform/system/CredentialStore.h"
#include "server/Services.h"
#include "store/purchase/IapManager.h"
#include "store/purchase/ServicePurchasing.h"
#include "store/screen/PurchaseResultPopups.h"

namespace bingo {

// The whole game, with purchases made without the store's screen.
class PurchaseTest : public GameTest {
  protected:
    using Texts = std::vector<std::string>;
    static constexpr auto Pack = "com.zarn.bingo.diamonds100", TreatPack = "com.itemtx.treats5";
    static constexpr auto Verify = "/iap/verify";
    static constexpr std::int64_t Diamonds = BnItemDefId::SOFT_CURRENCY, Treats = BnItemDefId::TREATS;
    static constexpr auto Success = "success", Failed = "Oh no!", OnItsWay = "On its way",
                          Arrived = "It's here!";

    PurchaseTest() { Settings.Config["standin.Payment"] = "pay"; }
    ~PurchaseTest() override { Game.reset(); }

    // Launches the game. The first time, creates an account with 1000 diamonds and 10 treats.
    void Boot() {
        Popups.clear();
        Handled.clear();
        if (std::exchange(_hasAccount, true)) {
            Launch({.Progress = 0});
            Listen();
            ASSERT_TRUE(ComeToRest());
        } else {
            Start({.Items = {{Diamonds, 1000}, {Treats, 10}}});
            Listen();
        }
    }
    void Begin(const char* sku = Pack, TransactionHandler handler = {}) {
        Purchasing().BeginIap(BingoService::IapManager->GetUncatalogedPurchaseItemBySKU(sku).value(),
                              handler);
    }
    Result FinishPurchase() {  // closes each result popup
        return PlayUntil([] {
            if (Top<PopupPurchaseSuccess>() || Top<PopupPurchaseFailure>())
                Top<Popup>()->Close();
            return !Purchasing().TransactionInProgress();
        });
    }
    Result Buy(const char* sku = Pack) {
        Begin(sku);
        return FinishPurchase();
    }
    Result WaitForRequest(const char* path) {
        return PlayUntil([&, before = Network.Count(path)] { return Network.Count(path) > before; });
    }

    static ServicePurchasing& Purchasing() { return *BingoService::Purchasing; }
    List<PaymentStandIn::Payment> Journal() const {
        return FromJson<List<PaymentStandIn::Payment>>(
            ReadFile(Data / PaymentStandIn::JournalName).value_or("[]"));
    }
    bool IsListed() const {
        const CredentialStore receipts(Data / IapManager::ReceiptsName);
        const std::string* const list = receipts.Find(IapManager::PrefsKey_PendingTransactions);
        return list && *list != "{}";
    }
    bool HasLogged(const std::string& part) const {
        return std::ranges::any_of(Logged.Texts,
                                   [&](const std::string& text) { return text.find(part) != text.npos; });
    }

    // Expects `count` packs to be paid, credited by the server and shown by the game, and nothing left open.
    void ExpectPaid(int count) {
        EXPECT_EQ(std::ssize(Journal()), count);
        EXPECT_THAT(Journal(), testing::Each(testing::Field(&PaymentStandIn::Payment::IsFinished, true)));
        EXPECT_EQ(Stored(Diamonds), 1000 + 100 * count);
        EXPECT_EQ(Owned(Diamonds), 1000 + 100 * count);
        EXPECT_EQ(Server().Users.GetRecord(UserId()).purchaseCount, count);
        EXPECT_FALSE(IsListed());
        EXPECT_THAT(BingoService::IapManager->Deliveries().PendingKeys(), testing::IsEmpty());
    }

    Texts Popups;  // the results shown in this run
    std::vector<Transaction::Result> Handled;

  private:
    void Listen() {
        BingoService::Screen->OnScreenPushed.Add({this, &PurchaseTest::OnScreen});
        BingoService::EventBus->AddListener<ServicePurchasing::OnPurchaseHandledEvent>(
            {this, &PurchaseTest::OnHandled});
    }
    void OnScreen(const UIScreen& screen) {
        if (dynamic_cast<const PopupPurchaseSuccess*>(&screen))
            Popups.push_back(Success);
        if (const auto* const failure = dynamic_cast<const PopupPurchaseFailure*>(&screen))
            Popups.push_back(failure->LabelTitle->Caption);
    }
    void OnHandled(const ServicePurchasing::OnPurchaseHandledEvent& event) {
        Handled.push_back(event.Transaction.result);
    }

    bool _hasAccount = false;
};

}  // namespace bingo
