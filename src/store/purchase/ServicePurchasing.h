#pragma once
#include <deque>

#include "app/time/ServiceTime.h"
#include "foundation/Listening.h"
#include "foundation/Routine.h"
#include "store/purchase/Transaction.h"
#include "ui/BingoPopup.h"

namespace bingo {

// Purchases as screens see them: the current catalogs, buying, and the outcomes.
//
//     if (BingoService::Purchasing->HasSufficientFunds(item))
//         BingoService::Purchasing->BeginIap(item);
class ServicePurchasing {
  public:
    // Events, sent on the event bus.
    struct OnStoreCatalogsChanged {};  // after Init, if it has catalogs, and when a sale begins or ends
    struct OnPurchaseHandledEvent {    // after the outcome's popup, if there is one; not for adverts
        bingo::Transaction Transaction;
    };

    ServicePurchasing();

    // Loads the catalogs; call it after each login. Features above the store pass their own catalogs' names.
    void Init(std::vector<std::string> otherCatalogNames = {});
    void RetryInit();                                      // repeats Init if the catalogs couldn't be loaded
    bool IsWorking() const { return _refreshesDue > 0; }   // from Init until it succeeds or fails
    bool IsInitialized() const { return _isInitialized; }  // Init has ended for this user, even if it failed
    bool IsAvailable() const { return _isAvailable; }      // the services and the platform's store started
    bool IapManagerInitialized() const { return _iapManagerInitialized; }  // the catalogs are loaded
    Routine<> WaitWhileWorking() const;

    // The catalogs that the store shows.
    const std::string& CurrentHardCurrencyCatalogName() const { return _hard.Current; }  // diamonds
    const std::string& CurrentSoftCurrencyCatalogName() const { return _soft.Current; }  // treats
    const Value& CurrentHardCurrencyCatalogMeta() const { return _hard.Meta; }           // null if absent
    const Value& CurrentSoftCurrencyCatalogMeta() const { return _soft.Meta; }
    bool StoreSaleEnabled() const { return _storeSaleEnabled; }
    std::optional<Date> StoreSaleStartDate() const { return _saleStart; }
    std::optional<Date> StoreSaleEndDate() const { return _saleEnd; }
    bool IsValidCatalogName(std::string_view name) const;

    bool HasSufficientFunds(const PurchaseItem& item) const;  // always true for a price in money
    bool HasSufficientFunds(std::int64_t itemTxId) const;
    static bool IsValidPurchasableCurrency(std::int64_t itemDefId);

    // Shows the waiting popup, passes the outcome to `handler`, then shows it, but no success during a match.
    // Does nothing until the catalogs are loaded, or while another purchase is pending.
    void BeginIap(const PurchaseItem& item, TransactionHandler handler = {});
    bool TransactionInProgress() const { return _transactionInProgress; }  // until the outcome was closed
    Transaction::Result LastTransactionResult() const { return _lastTransactionResult; }
    void ForgetPurchases();  // call when leaving an account, once its flows have stopped

    // Handles every transaction but those of adverts, also while it is unsettled. Shows the outcome of the
    // current purchase, and the others with it. Those that come alone are shown at once; during a match, or
    // before the catalogs are loaded, they wait for FinishAndDisplayTransactions.
    void HandleOnIapComplete(const Transaction& transaction);
    bool HasPendingProcessedTransactions() const { return !_processedLocalTransactions.empty(); }
    Routine<> DisplayProcessedTransactions();
    Routine<> FinishAndDisplayTransactions();  // waits for a running purchase, then shows pending outcomes

  private:
    // The catalogs of one currency.
    struct Shelf {
        std::string Default, Primary, Sale;
        std::string Current;
        Value Meta;
    };
    // A purchase from BeginIap until its outcome.
    struct BegunPurchase {
        std::string Sku;
        std::uint32_t Sequence;  // its transaction has at least this number; older receipts may still arrive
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
    Routine<> Display(Transaction transaction, bool isAnnounced);

    std::vector<std::string> _otherCatalogNames;
    std::string _userId;  // the user of the last Init
    int _refreshesDue = 0;
    bool _isInitialized = false;
    bool _isAvailable = false;
    bool _iapManagerInitialized = false;

    Shelf _hard, _soft;
    bool _storeSaleEnabled = false;
    std::optional<Date> _saleStart, _saleEnd;  // one pair for both currencies

    std::optional<BegunPurchase> _begun;
    std::optional<BingoPopup::WaitingPopup> _waiting;  // from BeginIap until its outcome is shown
    bool _transactionInProgress = false;
    bool _isDisplaying = false;
    Transaction::Result _lastTransactionResult = Transaction::Result::UNKNOWN;
    std::deque<Transaction> _processedLocalTransactions;
    Listening _listening;
};

}  // namespace bingo
