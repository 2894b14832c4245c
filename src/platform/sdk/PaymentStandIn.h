#pragma once
#include <filesystem>

#include "platform/sdk/PlatformStore.h"
#include "platform/sdk/Receipt.h"

namespace bingo {

struct StandInHost;

// A store that takes no money. It asks the player in a plain dialog, and writes each payment to its journal
// before it notifies the game. Settings change how it behaves:
//
//     standin.Payment          "pay", "cancel" or "fail", without the dialog
//     standin.PaymentSeconds   delay before the dialog or the result
//     standin.Store            how opening the store fails: "errors", "critical" or "silent"
class PaymentStandIn : public IPlatformStore {
  public:
    static constexpr auto JournalName = "payments.json";  // in the player's data folder
    static constexpr double ReadyTimeoutSeconds = 10;

    struct Price {  // a row of the price table
        std::string ProductId;
        double Amount = 0;
        std::string Currency;
    };
    struct Payment {  // an entry of the journal
        StoreOrder Order;
        bool IsFinished = false;
    };

    PaymentStandIn(const StandInHost& host, std::string priceTable);
    std::string Secret;  // signs the receipts

    void Initialize(const std::vector<std::string>& productIds) override;
    std::vector<StoreProduct> GetProducts() const override { return _products; }
    void Purchase(const std::string& productId, const std::string& developerPayload) override;
    void Finish(const std::string& receipt) override;
    void RestoreTransactions() override;
    std::string PlatformName() const override { return EditorPlatform; }
    std::string ExternalUserId() const override { return ""; }  // it has no accounts

  private:
    StoreReadyState Open(const std::vector<std::string>& productIds);
    void Ask(const StoreProduct& product);
    void Decide(const StoreProduct& product, std::string_view choice);
    void Pay(const StoreProduct& product);
    void CompleteLater(const StoreOrder& order);
    std::filesystem::path JournalFile() const;
    void ReadJournal();
    bool WriteJournal(std::vector<Payment> payments);

    const StandInHost& _host;
    std::string _priceTable;
    std::vector<StoreProduct> _products;
    std::vector<Payment> _journal;
};

}  // namespace bingo
