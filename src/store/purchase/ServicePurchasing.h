#pragma once
#include <deque>

#include "app/time/ServiceTime.h"
#include "foundation/Listening.h"
#include "foundation/Routine.h"
#include "store/purchase/Transaction.h"

namespace bingo {

// What screens know of purchases: which catalogs are shown now, how to buy, and what came of it.
//
//     if (BingoService::Purchasing->HasSufficientFunds(item))
//         BingoService::Purchasing->BeginIap(item);
class ServicePurchasing {
  public:
    // On the event bus.
    struct OnStoreCatalogsChanged {};  // after each start, and when a sale begins or ends
    struct OnPurchaseHandledEvent {    // once the player has seen it, whatever its result
        bingo::Transaction Transaction;
    };

    ServicePurchasing();

    // After each login. Features above the store hand in the names of their own catalogs.
    void Init(std::vector<std::string> otherCatalogNames = {});
    void OpenIfShut();                                     // tries again what has failed then
    bool IsWorking() const { return _refreshesDue > 0; }   // from Init on; it always ends
    bool IsInitialized() const { return _isInitialized; }  // it has ended for this user, well or not
    bool IsAvailable() const { return _isAvailable; }      // the services and the platform's store answer
    bool IapManagerInitialized() const { return _iapManagerInitialized; }  // catalogs are there
    Routine<> WaitWhileWorking() const;

    // What the store shows.
    const std::string& CurrentHardCurrencyCatalogName() const { return _hard.Current; }  // diamonds
    const std::string& CurrentSoftCurrencyCatalogName() const { return _soft.Current; }  // treats
    const Value& CurrentHardCurrencyCatalogMeta() const { return _hard.Meta; }           // null without one
    const Value& CurrentSoftCurrencyCatalogMeta() const { return _soft.Meta; }
    bool StoreSaleEnabled() const { return _storeSaleEnabled; }
    std::optional<Date> StoreSaleStartDate() const { return _saleStart; }
    std::optional<Date> StoreSaleEndDate() const { return _saleEnd; }
    bool IsValidCatalogName(std::string_view name) const;

    bool HasSufficientFunds(const PurchaseItem& item) const;  // only a price in diamonds can be too high
    bool HasSufficientFunds(std::int64_t itemTxId) const;
    static bool IsValidPurchasableCurrency(std::int64_t itemDefId);

    // Shows the waiting popup and then the outcome, which `handler` is told before. Does nothing before the
    // catalogs are there, or while another purchase waits for its outcome.
    void BeginIap(const PurchaseItem& item, TransactionHandler handler = {});
    bool TransactionInProgress() const { return _transactionInProgress; }  // until its outcome was seen
    Transaction::Result LastTransactionResult() const { return _lastTransactionResult; }
    void ForgetPurchases();  // when their flows were stopped: another account is shown nothing of them

    // Every finished transaction comes here. Those that come during the start wait for a flow to show them.
    void HandleOnIapComplete(const Transaction& transaction);
    bool HasPendingProcessedTransactions() const { return !_processedLocalTransactions.empty(); }
    Routine<> DisplayProcessedTransactions();
    Routine<> FinishAndDisplayTransactions();  // lets a running purchase end, then shows those that wait

  private:
    // The catalogs of one currency.
    struct Shelf {
        std::string Default, Primary, Sale;
        std::string Current;
        Value Meta;
    };
    // From BeginIap until its outcome.
    struct BegunPurchase {
        std::string Sku;
        std::uint32_t Sequence;  // from which on transactions are its own: an older receipt may still come
        TransactionHandler Handler;
    };

    void StartRefresh();
    Routine<> RefreshService();
    std::vector<std::string> GetCatalogsToLoad();
    Routine<> InitIapSystem(std::vector<std::string> catalogsToLoad);
    Routine<> RefreshIapSystem(std::vector<std::string> catalogsToLoad);
    void RefreshActiveCatalogs();
    bool CheckSaleStatus(const std::string& saleCatalogName);
    bool IsSaleOpen() const;
    void Tick(const ServiceTime::OnTimeUpdated&);

    Routine<> DoIap(PurchaseItem item);
    Routine<> Display(Transaction transaction);

    std::vector<std::string> _otherCatalogNames;
    std::string _userId;  // for whom it was started
    int _refreshesDue = 0;
    bool _isInitialized = false;
    bool _isAvailable = false;
    bool _iapManagerInitialized = false;

    Shelf _hard, _soft;
    bool _storeSaleEnabled = false;
    std::optional<Date> _saleStart, _saleEnd;  // one pair for both currencies

    std::optional<BegunPurchase> _begun;
    bool _transactionInProgress = false;
    bool _isDisplaying = false;
    Transaction::Result _lastTransactionResult = Transaction::Result::UNKNOWN;
    std::deque<Transaction> _processedLocalTransactions;
    Listening _listening;
};

}  // namespace bingo
